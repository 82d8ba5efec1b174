using System.Collections.Concurrent;

namespace EngineApi.Lua;

/// <summary>
/// Lua values that host objects hold on to. The garbage collector's thread only notes what it finds unused; the state's own
/// thread gives it back.
/// </summary>
internal sealed class LuaReferences(LuaState lua)
{
    private readonly ConcurrentQueue<int> _pending = new();
    private volatile bool _closed;

    public void Release(int reference, bool fromFinalizer)
    {
        if (_closed)
        {
            return;
        }
        if (fromFinalizer)
        {
            _pending.Enqueue(reference);
        }
        else
        {
            LuaJit.luaL_unref(lua.L, LuaJit.RegistryIndex, reference);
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
