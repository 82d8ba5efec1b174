namespace EngineApi.Lua;

/// <summary>Bytes that scripts get as a string; a plain byte array is passed to them as a host object.</summary>
public readonly record struct LuaBytes(ReadOnlyMemory<byte> Data)
{
    public LuaBytes(byte[] data)
        : this(data.AsMemory())
    {
    }
}
