/*
 * Finds a function's callback in two steps: a Lua table maps the function to an id, and a
 * dictionary maps the id to a weak reference. Neither keeps the callback alive, so GetOrCreate
 * makes a new one under a new id once the old one is collected.
 */
namespace EngineApi.Lua;

/// <summary>Returns the same <see cref="LuaCallback"/> for the same script function as long as the host uses it.</summary>
internal sealed class LuaCallbacks
{
    private readonly LuaState _lua;
    private readonly int _idTable;
    private readonly Dictionary<int, WeakReference<LuaCallback>> _callbacks = [];
    private int _lastId;
    private int _sweepThreshold = 64;

    public LuaCallbacks(LuaState lua)
    {
        _lua = lua;
        _idTable = lua.NewWeakTable("k");
    }

    /// <param name="slot">The function's position on Lua's stack.</param>
    public LuaCallback GetOrCreate(int slot)
    {
        // The slot must be an absolute index, because the table is pushed before the slot is read.
        var l = _lua.L;
        _lua.PushReference(_idTable);
        LuaJit.lua_pushvalue(l, slot);
        LuaJit.lua_rawget(l, -2);
        // An unknown function yields nil, which reads as 0; ids start at 1, so the lookup then
        // fails.
        var id = (int)LuaJit.lua_tonumber(l, -1);
        LuaJit.lua_settop(l, -2);
        if (!_callbacks.TryGetValue(id, out var known) || !known.TryGetTarget(out var callback))
        {
            callback = new LuaCallback(LuaConverter<LuaFunction>.Instance.Read(_lua, slot)!);
            Sweep();
            _callbacks[++_lastId] = new(callback);
            LuaJit.lua_pushvalue(l, slot);
            LuaJit.lua_pushnumber(l, _lastId);
            LuaJit.lua_rawset(l, -3);
        }
        LuaJit.lua_settop(l, -2);
        return callback;
    }

    private void Sweep()
    {
        if (_callbacks.Count < _sweepThreshold)
        {
            return;
        }
        foreach (var (id, callback) in _callbacks)
        {
            if (!callback.TryGetTarget(out _))
            {
                _callbacks.Remove(id);
            }
        }
        // Doubling spreads the cost of sweeps: with 100 survivors the next one waits for 200
        // entries.
        _sweepThreshold = Math.Max(64, _callbacks.Count * 2);
    }
}
