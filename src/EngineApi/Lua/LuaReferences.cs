using System.Collections.Concurrent;

namespace EngineApi.Lua;

/// <summary>
/// Lua values that host objects hold on to. Other threads, such as the garbage collector's, only note what is unused; the state's own
/// thread gives it back.
/// </summary>
internal sealed class LuaReferences(LuaState lua)
{
    private readonly ConcurrentQueue<int> _pending = new();
    private volatile bool _closed;

    public void Release(int reference)
    {
        if (_closed)
        {
            return;
        }
        if (lua.IsOwnThread)
        {
            LuaJit.luaL_unref(lua.L, LuaJit.RegistryIndex, reference);
        }
        else
        {
            _pending.Enqueue(reference);
        }
    }

    public void ReleasePending()
    {
        while (_pending.TryDequeue(out var reference))
        {
            LuaJit.luaL_unref(lua.L, LuaJit.RegistryIndex, reference);
        }
    }

    public void Close() => _closed = true;
}
