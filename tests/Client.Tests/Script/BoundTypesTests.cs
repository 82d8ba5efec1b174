/*
 * Compares what scripts may use with what the binder offers, and then tries out some of the bound
 * members. One group of tests looks for gaps: names in BoundTypes.txt, types named in the Lua
 * files, and types that bound members exchange with scripts. The others run short Lua scripts that
 * set members, require modules, choose overloads, or write and read messages. Most of them create
 * a LuaState of their own over ScriptBinder.Types and dispose of it; only
 * ScriptsCanSetWritableMembers needs a living LuaMgr, because it reaches into `LuaMgr.ins`.
 */
using System.Reflection;
using System.Text.RegularExpressions;
using Client.Community;
using Client.Core;
using Client.Data;
using Client.Script;
using EngineApi.EventSystems;
using EngineApi.Lua;
using EngineApi.UI;

namespace Client.Tests.Script;

/// <summary>BoundTypes.txt names members of the game's types for scripts. No compiler notices when one of them is renamed.</summary>
public sealed class BoundTypesTests : GameTest
{
    [Fact]
    public void ListedMembersExist()
    {
        using var lua = new LuaState(ScriptBinder.Types);
        // `missing` walks the dotted path with rawget, so a type that isn't there gives nil
        // instead of an error, and the path itself is returned. Members are read in a pcall, and
        // only an error with the text 'Can not find ' counts. Any other error, such as that of a
        // getter that needs a running game, shows that the member exists.
        lua.Run("""
            function missing(path, names)
              local at = _G
              for part in path:gmatch('[^.]+') do
                at = rawget(at, part)
                if not at then return path .. ' ' end
              end
              local gone = ''
              for name in names:gmatch('%S+') do
                local found, trouble = pcall(function() return at[name] end)
                if not found and tostring(trouble):find('Can not find ', 1, true) then gone = gone .. path .. '.' .. name .. ' ' end
              end
              return gone
            end
            """, "test");
        using var missing = lua.GetFunction("missing")!;
        // A line break followed by two spaces continues an entry, so it is joined first. The test
        // for a colon has to precede `line[0]`, which would throw on an empty line.
        var lines = string.Concat(TypeAssemblies.ReadResources("BoundTypes.txt").Select(static list => list.Text)).Replace("\n  ", " ").Split('\n')
            .Where(static line => line.Contains(':') && line[0] != '#');
        // For a line like "A = B: x* y", the path is "A" and the names are "x" and "y"; the
        // asterisks are no part of the names.
        var gone = string.Concat(lines.Select(line => line.Split(':')).Select(parts => missing.Call<string>(parts[0].Split(" = ")[0], parts[1].Replace("*", ""))));
        Assert.True(gone.Length == 0, gone);
    }

    /// <summary>Types whose members the game's scripts or plug-ins can't access. They only pass on or print such objects, or never receive one.</summary>
    private static readonly Type[] s_opaqueTypes =
    [
        typeof(MethodInfo), typeof(System.Net.IPAddress), typeof(Coroutine), typeof(Tween),
        // Values that only the game's own code writes into messages.
        typeof(CustomMsgObject), typeof(NetPosition), typeof(NetForce), typeof(NetDirection), typeof(PlainText),
        // The engine uses them while it raises an event or draws, but passes none to plug-ins.
        typeof(BaseEventData), typeof(PointerEventData), typeof(AxisEventData), typeof(RaycastResult), typeof(VertexHelper),
    ];

    /// <summary>If a member is available to scripts, its types have to be, too; otherwise scripts would get empty objects.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void MemberTypesAreBoundToo(bool forPlugIns)
    {
        var types = forPlugIns ? LuaManager.Types : ScriptBinder.Types;
        var listed = types.TypesWithLuaTable.Distinct().ToList();
        // A type can show members of its own and those of its Extras type; OfType drops the null
        // if there is none. Grouping by the exchanged type reports each unusable type once, with
        // the first member that uses it.
        var unusable = from type in listed
                       where !type.IsEnum && !type.IsSubclassOf(typeof(Delegate))
                       from shown in new[] { type, types.Resolve(type).Extras }.OfType<Type>()
                       from member in shown.GetMembers(BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static)
                       from exchanged in GetExchangedTypes(types.Resolve(type), member)
                       from part in GetElementTypes(exchanged)
                       where !CanBeUsed(part)
                       group $"{type.Name}.{member.Name}" by part into places
                       select $"{places.Key} of {places.First()}";
        Assert.Equal("", string.Join("\n", unusable));

        // A type passes if the binder resolves it to something more specific than object, or if a
        // listed type derives from or implements it. It also passes if its converter isn't one of
        // the two generic object converters, as these are what a type without a conversion of its
        // own gets.
        bool CanBeUsed(Type type) =>
            type == typeof(void) || types.Resolve(type).Type != typeof(object) || listed.Exists(type.IsAssignableFrom) || s_opaqueTypes.Contains(type)
            || LuaConverter.Get(type).GetType() is not { IsGenericType: true } kind || !s_objectConverters.Contains(kind.GetGenericTypeDefinition());
    }

    /// <summary>
    /// These are open generic types, so CanBeUsed has to compare them with the generic definition
    /// of a converter's type, not with the type itself.
    /// </summary>
    private static readonly Type[] s_objectConverters = [typeof(ObjectConverter<>), typeof(StructConverter<>)];

    /// <summary>The types of the values that a member takes from scripts or returns to them.</summary>
    private static IEnumerable<Type> GetExchangedTypes(LuaType type, MemberInfo member)
    {
        // Static members are looked up first, then instance members. If neither is bound, `shown`
        // is null, no property pattern below matches it, and the member adds no types to the
        // check.
        var shown = type.Find(member.Name, true) ?? type.Find(member.Name, false);
        // A method counts only if one of the bound overloads calls exactly this one; a C# overload
        // that scripts can't reach may use any types.
        return (shown, member) switch
        {
            ({ Overloads: var overloads }, MethodInfo method) when overloads.Any(overload => overload.IsCallOf(method)) =>
                [method.ReturnType, .. method.GetParameters().Where(IsNeeded).Select(static parameter => parameter.ParameterType)],
            ({ Function: null }, PropertyInfo property) => [property.PropertyType],
            ({ Function: null }, FieldInfo field) => [field.FieldType],
            _ => [],
        };

        // Not all types of the base library have to be bound.
        static bool IsNeeded(ParameterInfo parameter) => parameter.IsOut || parameter.ParameterType.Assembly != typeof(object).Assembly;
    }

    /// <summary>
    /// Arrays and by-reference types are unwrapped until a plain type remains. Delegates are tested
    /// before generic types, so Action&lt;Text&gt; gives just Text, the type that a script's
    /// callback receives. Other generic types give themselves and their arguments:
    /// List&lt;int[]&gt; yields List&lt;int[]&gt; and int.
    /// </summary>
    private static IEnumerable<Type> GetElementTypes(Type type) =>
        type.HasElementType ? GetElementTypes(type.GetElementType()!)
        : type.IsSubclassOf(typeof(Delegate)) ? type.GetMethod("Invoke")!.GetParameters().Select(static parameter => parameter.ParameterType)
            .SelectMany(GetElementTypes)
        : type.IsGenericType ? type.GetGenericArguments().SelectMany(GetElementTypes).Prepend(type)
        : [type];

    /// <summary>Scripts that set one of these members get the same value back.</summary>
    [Theory]
    [InlineData("StaticData", "t1melee_kill_1 t1melee_continue_kill_3 t2v2_kill_1 t2v2_continue_kill_3 t2v2_continue_kill2more_3 t2v2_team_win t2v2_team_lost t2v2_team_friend_win", "true")]
    [InlineData("DevConfig", "_WillRebotClient WillRebotClient", "true")]
    [InlineData("DevConfig", "__version__ __VERSION__", "'9'")]
    [InlineData("DevConfig", "_server_Platform _ServerPlatform __download_sources _DownloadSources", "4")]
    [InlineData("LocalStorageCustom.New()", "RootName", "'Custom_x'")]
    [InlineData("LuaCodeBridge.CreateMsgLuaMsg()", "mType Type", "13")]
    [InlineData("LuaCodeBridge.CreateMsgLuaMsg()", "IsCustomCmd", "true")]
    [InlineData("LuaCodeBridge.CreateMsgLuaMsg()", "stream", "CS.MMStream.New()")]
    [InlineData("LuaMgr.ins", "_PANEL_LIST", "{}")]
    [InlineData("LuaMgr.ins", "_COMPONENT_LIST", "{}")]
    public void ScriptsCanSetWritableMembers(string place, string names, string value)
    {
        // The test uses LuaMgr.ins only after these frames, when the component has started and has
        // its Lua state.
        new GameObject("Program").AddComponent<LuaMgr>();
        Game.RunFrames(2);
        // The value is created once, before the loop, so for `{}` and the stream the comparison
        // asks for the very same object. The pcall swallows an error of the setter; the assert
        // after it then fails with the member's name.
        LuaMgr.ins!.luaState!.Run($$"""
            local place, value = CS.{{place}}, {{value}}
            for name in ('{{names}}'):gmatch '%S+' do
              pcall(function() place[name] = value end)
              assert(place[name] == value, name)
            end
            """);
        // These values are static and outlive the Lua state, so they are reset for the tests that
        // follow.
        DevConfig.WillRebotClient = false;
        (DevConfigExtras.__version__, DevConfigExtras._server_Platform, DevConfigExtras.__download_sources) = (null, 0, -1);
    }

    [Fact]
    public void TypesNamedInScriptsExist()
    {
        using var lua = new LuaState(ScriptBinder.Types);
        // For "CS.Utils.ServerTime" the group captures "Utils". Distinct keeps a type that many
        // scripts use from being looked up again and again.
        var named = Directory.EnumerateFiles(Path.Combine(ContentFiles.FindBasePath(), "lua"), "*.lua", SearchOption.AllDirectories)
            .SelectMany(static file => Regex.Matches(File.ReadAllText(file), @"\bCS\.(\w+)")).Select(static match => match.Groups[1].Value).Distinct();
        // rawget bypasses a metatable of CS, so an unknown name gives nil rather than an error.
        lua.Run("function is_there(name) return rawget(CS, name) ~= nil end", "test");
        using var isThere = lua.GetFunction("is_there")!;
        Assert.All(named, name => Assert.True(isThere.Call<bool>(name), name));
    }

    [Fact]
    public void ScriptsCanRequireEngineTypes()
    {
        using var lua = new LuaState(ScriptBinder.Types);
        // The modules have to be registered before the script runs. `require` must then return the
        // same table as the one in EngineApi, not a second one.
        ScriptBinder.AddRequiredModules(lua);
        lua.Run("""
            for name in ('MeshRenderer BoxCollider MeshCollider SphereCollider CapsuleCollider CharacterController Animation AnimationClip AnimationState BlendWeights RenderTexture Rigidbody'):gmatch '%S+' do
              assert(require('EngineApi.' .. name) == EngineApi[name], name)
            end
            """);
    }

    [Fact]
    public void ScriptsReadAndWriteBattleMessages()
    {
        using var lua = new LuaState(ScriptBinder.Types);
        // Each write returns the message, which allows the chain. The getters consume the message,
        // so `read` has to name them in the order of writing: Int, Vector3, String.
        lua.Run("""
            function write() return CS.LuaCodeBridge.CreateMsgLuaMsg():WriteInt32(7):Write(EngineApi.Vector3(1, 2, 3)):Write('end') end
            function read(message) return message.Int .. ' ' .. message.Vector3.z .. ' ' .. message.String end
            """, "test");
        using var write = lua.GetFunction("write")!;
        using var read = lua.GetFunction("read")!;
        // The bytes are copied into a new MsgStream, so that reading starts at the beginning, as
        // it does for a receiver.
        var sent = write.Call<MsgStream>()!.Bytes.ToArray();
        Assert.Equal("7 3 end", read.Call<string>(LuaArgument.Of(MsgStream.Create(sent, sent.Length))));
    }

    /// <summary>
    /// The values lie at the borders between types. 3000000000 doesn't fit into an int, whose
    /// maximum is 2147483647, and `2 ^ 53` is a whole number that Lua computes as floating point,
    /// yet Long is expected for both. 5.5 and -0.25 are exact as floats, while 1e300 is beyond a
    /// float's range and needs a Double. The text '123' must not turn into a number.
    /// </summary>
    [Theory]
    [InlineData("Int", "7", "-7", "2147483647")]
    [InlineData("Long", "3000000000", "-3000000000", "2 ^ 53")]
    [InlineData("Float", "5.5", "-0.25")]
    [InlineData("Double", "1e300")]
    [InlineData("String", "'123'")]
    [InlineData("Bool", "true")]
    public void ScriptValuesKeepTheirTypeInMessages(string kind, params string[] values)
    {
        using var lua = new LuaState(ScriptBinder.Types);
        lua.SetGlobal("receive", new Func<MsgStream, MsgStream>(static sent => MsgStream.Create(sent.Bytes.ToArray(), sent.Bytes.Length)));
        foreach (var value in values)
        {
            // The 'end' after the value shows that the getter consumed just the bytes that were
            // written; with a wrong width, this text would be read from the wrong place.
            lua.Run($"""
                local message = receive(CS.LuaCodeBridge.CreateMsgLuaMsg():Write({value}):Write('end'))
                assert(message.{kind} == {value} and message.String == 'end')
                """, value);
        }
    }

    [Fact]
    public void FractionSelectsFloatOverload()
    {
        using var lua = new LuaState(ScriptBinder.Types);
        // With the integer overload, 0.25 and 0.5 would lose their fractions and the result would
        // be below 0.25. The call with 3 and 4 checks the opposite case: integers exclude the
        // upper limit, so only 3 is possible.
        lua.Run("""
            local drawn = EngineApi.Random.Range(0.25, 0.5)
            assert(drawn >= 0.25 and drawn <= 0.5)
            assert(EngineApi.Random.Range(3, 4) == 3)
            """, "test");
    }
}
