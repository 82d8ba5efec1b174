namespace EngineApi.Lua;

/// <summary>Bytes that scripts see as a string; a byte array by itself goes to them as a host object.</summary>
public readonly record struct LuaBytes(ReadOnlyMemory<byte> Data)
{
    public LuaBytes(byte[] data)
        : this(data.AsMemory())
    {
    }
}
