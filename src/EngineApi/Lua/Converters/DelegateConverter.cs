using System.Reflection;

namespace EngineApi.Lua;

/// <summary>Converts delegates. Script functions become delegates, too.</summary>
internal sealed class DelegateConverter<T> : LuaConverter<T?> where T : Delegate
{
    // The method of LuaCallback that has the delegate's parameters and result; null if there is none.
    private static readonly MethodInfo? s_adapter = LuaCallback.FindAdapter(typeof(T).GetMethod("Invoke")!);

    public override bool Fits(LuaState lua, int slot) =>
        IsNil(lua, slot) || lua.GetKind(slot) == LuaKind.Function || lua.Objects.Get(slot) is T;

    public override T? Read(LuaState lua, int slot) => ReadWithOperator(lua, slot, out _);

    public override void Push(LuaState lua, T? value) => lua.Objects.Push(value);

    /// <summary>The new value of a member that has the value <paramref name="current"/>, after a script has assigned the value at slot 2.</summary>
    public T? Change(LuaState lua, T? current)
    {
        var read = ReadWithOperator(lua, 2, out var assignmentOperator);
        return assignmentOperator switch
        {
            null => read,
            "+=" => (T?)Delegate.Combine(current, read),
            _ => (T?)Delegate.Remove(current, read),
        };
    }

    private T? ReadWithOperator(LuaState lua, int slot, out string? assignmentOperator)
    {
        assignmentOperator = null;
        switch (lua.GetKind(slot))
        {
            case LuaKind.Nil or LuaKind.None:
                return null;
            case LuaKind.Function:
                return (T)(lua.Callbacks.GetOrCreate(slot)).ToDelegate(typeof(T), s_adapter);
            case LuaKind.Table:
                // {"+=", f} adds to a member's delegates, any other operator removes.
                LuaJit.lua_rawgeti(lua.L, slot, 1);
                assignmentOperator = LuaString.Read(lua, -1) ?? "-=";
                LuaJit.lua_rawgeti(lua.L, slot, 2);
                var read = lua.GetKind(-1) is LuaKind.Table or LuaKind.Nil ? throw CreateError() : Read(lua, LuaJit.lua_gettop(lua.L));
                LuaJit.lua_settop(lua.L, -3);
                return read;
            default:
                return lua.Objects.Get(slot) as T ?? throw CreateError();
        }
    }

    private static LuaArgumentException CreateError() => new("expect valid Delegate");
}
