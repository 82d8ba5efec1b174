namespace EngineApi.Lua;

internal sealed class TextConverter : LuaConverter<string?>
{
    public override bool Fits(LuaState lua, int slot) => lua.GetKind(slot) == LuaKind.String || IsNil(lua, slot) || lua.Objects.Get(slot) is string;

    /// <summary>Also converts numbers, and strings that are passed as host objects. Returns null for any other value, without an error.</summary>
    public override string? Read(LuaState lua, int slot) => LuaString.Read(lua, slot) ?? lua.Objects.Get(slot) as string;

    public override void Push(LuaState lua, string? value)
    {
        if (value is null)
        {
            LuaJit.lua_pushnil(lua.L);
        }
        else
        {
            LuaString.Push(lua, value);
        }
    }
}

/// <summary>The name of a method, with the sandbox of the script that passed it.</summary>
internal sealed class MethodNameConverter : LuaConverter<MethodName>
{
    public override bool Fits(LuaState lua, int slot) => LuaConverter<string?>.Instance.Fits(lua, slot);

    public override MethodName Read(LuaState lua, int slot) => MethodName.FromScript(LuaConverter<string?>.Instance.Read(lua, slot) ?? "");

    public override void Push(LuaState lua, MethodName value) => LuaString.Push(lua, value.text);
}

/// <summary>Bytes that are a string in Lua.</summary>
internal sealed class LuaBytesConverter : LuaConverter<LuaBytes>
{
    public override bool Fits(LuaState lua, int slot) => lua.GetKind(slot) == LuaKind.String;

    public override LuaBytes Read(LuaState lua, int slot) =>
        Fits(lua, slot) ? new(LuaString.ReadBytes(lua, slot).ToArray()) : throw LuaArgumentException.WrongType(lua, slot, "string");

    public override void Push(LuaState lua, LuaBytes value) => LuaString.PushBytes(lua, value.Data.Span);
}

/// <summary>Scripts get a byte array as a host object; they can also pass a string or a table of numbers.</summary>
internal sealed class ByteArrayConverter : LuaConverter<byte[]?>
{
    private static readonly ArrayConverter<byte> s_array = new();

    public override bool Fits(LuaState lua, int slot) => lua.GetKind(slot) == LuaKind.String || s_array.Fits(lua, slot);

    public override byte[]? Read(LuaState lua, int slot) =>
        lua.GetKind(slot) == LuaKind.String ? LuaString.ReadBytes(lua, slot).ToArray() : s_array.Read(lua, slot);

    public override void Push(LuaState lua, byte[]? value) => s_array.Push(lua, value);
}
