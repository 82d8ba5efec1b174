using System.Collections.Concurrent;

namespace EngineApi.Lua;

/// <summary>
/// The Lua values that C# objects refer to. Other threads, such as the garbage collector's, only queue unused references; the state's own thread
/// releases them.
/// </summary>
internal sealed class LuaReferences(LuaState lua)
{
    private readonly ConcurrentQueue<int> _pending = new();
    private volatile bool _closed;
    private int _count;

    public int MaxCount { get; set; } = int.MaxValue;

    /// <summary>Pops the value on top of the stack and returns a reference to it.</summary>
    public int Pop()
    {
        if (_count >= MaxCount)
        {
            throw new LuaException("too many references to script values");
        }
        _count++;
        return LuaJit.luaL_ref(lua.L, LuaJit.RegistryIndex);
    }

    public void Release(int reference)
    {
        if (_closed)
        {
            return;
        }
        if (lua.IsOwnThread)
        {
            Free(reference);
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
            Free(reference);
        }
    }

    public void Close() => _closed = true;

    private void Free(int reference)
    {
        _count--;
        LuaJit.luaL_unref(lua.L, LuaJit.RegistryIndex, reference);
    }
}
