using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace EngineApi.Lua;

/// <summary>
/// Limits how much memory a state uses and how long a call from the host takes. Beyond either limit, a stop hook ends the
/// running script with an error at its next step, and at each further one, so that no script can catch it and continue.
/// </summary>
internal sealed unsafe class LuaLimits
{
    /// <summary>The error message of the stop hook; see <see cref="InstallStopHook"/>.</summary>
    public const string StopMessage = "\u0003";

    /// <summary>How much more memory scripts may use after they were stopped, even if they free nothing.</summary>
    private const long ExtraMemory = 4 << 20;

    /// <summary>
    /// The time is checked after a number of steps. Some steps before the first check may belong to an earlier call, so a limit must allow for several checks.
    /// </summary>
    private const int MinChecks = 10;

    private const long MaxStepsPerCheck = 100_000_000;

    /// <summary>The steps between two checks of the time for sandboxed scripts: a few library functions may take milliseconds.</summary>
    private const int SandboxStepsPerCheck = 200;

    private const nuint MaxSandboxBlock = 8 << 20;

    /// <summary>Filling a larger block takes as much time as many steps, so the time is checked first.</summary>
    private const nuint LargeBlock = 1 << 18;

    /// <summary>What the allocator and the hooks need. It is in native memory, since Lua passes them only a pointer.</summary>
    private struct Counters
    {
        public long Used;
        public long Allowed;
        public nint State;
        public bool IsStopping;
        public bool TookTooLong;
        public int StepsPerCheck;
        public int Checks;
        public int MaxChecks;
        public long Deadline;

        /// <summary>The deadline can't pass before this time of <see cref="Stopwatch"/>, which is faster to read than the thread's clock.</summary>
        public long StopwatchDeadline;
        public nuint MaxBlock;
        public bool IsScriptRunning;
        public delegate* unmanaged[Cdecl, SuppressGCTransition]<void*, void*, nuint, nuint, void*> OriginalAllocator;
        public void* OriginalAllocatorData;
    }

    private readonly Counters* _counters = (Counters*)NativeMemory.AllocZeroed((nuint)sizeof(Counters));
    private readonly long _memoryLimit;

    /// <param name="memory">In bytes.</param>
    /// <param name="steps">For one call from the host, as the interpreter counts them: compiled code counts none (see safety.lua).</param>
    public LuaLimits(nint l, long memory, long steps)
    {
        _memoryLimit = memory;
        _counters->State = l;
        _counters->StepsPerCheck = (int)Math.Clamp(steps / MinChecks, 1, MaxStepsPerCheck);
        _counters->MaxChecks = (int)Math.Min(steps / _counters->StepsPerCheck, int.MaxValue);
        _counters->Deadline = _counters->StopwatchDeadline = long.MaxValue;
        _counters->MaxBlock = nuint.MaxValue;
        _counters->OriginalAllocator = LuaJit.lua_getallocf(l, out _counters->OriginalAllocatorData);
        _counters->Used = LuaJit.lua_gc(l, LuaJit.KilobytesInUse, 0) * 1024L;
        _counters->Allowed = memory;
        LuaJit.lua_setallocf(l, (delegate* unmanaged[Cdecl]<void*, void*, nuint, nuint, void*>)&Allocate, _counters);
        InstallCheckHook();
    }

    public long used => _counters->Used;

    public bool isStopping => _counters->IsStopping;

    /// <summary>
    /// False while host code runs. Host code gets whatever memory it requests, since an error of Lua would end the program; if it was too much, the script is
    /// stopped afterwards.
    /// </summary>
    public bool isScriptRunning
    {
        set => _counters->IsScriptRunning = value;
    }

    /// <summary>Why a script was last stopped.</summary>
    public string reason => _counters->TookTooLong ? "time limit exceeded" : "not enough memory";

    /// <summary>Restarts the count of steps and the time, for a call from the host that isn't nested in another.</summary>
    /// <param name="deadline">By the clock of this thread.</param>
    /// <param name="nanosecondsLeft">The time until then.</param>
    public void BeginCall(long deadline, long nanosecondsLeft) => (_counters->Checks, _counters->Deadline, _counters->StopwatchDeadline) =
        (0, deadline, nanosecondsLeft == long.MaxValue ? nanosecondsLeft : Stopwatch.GetTimestamp() + (long)(nanosecondsLeft * (Stopwatch.Frequency / 1e9)));

    /// <summary>
    /// Checks the time often, and refuses single blocks that are far too large, since one library call could request gigabytes. Only possible if
    /// nothing is JIT-compiled.
    /// </summary>
    public void UseSandboxLimits()
    {
        var steps = (long)_counters->StepsPerCheck * _counters->MaxChecks;
        (_counters->StepsPerCheck, _counters->MaxChecks) = (SandboxStepsPerCheck, (int)Math.Min(steps / SandboxStepsPerCheck, int.MaxValue));
        _counters->MaxBlock = MaxSandboxBlock;
        InstallCheckHook();
    }

    /// <summary>Ends the running script, as if it had exceeded a limit itself.</summary>
    public void Stop(bool tookTooLong)
    {
        if (!_counters->IsStopping)
        {
            InstallStopHook(_counters, tookTooLong);
        }
    }

    /// <summary>Call this after a stopped script has ended: frees memory if it ran out, so that the next script can run.</summary>
    public void ResetStop()
    {
        InstallCheckHook();
        if (!_counters->TookTooLong)
        {
            LuaJit.lua_gc(_counters->State, LuaJit.Collect, 0);
            _counters->Allowed = Math.Max(_memoryLimit, _counters->Used + ExtraMemory);
        }
        _counters->IsStopping = false;
    }

    /// <summary>Closes the state and frees all of its memory.</summary>
    public void Close()
    {
        // The original allocator frees its whole arena at the end, but only if it is set again.
        LuaJit.lua_setallocf(_counters->State, _counters->OriginalAllocator, _counters->OriginalAllocatorData);
        LuaJit.lua_sethook(_counters->State, null, 0, 0);
        LuaJit.lua_close(_counters->State);
        NativeMemory.Free(_counters);
    }

    private void InstallCheckHook() =>
        LuaJit.lua_sethook(_counters->State, (delegate* unmanaged[Cdecl]<nint, void*, void>)&OnCheckHook, LuaJit.StepCountHook, _counters->StepsPerCheck);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void* Allocate(void* data, void* block, nuint oldSize, nuint newSize) => AllocateWithinLimits(data, block, oldSize, newSize);

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void* AllocateWithinLimits(void* data, void* block, nuint oldSize, nuint newSize)
    {
        var counters = (Counters*)data;
        if (newSize > counters->MaxBlock && newSize > oldSize && counters->IsScriptRunning)
        {
            return null;
        }
        counters->Used += (long)newSize - (long)oldSize;
        if (newSize > oldSize && !counters->IsStopping)
        {
            if (counters->Used > counters->Allowed)
            {
                InstallStopHook(counters, false);
            }
            else if (newSize > LargeBlock && IsPastDeadline(counters))
            {
                InstallStopHook(counters, true);
            }
        }
        return counters->OriginalAllocator(counters->OriginalAllocatorData, block, oldSize, newSize);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnCheckHook(nint l, void* record) => CheckLimits(l);

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void CheckLimits(nint l)
    {
        LuaJit.lua_getallocf(l, out var data);
        var counters = (Counters*)data;
        if ((++counters->Checks >= counters->MaxChecks || IsPastDeadline(counters)) && !counters->IsStopping)
        {
            InstallStopHook(counters, true);
        }
    }

    /// <summary>The thread's clock is slow to read, but never ahead of <see cref="Stopwatch"/>, which is checked first.</summary>
    private static bool IsPastDeadline(Counters* counters) =>
        counters->StopwatchDeadline != long.MaxValue && Stopwatch.GetTimestamp() > counters->StopwatchDeadline && ThreadClock.now > counters->Deadline;

    /// <summary>
    /// Sets the hook. Refusing memory isn't an option: LuaJIT doesn't survive that in compiled code, while a hook can be set at any time. Only native code
    /// may raise the error, so the hook is Lua's own error function. It mistakes the event record for its message, and reads the event's number, 3, as text.
    /// </summary>
    private static void InstallStopHook(Counters* counters, bool tookTooLong)
    {
        counters->IsStopping = true;
        counters->TookTooLong = tookTooLong;
        LuaJit.lua_sethook(counters->State, LuaJit.RaiseError, LuaJit.StepCountHook, 1);
    }
}
