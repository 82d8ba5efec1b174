namespace EngineApi.Lua;

/// <summary>A reference to a coroutine, which only scripts can resume.</summary>
public sealed class LuaThread(LuaState lua, int reference) : LuaReference(lua, reference);
