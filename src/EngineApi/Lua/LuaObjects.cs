using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace EngineApi.Lua;

/// <summary>
/// The host objects that scripts have references to. An object stays the same script value as long as scripts refer to it; a value type is copied to a new
/// script value each time. When Lua collects a script value, the host object behind it is released.
/// </summary>
internal sealed unsafe class LuaObjects(LuaState lua)
{
    /// <summary>The content of the userdata. The mark distinguishes it from the userdata of native modules.</summary>
    private struct Handle
    {
        public const ulong ValidMark = 0x9C3A_71E5_D20B_F46D;

        public ulong Mark;
        public int StateId;
        public int Index;
    }

    /// <summary>Compares by reference, but 64-bit integers by value, since scripts compare them.</summary>
    private sealed class HostObjectComparer : IEqualityComparer<object>
    {
        public new bool Equals(object? a, object? b) => ReferenceEquals(a, b) || a is long or ulong && a.Equals(b);

        public int GetHashCode(object value) => value is long or ulong ? value.GetHashCode() : RuntimeHelpers.GetHashCode(value);
    }

    private readonly int _handles = lua.NewWeakTable("v");
    private readonly Dictionary<object, int> _indices = new(new HostObjectComparer());
    private readonly Stack<int> _freeIndices = new();
    private object?[] _objects = new object?[256];
    private int _indexCount;

    /// <summary>The native function that Lua calls when it collects a script value.</summary>
    public static void* Releaser => (delegate* unmanaged[Cdecl]<nint, int>)&Release;

    public int count => _indexCount - _freeIndices.Count;

    /// <summary>The host object behind the value at the slot, or null.</summary>
    public object? Get(int slot)
    {
        var handle = GetHandle(lua.L, slot);
        return handle is null ? null : _objects[handle->Index];
    }

    /// <summary>Like <see cref="Get"/>, for values that scripts pass to the host: these are validated.</summary>
    public object? GetValidated(int slot)
    {
        var value = Get(slot);
        lua.Validator?.ValidateValue(value);
        return value;
    }

    /// <summary>Replaces the copy of a value type behind a script value.</summary>
    public void Replace(int slot, object value) => _objects[GetHandle(lua.L, slot)->Index] = value;

    /// <summary>Null becomes nil, and so do engine objects that are destroyed, or that the script's sandbox hides.</summary>
    public void Push(object? value)
    {
        if (value is null || value is Object engineObject && (engineObject == null || IsHidden(engineObject)))
        {
            LuaJit.lua_pushnil(lua.L);
            return;
        }
        if (value is ValueType and not (long or ulong))
        {
            PushNew(value);
            return;
        }
        if (_indices.TryGetValue(value, out var index))
        {
            lua.PushReference(_handles);
            LuaJit.lua_rawgeti(lua.L, -1, index);
            LuaJit.lua_remove(lua.L, -2);
            if (lua.GetKind(-1) == LuaKind.Userdata)
            {
                return;
            }
            // Lua has collected the old value, but not released the object yet.
            LuaJit.lua_settop(lua.L, -2);
        }
        _indices[value] = PushNew(value);
    }

    private bool IsHidden(Object value) =>
        lua.Sandbox is { } sandbox && (value as GameObject ?? (value as Component)?.gameObject) is { } owner && !sandbox.CanSee(owner);

    private int PushNew(object value)
    {
        if (lua.Sandbox is not null && count >= LuaState.MaxSandboxReferences)
        {
            throw new LuaException("not enough memory");
        }
        var l = lua.L;
        var metatable = lua.Runtime.GetMetatable(value.GetType());
        var handle = (Handle*)LuaJit.lua_newuserdata(l, (nuint)sizeof(Handle));
        if (!_freeIndices.TryPop(out var index))
        {
            index = _indexCount++;
            if (index == _objects.Length)
            {
                Array.Resize(ref _objects, index * 2);
            }
        }
        _objects[index] = value;
        lua.TrackMemory(value);
        *handle = new Handle { Mark = Handle.ValidMark, StateId = lua.Id, Index = index };
        lua.PushReference(metatable);
        LuaJit.lua_setmetatable(l, -2);
        lua.PushReference(_handles);
        LuaJit.lua_pushvalue(l, -2);
        LuaJit.lua_rawseti(l, -2, index);
        LuaJit.lua_settop(l, -2);
        return index;
    }

    private static Handle* GetHandle(nint l, int slot)
    {
        var handle = (Handle*)LuaJit.lua_touserdata(l, slot);
        return handle is not null && LuaJit.lua_objlen(l, slot) == (nuint)sizeof(Handle) && handle->Mark == Handle.ValidMark ? handle : null;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Release(nint l)
    {
        ReleaseHandle(l);
        return 0;
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void ReleaseHandle(nint l)
    {
        var handle = GetHandle(l, 1);
        if (handle is not null)
        {
            handle->Mark = 0;
            LuaStates.Get(handle->StateId).Objects.Release(handle->Index);
        }
    }

    private void Release(int index)
    {
        var value = _objects[index]!;
        _objects[index] = null;
        _freeIndices.Push(index);
        if (_indices.TryGetValue(value, out var current) && current == index)
        {
            _indices.Remove(value);
        }
    }
}
