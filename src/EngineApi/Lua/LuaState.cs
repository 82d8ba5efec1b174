using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using Logging;

namespace EngineApi.Lua;

/// <summary>A bound operation: reads its <paramref name="count"/> arguments from slot 1 on, pushes its results, and returns how many there are.</summary>
internal delegate int LuaOperation(LuaState lua, int count);

/// <summary>
/// A Lua state with its globals, bound types and scripts. Only the thread that created it may use it.
/// Errors never unwind the other side's stack: host code (the .NET side) gets a <see cref="LuaException"/> for script errors, and scripts get a Lua error
/// for exceptions.
/// </summary>
public sealed unsafe class LuaState : IDisposable
{
    /// <summary>How far calls may nest on the native stack before a script gets "stack overflow"; a thread has 8 MB.</summary>
    private const int MaxNativeStackBytes = 1 << 20;

    /// <summary>How the names of the engine's own scripts begin. Stack traces leave these scripts out.</summary>
    internal const string EngineScriptPrefix = "host/";

    private const int MaxErrorLength = 20_000;

    /// <summary>How deep calls between the host and sandboxed scripts may nest: an error takes time on each level.</summary>
    private const int MaxSandboxCallDepth = 50;

    /// <summary>The most references in either direction: Lua's tables for them are limited, and the error would end the program.</summary>
    internal const int MaxSandboxReferences = 500_000;

    private const string TraceHeader = "\nstack traceback:";

    private static int s_lastCreatorId;

    /// <summary>Lua's main thread; each coroutine is a further one.</summary>
    private readonly nint _mainThread;
    private readonly int _managedThreadId = Environment.CurrentManagedThreadId;
    private readonly ScriptCallContext _scriptContext = Object.scriptContext;
    private readonly LuaLimits _limits;
    private readonly LuaReferences _references;
    private readonly ErrorLogThrottle _errorThrottle = new();
    private LuaLazyOperation[] _operations = new LuaLazyOperation[256];
    private int _operationCount;
    private int _creatorId = Interlocked.Increment(ref s_lastCreatorId);
    private LuaBudget? _budget;
    private ScriptSandbox? _sandbox;
    private CrashMarker? _marker;
    private Action<Exception>? _onError;
    private long _deadline = long.MaxValue;

    /// <summary>How many calls of <see cref="BeginTimeSlice"/> haven't ended yet.</summary>
    private int _sliceDepth;

    /// <summary>How many calls from scripts to the host are running, one inside the other.</summary>
    private int _hostDepth;
    private nuint _stackStart;

    /// <summary>Whether a call uses the <see cref="Tracer"/> that always lies at the bottom of the main stack.</summary>
    private bool _isMainTracerInUse;
    private Exception? _lastException;
    private bool _closed;

    /// <summary>Whether LuaJIT and its JSON module were found. Without them the game's scripts don't start.</summary>
    public static bool IsLibraryInstalled => LuaJit.IsInstalled && LuaModules.HasJson;

    /// <param name="types">The types that the scripts can see; may be shared by states that follow each other.</param>
    /// <param name="memoryLimit">Bytes that scripts may use before they are stopped with "not enough memory".</param>
    /// <param name="stepLimit">
    /// How many steps of the interpreter a single call may take before it is stopped with "time limit exceeded"; the default takes some seconds.
    /// </param>
    public LuaState(LuaTypes types, long memoryLimit = 1L << 30, long stepLimit = 3_000_000_000)
    {
        Types = types;
        _mainThread = LuaJit.luaL_newstate();
        if (_mainThread == 0)
        {
            throw new LuaException("not enough memory");
        }
        L = _mainThread;
        Id = LuaStates.Add(this);
        _limits = new LuaLimits(_mainThread, memoryLimit, stepLimit);
        _references = new LuaReferences(this);
        LuaJit.lua_atpanic(_mainThread, &Panic);
        LuaJit.luaL_openlibs(_mainThread);
        LuaJit.lua_pushnil(_mainThread);
        Objects = new LuaObjects(this);
        Callbacks = new LuaCallbacks(this);
        Runtime = new LuaRuntime(this);
        LuaJit.lua_settop(_mainThread, 0);
        PushReference(Tracer);
        Runtime.DeclareTypes();
        LuaModules.AddTo(this);
    }

    /// <summary>Finds scripts for <c>require</c>: gets "ui/login/Panel" for "ui.login.Panel", and returns the source or null.</summary>
    public Func<string, byte[]?> ScriptReader { get; set; } = static _ => null;

    /// <summary>Added to the error if a required script is missing: where it was searched.</summary>
    public Func<string, string> MissingScriptDetails { get; set; } = static _ => "";

    /// <summary>How often scripts had to be stopped because they took too much time or memory.</summary>
    public int StopCount { get; private set; }

    /// <summary>Bytes in use by the scripts.</summary>
    public long MemoryInUse => _closed ? 0 : _limits.used;

    public bool IsClosed => _closed;

    /// <summary>Whether objects of this type have any members for scripts.</summary>
    public bool HasMembers(Type type) => Types.Resolve(type).Type != typeof(object);

    /// <summary>The number of host objects that the scripts have references to.</summary>
    public int HostObjectCount => Objects.count;

    internal LuaTypes Types { get; }

    /// <summary>How the scripts see the types: the conventions of the game or those of plug-ins.</summary>
    internal LuaDialect Dialect => Types.Dialect;

    internal int Id { get; }

    internal LuaObjects Objects { get; }

    internal LuaCallbacks Callbacks { get; }

    internal LuaRuntime Runtime { get; }

    /// <summary>The function that turns an error into text with a stack trace.</summary>
    internal int Tracer { get; set; }

    /// <summary>The running Lua thread; every operation works on its stack.</summary>
    internal nint L;

    /// <summary>Values that the scripts have set for themselves only, instead of the host's.</summary>
    internal Dictionary<MemberInfo, object?> Overrides { get; } = [];

    /// <summary>True while host code runs that a script has called; always false on other threads.</summary>
    internal bool IsCalledByScript => _hostDepth > 0 && IsOwnThread;

    /// <summary>Null for scripts without restrictions.</summary>
    internal ScriptSandbox? Sandbox => _sandbox;

    /// <summary>Null for scripts without restrictions.</summary>
    internal LuaInputValidator? Validator { get; private set; }

    /// <summary>True from the moment a script took too much time or memory until all calls into the scripts have ended.</summary>
    internal bool IsStopping => _limits.isStopping;

    internal bool IsOwnThread => Environment.CurrentManagedThreadId == _managedThreadId;

    /// <summary>Runs source code as one chunk. Throws <see cref="LuaException"/>.</summary>
    public void Run(string text, string name = "script") => Run(Encoding.UTF8.GetBytes(text), name);

    /// <summary>Runs a script's source as one chunk. Throws <see cref="LuaException"/>.</summary>
    public void Run(ReadOnlySpan<byte> text, string name)
    {
        var top = Begin();
        try
        {
            Load(text, name);
            ExecuteCall(top, 0, 0);
        }
        finally
        {
            End(top);
        }
    }

    /// <summary>Runs a script's source as one chunk and returns its first result. Throws <see cref="LuaException"/>.</summary>
    public T? Evaluate<T>(ReadOnlySpan<byte> text, string name)
    {
        var top = Begin();
        try
        {
            Load(text, name);
            ExecuteCall(top, 0, 1);
            return LuaConverter<T>.Instance.Read(this, top + 2);
        }
        finally
        {
            End(top);
        }
    }

    /// <summary>Reads a script through <see cref="ScriptReader"/> and runs it. Throws <see cref="LuaException"/>.</summary>
    public void RunFile(string path) =>
        Run(ScriptReader(path) ?? throw new LuaException($"cannot open {path}: No such file or directory{MissingScriptDetails(path)}"), path);

    /// <summary>A global value, or one at a dotted path of tables; the type's default if there is none or it has another type.</summary>
    public T? Get<T>(string path)
    {
        var top = Begin();
        try
        {
            return TryPushPath(path) && LuaConverter<T>.Instance.Fits(this, -1) ? LuaConverter<T>.Instance.Read(this, top + 2) : default;
        }
        finally
        {
            End(top);
        }
    }

    /// <summary>A global function by name or dotted path, or null. The caller disposes it.</summary>
    public LuaFunction? GetFunction(string path) => Get<LuaFunction>(path);

    /// <summary>A global table by name or dotted path, or null. The caller disposes it.</summary>
    public LuaTable? GetTable(string path) => Get<LuaTable>(path);

    public void SetGlobal<T>(string name, T value)
    {
        var top = Begin();
        try
        {
            LuaString.Push(this, name);
            LuaConverter<T>.Instance.Push(this, value);
            LuaJit.lua_rawset(L, LuaJit.GlobalsIndex);
        }
        finally
        {
            End(top);
        }
    }

    /// <summary>
    /// Converts values to the types of a method's parameters, as for a script's call: numbers fit all numeric types, and functions fit delegates. Null if a
    /// value doesn't fit. The last values may be missing if the method has defaults for them.
    /// </summary>
    public object?[]? ConvertArguments(MethodInfo method, object?[] values)
    {
        var parameters = method.GetParameters();
        if (parameters.Length < values.Length || !parameters.Skip(values.Length).All(static parameter => parameter.HasDefaultValue)
            || method.ContainsGenericParameters || !LuaOverload.CanConvert(method))
        {
            return null;
        }
        object?[] arguments = [.. parameters.Select(static parameter => parameter.HasDefaultValue ? parameter.DefaultValue : null)];
        for (var i = 0; i < values.Length; i++)
        {
            var converter = LuaConverter.Get(parameters[i].ParameterType);
            var top = Begin();
            try
            {
                LuaConverter.PushAny(this, values[i]);
                if (!converter.Fits(this, top + 2))
                {
                    return null;
                }
                arguments[i] = converter.ReadObject(this, top + 2);
            }
            finally
            {
                End(top);
            }
        }
        return arguments;
    }

    public LuaTable NewTable()
    {
        CheckThread();
        LuaJit.lua_createtable(L, 0, 0);
        return new LuaTable(this, PopReference());
    }

    /// <summary>Whether these scripts created the object, or one above it.</summary>
    public bool HasCreated(GameObject created)
    {
        var at = created.transform;
        while (at is not null && at.gameObject.creatorId != _creatorId)
        {
            at = at.parent;
        }
        return at is not null;
    }

    /// <summary>
    /// Puts the scripts into a sandbox from now on. Their code isn't JIT-compiled any more: the interpreter counts each step, while compiled code
    /// can't always be stopped.
    /// </summary>
    public void EnterSandbox(LuaSandboxRules rules)
    {
        CheckThread();
        _ = LuaJit.luaJIT_setmode(_mainThread, 0, LuaJit.CompilerOff);
        Runtime.EnterSandbox(rules.Libraries);
        _limits.UseSandboxLimits();
        _budget = new LuaBudget(rules);
        (_marker, _onError) = (rules.CrashMarker, rules.OnError);
        // Objects that belong to a sandbox have negative creator IDs.
        _creatorId = -_creatorId;
        _references.MaxCount = MaxSandboxReferences;
        Validator = new LuaInputValidator();
        _sandbox = new ScriptSandbox(_creatorId, rules.CanSee, Types.CanCall, new(BeginTimeSlice, HasTime, CheckTime, EndTimeSlice));
        _sandbox.Register();
    }

    /// <summary>Calls the action on behalf of sandboxed scripts: new objects belong to them, and its time counts as theirs.</summary>
    public T RunInSandbox<T>(Func<T> action) => _sandbox is null ? action() : _sandbox.Run(action);

    /// <summary>Registers an object that the host keeps for sandboxed scripts: its memory counts as theirs for as long as it lives.</summary>
    /// <param name="bytes">The size of the object, if it can't be determined from its type.</param>
    public void TrackMemory(object item, long bytes = -1) => _budget?.TrackMemory(item, bytes);

    /// <summary>The bytes that the host may still keep for sandboxed scripts; below 0 if it keeps too much.</summary>
    /// <param name="needed">If there seem to be fewer, garbage is collected first.</param>
    public long GetFreeMemoryBudget(long needed) => _budget?.GetFreeBytes(this, needed) ?? long.MaxValue;

    /// <summary>Whether sandboxed scripts have anything on the screen.</summary>
    public bool IsVisible => _sandbox is not null && UI.UIModule.current?.HasVisibleElements(_sandbox) == true;

    /// <summary>Call this when the player starts an action of sandboxed scripts that may take as long as their start.</summary>
    public void GrantStartupTime() => _budget?.RefillReserve();

    /// <summary>Call this regularly: it resets the counters that limit how much text, how many vertices and the like the scripts may add in between.</summary>
    public void ResetSandboxCounters() => _sandbox?.ResetCounters();

    /// <summary>Drops values that host code has left on the stack between two calls, and returns how many there were.</summary>
    public int ClearStack()
    {
        CheckThread();
        if (_hostDepth > 0 || _isMainTracerInUse)
        {
            return 0;
        }
        var rest = LuaJit.lua_gettop(L) - 1;
        LuaJit.lua_settop(L, 1);
        return rest;
    }

    /// <summary>Releases references that the host's garbage collector has found unused. Call this every frame.</summary>
    public void ReleaseUnused()
    {
        CheckThread();
        _references.ReleasePending();
    }

    /// <summary>Runs a full cycle of Lua's garbage collector.</summary>
    public void CollectGarbage()
    {
        ReleaseUnused();
        Runtime.CollectGarbage();
    }

    public void Dispose()
    {
        if (_closed)
        {
            return;
        }
        CheckThread();
        if (_hostDepth > 0)
        {
            throw new InvalidOperationException("A script can't close the state that it runs in.");
        }
        _closed = true;
        if (_sliceDepth > 0)
        {
            _marker?.End();
        }
        _sandbox?.Unregister();
        _references.Close();
        _limits.Close();
        LuaStates.Remove(Id);
    }

    /// <summary>Pushes a host operation as a function. Scripts get it wrapped by border.lua.</summary>
    internal void PushOperation(LuaLazyOperation operation)
    {
        if (_operationCount == _operations.Length)
        {
            Array.Resize(ref _operations, _operationCount * 2);
        }
        _operations[_operationCount] = operation;
        LuaJit.lua_pushnumber(L, BitConverter.Int64BitsToDouble(((long)Id << 32) | (uint)_operationCount++));
        LuaJit.lua_pushcclosure(L, (delegate* unmanaged[Cdecl]<nint, int>)&Dispatch, 1);
    }

    /// <summary>Pops the value on top of the stack into the registry, and returns its reference.</summary>
    internal int PopReference() => _references.Pop();

    internal void PushReference(int reference) => LuaJit.lua_rawgeti(L, LuaJit.RegistryIndex, reference);

    internal void Release(int reference) => _references.Release(reference);

    internal LuaKind GetKind(int slot) => (LuaKind)LuaJit.lua_type(L, slot);

    /// <summary>The first step of every call into Lua: provides the tracer. Returns the slot below it, so the next value is at this slot + 2.</summary>
    internal int Begin()
    {
        CheckThread();
        if (_hostDepth == 0 && !_isMainTracerInUse)
        {
            // The tracer always lies at the bottom of the main stack.
            _isMainTracerInUse = true;
            return 0;
        }
        var top = LuaJit.lua_gettop(L);
        PushReference(Tracer);
        return top;
    }

    /// <summary>Calls the function above the tracer; the results begin at <paramref name="top"/> + 2. Throws <see cref="LuaException"/>.</summary>
    internal void ExecuteCall(int top, int arguments, int results)
    {
        byte stackMarker;
        var stack = (nuint)(&stackMarker);
        if (_hostDepth == 0)
        {
            _stackStart = stack;
            BeginTimeSlice();
        }
        else if (_stackStart - stack > MaxNativeStackBytes || _sandbox is not null && _hostDepth > MaxSandboxCallDepth)
        {
            throw new LuaException("stack overflow");
        }
        else if (_deadline != long.MaxValue)
        {
            // A single host function may call back any number of times.
            CheckDeadline();
        }
        _limits.isScriptRunning = true;
        var failed = LuaJit.lua_pcall(L, arguments, results, top + 1);
        _limits.isScriptRunning = false;
        if (_hostDepth == 0)
        {
            EndTimeSlice();
        }
        Validator?.ResetTextLength();
        if (failed != 0)
        {
            // If the tracer itself failed, the collector may still be stopped (see safety.lua).
            LuaJit.lua_gc(L, LuaJit.RestartCollector, 0);
            throw PopError();
        }
    }

    /// <summary>Called when scripts begin to run, or the engine on their behalf: both use up the same time.</summary>
    private void BeginTimeSlice()
    {
        if (_closed || _sliceDepth++ > 0)
        {
            return;
        }
        _marker?.Begin();
        var nanosecondsLeft = _budget?.BeginTimeSlice() ?? long.MaxValue;
        _deadline = nanosecondsLeft == long.MaxValue ? nanosecondsLeft : ThreadClock.now + nanosecondsLeft;
        _sandbox?.ResetObjectCount();
        _limits.BeginCall(_deadline, nanosecondsLeft);
    }

    private void EndTimeSlice()
    {
        if (_closed || --_sliceDepth > 0)
        {
            return;
        }
        if (_deadline != long.MaxValue)
        {
            // The host's last operation for the scripts may have taken long.
            CheckDeadline();
        }
        _budget?.EndTimeSlice(_limits.isStopping);
        // Not before the outermost call has ended: a script in between could catch the error and begin again.
        if (_limits.isStopping)
        {
            StopCount++;
            _limits.ResetStop();
        }
        _marker?.End();
    }

    /// <summary>For long loops of the host: throws when the scripts' time is up.</summary>
    public void CheckTime()
    {
        if (!HasTime())
        {
            throw new LuaException(_limits.reason);
        }
    }

    private bool HasTime()
    {
        if (_sliceDepth == 0 || _closed || !IsOwnThread)
        {
            return true;
        }
        CheckDeadline();
        return !_limits.isStopping;
    }

    /// <summary>Last step of every call into Lua.</summary>
    internal void End(int top)
    {
        if (_hostDepth == 0 && top == 0)
        {
            _isMainTracerInUse = false;
            top = 1;
        }
        LuaJit.lua_settop(L, top);
    }

    /// <summary>Creates a table with weak keys ("k") or values ("v").</summary>
    internal int NewWeakTable(string mode)
    {
        LuaJit.lua_createtable(L, 0, 0);
        LuaJit.lua_createtable(L, 0, 1);
        LuaString.Push(this, "__mode");
        LuaString.Push(this, mode);
        LuaJit.lua_rawset(L, -3);
        LuaJit.lua_setmetatable(L, -2);
        return PopReference();
    }

    /// <summary>Compiles source code and leaves the function on the stack. Bytecode is rejected: Lua doesn't verify it.</summary>
    internal void Load(ReadOnlySpan<byte> text, string name)
    {
        // Some editors put a byte order mark at the beginning.
        text = text.StartsWith("\uFEFF"u8) ? text[3..] : text;
        Validator?.ValidateTextLength(text.Length);
        if (Runtime is { SandboxLoader: not 0 })
        {
            LoadInSandbox(text, name);
            return;
        }
        fixed (byte* start = text, label = Encoding.UTF8.GetBytes("@" + name + "\0"), mode = "t\0"u8)
        {
            if (LuaJit.luaL_loadbufferx(L, start is null ? label : start, (nuint)text.Length, label, mode) != 0)
            {
                throw PopError();
            }
        }
    }

    private void LoadInSandbox(ReadOnlySpan<byte> text, string name)
    {
        var top = Begin();
        PushReference(Runtime.SandboxLoader);
        LuaString.PushBytes(this, text);
        LuaString.Push(this, "@" + name);
        ExecuteCall(top, 2, 2);
        if (GetKind(top + 2) == LuaKind.Nil)
        {
            throw PopError();
        }
        // Leaves only the function, without what Begin has put below it.
        LuaJit.lua_settop(L, top + 2);
        LuaJit.lua_remove(L, top + 1);
    }

    /// <summary>Logs an error of a script that no caller can handle.</summary>
    internal void Report(Exception error)
    {
        Debug.LogException(error);
        // As in the log, an error that occurs in each frame is reported once, and then only occasionally.
        if (_onError is not null && _errorThrottle.CountAndDescribe(error) is not null)
        {
            _onError(error);
        }
    }

    private bool TryPushPath(string path)
    {
        LuaJit.lua_pushvalue(L, LuaJit.GlobalsIndex);
        foreach (var part in path.AsSpan().Split('.'))
        {
            if (GetKind(-1) != LuaKind.Table)
            {
                return false;
            }
            LuaString.Push(this, path.AsSpan(part));
            LuaJit.lua_rawget(L, -2);
            LuaJit.lua_remove(L, -2);
        }
        return GetKind(-1) != LuaKind.Nil;
    }

    private void CheckThread()
    {
        if (_closed || !IsOwnThread)
        {
            ObjectDisposedException.ThrowIf(_closed, this);
            throw new InvalidOperationException("Can't call lua function in bg thread");
        }
    }

    private LuaException PopError() => CreateException(GetKind(-1) == LuaKind.String ? LuaString.Read(this, -1)! : "script error");

    /// <summary>Splits an error text of the tracer into message and stack trace.</summary>
    internal LuaException CreateException(string text)
    {
        var traceStart = text.LastIndexOf(TraceHeader, StringComparison.Ordinal);
        var message = (traceStart < 0 ? text : text[..traceStart]).Replace(LuaLimits.StopMessage, _limits.reason);
        // If an exception in host code has led to the script's error, it is the most useful cause.
        var cause = _lastException;
        _lastException = null;
        var trace = traceStart < 0 ? [] : text[(traceStart + TraceHeader.Length)..].Split('\n', StringSplitOptions.RemoveEmptyEntries)
            .Where(static line => !line.Contains(EngineScriptPrefix)).Select(static line => line.Trim());
        return new LuaException(message, string.Join('\n', trace),
            cause is not null && message.Contains(cause.Message, StringComparison.Ordinal) ? cause : null);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Dispatch(nint l) => RunOperation(l);

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static int RunOperation(nint l)
    {
        // Before "try", inside of which native calls are slower.
        var stateAndOperation = BitConverter.DoubleToInt64Bits(LuaJit.lua_tonumber(l, LuaJit.FirstUpvalue));
        var count = LuaJit.lua_gettop(l);
        var lua = LuaStates.Get((int)(stateAndOperation >> 32));
        var context = lua._scriptContext;
        var (caller, creatorId, sandbox) = (lua.L, context.id, context.sandbox);
        lua.L = l;
        (context.id, context.sandbox) = (lua._creatorId, lua._sandbox);
        lua._hostDepth++;
        lua._limits.isScriptRunning = false;
        try
        {
            if (lua._deadline != long.MaxValue)
            {
                lua.CheckDeadline();
            }
            return lua._budget is null ? lua._operations[(int)stateAndOperation].Run(lua, count)
                : lua.RunSandboxed(lua._operations[(int)stateAndOperation], count);
        }
        catch (Exception e)
        {
            return lua.ReturnError(e);
        }
        finally
        {
            lua._limits.isScriptRunning = true;
            lua._hostDepth--;
            (context.id, context.sandbox) = (creatorId, sandbox);
            lua.L = caller;
        }
    }

    private void CheckDeadline()
    {
        if (ThreadClock.now > _deadline)
        {
            _limits.Stop(tookTooLong: true);
        }
    }

    private int RunSandboxed(LuaLazyOperation operation, int count)
    {
        Validator!.ResetTextLength();
        try
        {
            return operation.Run(this, count);
        }
        finally
        {
            if (!_budget!.IsWithinMemoryLimit(this))
            {
                _limits.Stop(tookTooLong: false);
            }
        }
    }

    private int ReturnError(Exception failure)
    {
        string text;
        try
        {
            text = failure is LuaException or LuaArgumentException || !Dialect.ReportsFullExceptions ? failure.Message : failure.ToString();
        }
        catch (Exception)
        {
            text = failure.GetType().Name;
        }
        if (failure is not (LuaException or LuaArgumentException))
        {
            _lastException = failure;
        }
        LuaJit.lua_settop(L, 0);
        LuaJit.lua_pushboolean(L, 0);
        // The text may contain a whole string of the script.
        LuaString.Push(this, text.AsSpan(0, Math.Min(text.Length, MaxErrorLength)));
        // A script's own message names its line already.
        LuaJit.lua_pushboolean(L, failure is LuaException ? 1 : 0);
        return 3;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Panic(nint l)
    {
        var text = LuaJit.lua_tolstring(l, -1, out var length);
        Environment.FailFast($"A Lua error reached host code: {(text is null ? "" : Encoding.UTF8.GetString(text, (int)length))}");
        return 0;
    }
}
