namespace EngineApi.Lua;

/// <summary>Runs the engine's own scripts in a new state, declares the bound types there, and keeps references to the functions that host code needs.</summary>
internal sealed class LuaRuntime
{
    private readonly LuaState _lua;

    /// <summary>References to the metatables of host objects, by the ID of the <see cref="LuaType"/>.</summary>
    private readonly Dictionary<int, int> _metatables = [];
    private readonly Dictionary<Type, int> _metatablesByType = [];
    private readonly int[] _vectorMetatables = new int[LuaVectors.Types.Length];
    private readonly nint[] _vectorMetatableAddresses = new nint[LuaVectors.Types.Length];
    private readonly int _getter;
    private readonly int _setter;

    /// <summary>Turns a host operation into a function for scripts.</summary>
    private readonly LuaFunction _bind;
    private readonly LuaFunction _declare;
    private readonly LuaFunction _declareValue;
    private readonly LuaFunction _createTable;
    private readonly LuaFunction _getMetatable;
    private readonly LuaFunction _collectGarbage;

    /// <summary>Functions of safety.lua that the sandbox needs.</summary>
    private readonly LuaTable _safety;

    public LuaRuntime(LuaState lua)
    {
        _lua = lua;
        var isGameDialect = lua.Dialect.JoinsStaticAndInstance;
        _collectGarbage = lua.GetFunction("collectgarbage")!;
        // The functions through which scripts call the host.
        using var border = RunScript<LuaTable>("border", isGameDialect);
        _bind = new LuaFunction(lua, StoreReference(border, "bind"));
        using var host = LuaHostFunctions.CreateHostModule(lua, _bind);
        _safety = RunScript<LuaTable>("safety", host)!;
        using var binding = RunScript<LuaTable>("binding", host, border, isGameDialect);
        lua.Tracer = StoreReference(binding, "trace");
        CallWithTable = StoreReference(binding, "spread");
        _getter = StoreReference(binding, "get");
        _setter = StoreReference(binding, "set");
        _getMetatable = new LuaFunction(lua, StoreReference(binding, "instances"));
        _declare = new LuaFunction(lua, StoreReference(binding, "declare"));
        _declareValue = new LuaFunction(lua, StoreReference(binding, "value_type"));
        _createTable = new LuaFunction(lua, StoreReference(binding, "create_table"));
    }

    /// <summary>The function that compiles source code in the sandbox, within its time limit; 0 without a sandbox.</summary>
    public int SandboxLoader { get; private set; }

    /// <summary>The function that calls another one with the values of a table.</summary>
    public int CallWithTable { get; }

    /// <summary>Makes a table of functions for scripts.</summary>
    public LuaTable CreateModule(IReadOnlyDictionary<string, LuaOperation> operations) => LuaHostFunctions.CreateModule(_lua, _bind, operations);

    /// <summary>Removes everything but the bound types and the functions in <see cref="LuaSandboxRules.Libraries"/>.</summary>
    public void EnterSandbox(string libraries)
    {
        var types = string.Join(' ', _lua.Types.Tables.Select(static table => table.Path.Split('.')[0]).Distinct());
        using var json = LuaSafeJson.CreateModule(_lua);
        using var modules = _lua.NewTable();
        modules.Set("cjson", json);
        using var sandbox = RunScript<LuaTable>("confine", _safety, libraries, types, modules)!;
        SandboxLoader = StoreReference(sandbox, "load");
    }

    public void PushGetter() => _lua.PushReference(_getter);

    public void PushSetter() => _lua.PushReference(_setter);

    public void CollectGarbage() => _collectGarbage.Call();

    public int GetVectorMetatable(int index) => _vectorMetatables[index];

    public nint GetVectorMetatableAddress(int index) => _vectorMetatableAddresses[index];

    /// <summary>The index of the vector type with the metatable at this address, or -1.</summary>
    public int FindVector(nint metatable) => Array.IndexOf(_vectorMetatableAddresses, metatable);

    /// <summary>The metatable of script values for objects of this type.</summary>
    public int GetMetatable(Type type)
    {
        if (!_metatablesByType.TryGetValue(type, out var metatable))
        {
            var id = _lua.Types.Resolve(type).Id;
            if (!_metatables.TryGetValue(id, out metatable))
            {
                metatable = _metatables[id] = StoreReference(_getMetatable.Call<LuaTable>(id));
            }
            _metatablesByType[type] = metatable;
        }
        return metatable;
    }

    /// <summary>Creates the tables in which scripts find the bound types.</summary>
    public void DeclareTypes()
    {
        foreach (var (path, type) in _lua.Types.Tables)
        {
            var vectorIndex = Array.IndexOf(LuaVectors.Types, type.Type);
            if (vectorIndex >= 0)
            {
                DeclareVector(vectorIndex, path, type.Id);
            }
            else if (type.Type.IsEnum)
            {
                using var table = _createTable.Call<LuaTable>(path);
                foreach (var field in type.Type.GetFields().Where(static field => field.IsLiteral))
                {
                    table!.Set(field.Name, LuaArgument.Of(field.GetRawConstantValue()));
                }
            }
            else
            {
                _declare.Call(path, type.Id);
            }
        }
        // Scripts can get values of these types as results even if the types themselves aren't listed.
        for (var i = 0; i < _vectorMetatables.Length; i++)
        {
            if (_vectorMetatables[i] == 0)
            {
                DeclareVector(i, null, _lua.Types.Resolve(LuaVectors.Types[i]).Id);
            }
        }

        void DeclareVector(int index, string? path, int id)
        {
            var fields = string.Concat(LuaVectors.Types[index].GetFields().Where(static field => !field.IsStatic).Select(static field => field.Name));
            using var metatable = _declareValue.Call<LuaTable>(path, id, fields)!;
            metatable.Push();
            _vectorMetatableAddresses[index] = LuaJit.lua_topointer(_lua.L, -1);
            _vectorMetatables[index] = _lua.PopReference();
        }
    }

    /// <summary>Runs one of the engine's own scripts.</summary>
    public T? RunScript<T>(string name, params ReadOnlySpan<LuaArgument> arguments) where T : LuaReference
    {
        using var source = typeof(LuaRuntime).Assembly.GetManifestResourceStream($"Lua/{name}.lua")!;
        var text = new byte[source.Length];
        source.ReadExactly(text);
        _lua.Load(text, $"{LuaState.EngineScriptPrefix}{name}.lua");
        using var chunk = new LuaFunction(_lua, _lua.PopReference());
        return chunk.Call<T>(arguments);
    }

    private int StoreReference(LuaTable? table)
    {
        using (table)
        {
            table!.Push();
            return _lua.PopReference();
        }
    }

    private int StoreReference(LuaTable? table, string field)
    {
        var top = LuaJit.lua_gettop(_lua.L);
        table!.Push();
        LuaString.Push(_lua, field);
        LuaJit.lua_rawget(_lua.L, -2);
        var reference = _lua.PopReference();
        LuaJit.lua_settop(_lua.L, top);
        return reference;
    }
}
