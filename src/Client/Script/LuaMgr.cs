using System.Collections.Frozen;
using Client.Core;
using Client.Data;
using EngineApi.Lua;

namespace Client.Script;

/// <summary>
/// Calls the game's Lua scripts. Unless a method says otherwise, it does nothing while there is no Lua state, and only logs the errors of scripts.
/// Methods that create a table throw these errors.
/// </summary>
public sealed class LuaMgr : ScriptClient, IScriptHost
{
    /// <summary>Event groups that scripts receive through their global function CALL_GLOBAL_EVENT. All others go to the scripts' event table.</summary>
    private static readonly FrozenSet<string> s_globalGroups = ["Battle", "Misc", "Net", "Patcher", "SDK"];

    private static LuaMgr? s_ins;

    /// <summary>Global functions and tables by path, once they were found.</summary>
    private readonly Dictionary<string, LuaReference> _cachedReferences = [];

    public static LuaMgr? ins => s_ins.Alive();

    /// <summary>The panels' prototypes by name.</summary>
    public LuaTable? _PANEL_LIST
    {
        get => GetCached<LuaTable>(nameof(_PANEL_LIST));
        set => SetCached(nameof(_PANEL_LIST), value);
    }

    /// <summary>The components' prototypes by name.</summary>
    public LuaTable? _COMPONENT_LIST
    {
        get => GetCached<LuaTable>(nameof(_COMPONENT_LIST));
        set => SetCached(nameof(_COMPONENT_LIST), value);
    }

    /// <summary>Runs Lua source code and logs errors.</summary>
    public static void TryEvalLuaScript(string lua)
    {
        try
        {
            ins?.Eval(lua);
        }
        catch (LuaException e)
        {
            Debug.LogException(e);
        }
    }

    /// <summary>Runs Lua source code as one chunk. Throws <see cref="LuaException"/>. Never use it for code from players or the network.</summary>
    public void Eval(string lua) => luaState?.Run(lua, "eval");

    public void CallGlobalEvent(string ns, string name, params object?[] args) => Call("CALL_GLOBAL_EVENT", [ns, name, .. ToLuaArguments(args)]);

    /// <summary>Logs a missing function.</summary>
    public void CallGlobalFunction(string name, params object?[] args)
    {
        using var function = GetGlobalFunction(name);
        function?.TryCall(ToLuaArguments(args));
    }

    // For callers that find methods by name. The number at the end counts the parameters.

    public void CallGlobalFunctionForReflectionP1(string name) => CallGlobalFunction(name);

    public void CallGlobalFunctionForReflectionP2(string name, string p1) => CallGlobalFunction(name, p1);

    public void CallGlobalFunctionForReflectionP3(string name, string p1, string p2) => CallGlobalFunction(name, p1, p2);

    public void CallGlobalFunctionForReflectionP4(string name, string p1, string p2, string p3) => CallGlobalFunction(name, p1, p2, p3);

    /// <summary>The caller disposes it.</summary>
    public LuaFunction? GetGlobalFunction(string name)
    {
        var function = luaState?.GetFunction(name);
        if (function is null && luaState is not null)
        {
            Debug.Log($"Lua function {name} not exists");
        }
        return function;
    }

    public string? CallTextFunction(string path, string argument)
    {
        using var function = luaState?.GetFunction(path);
        return function is not null && function.TryCall<string>(out var text, argument) ? text : null;
    }

    /// <summary>The table at a path, or with <paramref name="_new"/> a new one made from it.</summary>
    public LuaTable? GetTable(string name, bool _new = false)
    {
        var table = luaState?.GetTable(name);
        if (table is null)
        {
            Debug.Log("LuaMgr table you want to get is null " + name);
            return null;
        }
        if (!_new)
        {
            return table;
        }
        using (table)
        {
            return CallTableNew(table);
        }
    }

    /// <summary>Creates a table with the prototype's function <c>new</c>; null without such a function. The caller disposes it.</summary>
    public LuaTable? CallTableNew(LuaTable prototype)
    {
        using var make = prototype.Get<LuaFunction>("new");
        return make?.Call<LuaTable>(prototype);
    }

    /// <summary>The table of a new panel; the caller disposes it.</summary>
    public LuaTable? NewUIPanelTable(string name) => CreateFromPrototype(_PANEL_LIST, name, "panel");

    /// <summary>The table of a new component; the caller disposes it.</summary>
    public LuaTable? NewUIComponenTable(string name) => CreateFromPrototype(_COMPONENT_LIST, name, "component");

    public void CallRpcResponse(int id, string? json) => Call("ON_RPC_RESPONSE_JSON_JSON", [id, json]);

    /// <summary>The bytes reach the script as a string; without bytes it gets the id alone.</summary>
    public void CallRpcResponsePB(int id, byte[]? bytes) =>
        Call("ON_RPC_RESPONSE_JSON_PB", bytes is null ? [id] : [id, new LuaBytes(bytes)]);

    public void CallRpcRequestJSON(int id, string service, string method, string? json) => Call("__CALL_LUA_RPC__JSON", [id, service, method, json]);

    /// <summary>The bytes reach the script as a C# byte array.</summary>
    public void CallRpcRequestPB(int id, string service, string method, byte[]? bytes) =>
        Call("__CALL_LUA_RPC__PB", [id, service, method, LuaArgument.Of(bytes)]);

    /// <summary>Asks the scripts to request the outfit of another player, who may only be trying it on.</summary>
    public void CallGetPlayerWearingSkin(string uuid, bool temporary) => Call("GET_PLAYER_WEARING_SKIN", [uuid, temporary]);

    /// <summary>The regular call that scripts ask for with <c>MainThreadStartHeartBeat</c>. Despite its name it also comes during matches.</summary>
    public void CallNONE_BATTLE_HEART_BEAT(float interval) => Call("NONE_BATTLE_HEART_BEAT", [interval]);

    public void EventsFireN(string? ns, string? name, object?[] args)
    {
        if (ns is not null && name is not null && GetCached<LuaFunction>("Events.fire") is { } fire)
        {
            fire.TryCall([ns, name, .. ToLuaArguments(args)]);
        }
    }

    /// <summary>Clears the Lua stack, and warns if a call has left something there.</summary>
    public void CheckStack()
    {
        if (luaState?.ClearStack() is > 0 and var height)
        {
            Debug.LogWarning($"Lua stack top is {height}");
        }
    }

    bool IScriptHost.CallBoolFunction(string name)
    {
        using var function = luaState?.GetFunction(name);
        return function is not null && function.TryCall<bool>(out var result) && result;
    }

    void IScriptHost.CollectGarbage() => luaState?.CollectGarbage();

    void IScriptHost.EventsFire(string ns, string name, params object?[] args)
    {
        ReplaceUnknownObjects(name, args);
        if (s_globalGroups.Contains(ns))
        {
            CallGlobalEvent(ns, name, args);
        }
        else
        {
            EventsFireN(ns, name, args);
        }
    }

    void IScriptHost.CallGlobalFunction(string name, params object?[] args)
    {
        ReplaceUnknownObjects(name, args);
        CallGlobalFunction(name, args);
    }

    public override void Destroy()
    {
        // Ends the scripts first, since that still needs everything below.
        base.Destroy();
        if (ReferenceEquals(s_ins, this))
        {
            s_ins = null;
            IScriptHost.Live = null;
        }
        foreach (var cached in _cachedReferences.Values)
        {
            cached.Dispose();
        }
        _cachedReferences.Clear();
    }

    protected override void Awake()
    {
        if (ins != null)
        {
            DestroyImmediate(gameObject);
            return;
        }
        DontDestroyOnLoad(gameObject);
        s_ins = this;
        IScriptHost.Live = this;
    }

    protected override void OnScriptsStarted() => CheckStack();

    protected override void Update()
    {
        if (DevConfig.EnableLuaMgr_LUA_MGR_UPDATE_)
        {
            GetCached<LuaFunction>("_LUA_MGR_UPDATE_")?.TryCall(Time.deltaTime);
        }
        if (DevConfig.EnableLuaMgrUpdateGCCollect)
        {
            luaState?.ReleaseUnused();
        }
    }

    [LuaName("OnApplicationPause")]
    public void NotifyPause(bool paused) => Base.Events.ins.FireLua("global", "OnApplicationPause", paused);

    protected override void OnApplicationPause(bool paused) => NotifyPause(paused);

    /// <summary>Replaces objects that scripts can't use with their text, and logs an error for the author of the call.</summary>
    private void ReplaceUnknownObjects(string name, object?[] args)
    {
        for (var i = 0; i < args.Length; i++)
        {
            if (args[i] is not (null or string or Enum or Delegate or LuaReference) and var value && !value.GetType().IsPrimitive
                && luaState?.HasMembers(value.GetType()) == false)
            {
                Debug.LogError($"The event or call {name} passes a {value.GetType().Name}, which scripts can't use.");
                args[i] = value.ToString();
            }
        }
    }

    private static LuaArgument[] ToLuaArguments(object?[] values) => Array.ConvertAll(values, LuaArgument.Of);

    private void Call(string function, ReadOnlySpan<LuaArgument> arguments)
    {
        if (luaState is null)
        {
            return;
        }
        if (GetCached<LuaFunction>(function) is { } found)
        {
            found.TryCall(arguments);
        }
        else
        {
            Debug.Log($"Lua function {function} not exists");
        }
    }

    /// <summary>Looked up until it exists, then cached.</summary>
    private T? GetCached<T>(string path) where T : LuaReference
    {
        if (_cachedReferences.TryGetValue(path, out var cached))
        {
            return (T)cached;
        }
        var found = luaState?.Get<T>(path);
        if (found is not null)
        {
            _cachedReferences[path] = found;
        }
        return found;
    }

    /// <summary>Uses this value instead of the scripts' own at this path; null returns to theirs.</summary>
    private void SetCached(string path, LuaReference? value)
    {
        if (_cachedReferences.Remove(path, out var old))
        {
            old.Dispose();
        }
        if (value is not null)
        {
            _cachedReferences[path] = value;
        }
    }

    private LuaTable? CreateFromPrototype(LuaTable? list, string name, string kind)
    {
        using var prototype = list?.Get<LuaTable>(name);
        if (prototype is null)
        {
            Debug.Log($"LuaMgr ui {kind}  table you want to get is null {name}");
            return null;
        }
        return CallTableNew(prototype);
    }
}
