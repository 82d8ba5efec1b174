using System.Collections;

namespace EngineApi.Lua;

/// <summary>The .NET functions for the engine's own scripts, such as binding.lua. In this folder, "host" means the .NET side.</summary>
internal static unsafe class LuaHostFunctions
{
    private static readonly Dictionary<string, LuaOperation> s_operations = new()
    {
        ["member"] = GetMember,
        ["element"] = GetElement,
        ["set_element"] = SetElement,
        ["text"] = FormatText,
        ["length"] = Length,
        ["next_entry"] = NextEntry,
        ["load"] = Load,
        ["log"] = Log,
        ["report"] = ReportFinalizerError,
        ["operate"] = LuaOperators.Evaluate,
        ["invoke"] = Invoke,
        // Does nothing itself: every call to the host checks the time first.
        ["check_time"] = static (_, _) => 0,
    };

    /// <summary>Makes the table of all functions in this class, for the engine's own scripts.</summary>
    /// <param name="bind">The function of this name in border.lua: it raises the errors that a .NET function returns.</param>
    public static LuaTable CreateHostModule(LuaState lua, LuaFunction bind)
    {
        var table = CreateModule(lua, bind, s_operations);
        table.Push();
        LuaString.Push(lua, "release");
        LuaJit.lua_pushcclosure(lua.L, LuaObjects.Releaser, 0);
        LuaJit.lua_rawset(lua.L, -3);
        LuaJit.lua_settop(lua.L, -2);
        return table;
    }

    /// <summary>Makes a table of functions.</summary>
    public static LuaTable CreateModule(LuaState lua, LuaFunction bind, IReadOnlyDictionary<string, LuaOperation> operations)
    {
        var table = lua.NewTable();
        foreach (var (name, operation) in operations)
        {
            lua.PushOperation(WithSuccess(operation));
            using var raw = new LuaFunction(lua, lua.PopReference());
            using var bound = bind.Call<LuaFunction>(raw)!;
            table.Push();
            LuaString.Push(lua, name);
            bound.Push();
            LuaJit.lua_rawset(lua.L, -3);
            LuaJit.lua_settop(lua.L, -2);
        }
        return table;
    }

    /// <summary>For functions with any number of results: puts true in front of the results (see border.lua).</summary>
    private static LuaLazyOperation WithSuccess(LuaOperation operation) => new(() => (lua, argumentCount) =>
    {
        var results = operation(lua, argumentCount);
        LuaJit.lua_pushboolean(lua.L, 1);
        LuaJit.lua_insert(lua.L, -1 - results);
        return results + 1;
    });

    /// <summary>(type's id, name, whether read from the type itself) returns (function, getter, setter, number of results), each perhaps nil.</summary>
    private static int GetMember(LuaState lua, int argumentCount)
    {
        var type = lua.Types.GetById((int)LuaNumber.ReadInteger(lua, 1));
        var found = lua.GetKind(2) == LuaKind.String ? type.Find(LuaString.Read(lua, 2)!, LuaJit.lua_toboolean(lua.L, 3) != 0) : null;
        var results = found?.ResultCount;
        Push(results is null && found?.Function is { } function ? WithSuccess((state, passedCount) => function.Run(state, passedCount)) : found?.Function);
        Push(found?.Getter);
        Push(found?.Setter);
        LuaConverter<int?>.Instance.Push(lua, results);
        return 4;

        void Push(LuaLazyOperation? operation)
        {
            if (operation is null)
            {
                LuaJit.lua_pushnil(lua.L);
            }
            else
            {
                lua.PushOperation(operation);
            }
        }
    }

    private static int GetElement(LuaState lua, int argumentCount)
    {
        LuaConverter.PushAny(lua, GetList(lua, "Can not find")[(int)LuaNumber.ReadInteger(lua, 2)]);
        return 1;
    }

    private static int SetElement(LuaState lua, int argumentCount)
    {
        var list = GetList(lua, "can not find");
        var type = list.GetType();
        var element = type.IsArray ? type.GetElementType()!
            : type.IsGenericType ? type.GetGenericArguments()[0]
            : typeof(object);
        list[(int)LuaNumber.ReadInteger(lua, 2)] = LuaConverter.Get(element).ReadObject(lua, 3);
        return 0;
    }

    private static IList GetList(LuaState lua, string messageStart) =>
        lua.Dialect.IndexesByNumber && lua.Objects.Get(1) is IList list ? list : throw new LuaArgumentException($"{messageStart} {LuaString.Read(lua, 2)}");

    /// <summary>(value, format) returns it as a string; the format is optional.</summary>
    private static int FormatText(LuaState lua, int argumentCount)
    {
        var value = LuaConverter<object>.Instance.Read(lua, 1);
        LuaString.Push(lua, argumentCount > 1 && value is IFormattable formattable ? formattable.ToString(LuaString.Read(lua, 2), null) : value?.ToString());
        return 1;
    }

    private static int Length(LuaState lua, int argumentCount)
    {
        LuaJit.lua_pushnumber(lua.L, lua.Objects.Get(1) is ICollection all ? all.Count : throw new LuaArgumentException("this object has no length"));
        return 1;
    }

    /// <summary>(enumerator, last key) returns the next key and its value; except for dictionaries, the keys count from 0.</summary>
    private static int NextEntry(LuaState lua, int argumentCount)
    {
        var enumerator = (IEnumerator)lua.Objects.Get(1)!;
        if (!enumerator.MoveNext())
        {
            LuaJit.lua_pushnil(lua.L);
            return 1;
        }
        if (enumerator is IDictionaryEnumerator entries)
        {
            LuaConverter.PushAny(lua, entries.Key);
            LuaConverter.PushAny(lua, entries.Value);
        }
        else
        {
            LuaJit.lua_pushnumber(lua.L, lua.GetKind(2) == LuaKind.Number ? LuaJit.lua_tonumber(lua.L, 2) + 1 : 0);
            LuaConverter.PushAny(lua, enumerator.Current);
        }
        return 2;
    }

    /// <summary>Lets scripts call delegates like functions.</summary>
    private static int Invoke(LuaState lua, int argumentCount)
    {
        var callback = lua.Objects.Get(1) as Delegate ?? throw new LuaArgumentException("this object can't be called");
        if (lua.Sandbox is not null && !lua.Types.Has(callback.GetType()))
        {
            throw new LuaArgumentException("this object can't be called");
        }
        return lua.Types.GetInvoker(callback.GetType()).Call(lua, argumentCount);
    }

    /// <summary>Finds a script by name and compiles it.</summary>
    private static int Load(LuaState lua, int argumentCount)
    {
        var path = LuaString.Read(lua, 1)!.Replace('.', '/');
        var text = lua.ScriptReader(path)
            ?? throw new LuaException($"cannot open {path}: No such file or directory{lua.MissingScriptDetails(path)}");
        lua.Load(text, path.EndsWith(".lua") ? path : path + ".lua");
        return 1;
    }

    private static int Log(LuaState lua, int argumentCount)
    {
        Debug.Log(LuaString.Read(lua, 1));
        return 0;
    }

    private static int ReportFinalizerError(LuaState lua, int argumentCount)
    {
        lua.Report(new LuaException(LuaString.Read(lua, 1) ?? "finalizer failed"));
        return 0;
    }
}
