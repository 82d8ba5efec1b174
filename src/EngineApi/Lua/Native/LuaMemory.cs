using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace EngineApi.Lua;

/// <summary>
/// Watches how much memory a state takes. No request is ever refused: LuaJIT doesn't survive that in compiled code. A state that holds
/// too much gets a brake instead, a hook that ends the running script with an error at its next step.
/// </summary>
internal sealed unsafe class LuaMemory
{
    /// <summary>The brake's whole error text: all that a native function can say without help.</summary>
    public const string BrakeText = "\u0003";

    /// <summary>What scripts may take further after they were stopped, even if they hold on to all they have.</summary>
    private const long Overdraft = 4 << 20;

    private struct Account
    {
        public long Used;
        public long Allowed;
        public nint State;
        public bool Braking;
        public delegate* unmanaged[Cdecl, SuppressGCTransition]<void*, void*, nuint, nuint, void*> Allocate;
        public void* Data;
    }

    private readonly Account* _account = (Account*)NativeMemory.AllocZeroed((nuint)sizeof(Account));
    private readonly long _limit;

    public LuaMemory(nint l, long limit)
    {
        _limit = limit;
        _account->State = l;
        _account->Allocate = LuaJit.lua_getallocf(l, out _account->Data);
        _account->Used = LuaJit.lua_gc(l, LuaJit.KilobytesInUse, 0) * 1024L;
        _account->Allowed = limit;
        LuaJit.lua_setallocf(l, (delegate* unmanaged[Cdecl]<void*, void*, nuint, nuint, void*>)&Allocate, _account);
    }

    public long used => _account->Used;

    public bool isBraking => _account->Braking;

    /// <summary>After the script has ended: makes room, so that the next one can run.</summary>
    public void ReleaseBrake()
    {
        LuaJit.lua_sethook(_account->State, null, 0, 0);
        LuaJit.lua_gc(_account->State, LuaJit.Collect, 0);
        _account->Allowed = Math.Max(_limit, _account->Used + Overdraft);
        _account->Braking = false;
    }

    /// <summary>Closes the state and gives all of its memory back.</summary>
    public void Close()
    {
        // The original allocator frees its whole arena at the end, but only when it finds itself in place.
        LuaJit.lua_setallocf(_account->State, _account->Allocate, _account->Data);
        LuaJit.lua_close(_account->State);
        NativeMemory.Free(_account);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void* Allocate(void* data, void* block, nuint oldSize, nuint newSize) => Count(data, block, oldSize, newSize);

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void* Count(void* data, void* block, nuint oldSize, nuint newSize)
    {
        var account = (Account*)data;
        account->Used += (long)newSize - (long)oldSize;
        if (account->Used > account->Allowed && newSize > oldSize && !account->Braking)
        {
            // Lua takes this call at any moment. The hook raises an error from native code, which no managed code may do; what it
            // gets as text is the record of the event, that is, its number.
            account->Braking = true;
            LuaJit.lua_sethook(account->State, LuaJit.RaiseError, LuaJit.EveryStep, 1);
        }
        return account->Allocate(account->Data, block, oldSize, newSize);
    }
}
