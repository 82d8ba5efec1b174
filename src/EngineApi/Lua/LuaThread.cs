namespace EngineApi.Lua;

/// <summary>A coroutine that the host keeps for scripts; only they can go on with it.</summary>
public sealed class LuaThread(LuaState lua, int reference) : LuaReference(lua, reference);
