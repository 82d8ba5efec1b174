using Client.Core;
using EngineApi.Lua;

namespace Client.Script;

/// <summary>
/// Lists all C# types that the game's scripts can use: those of the engine, those of the game (BoundTypes.txt), and the types of
/// callbacks.
/// </summary>
public static class ScriptBinder
{
    /// <summary>Types that <c>require "EngineApi.Name"</c> returns.</summary>
    private static readonly string[] s_requiredModules =
    [
        "MeshRenderer", "BoxCollider", "MeshCollider", "SphereCollider", "CapsuleCollider", "CharacterController", "Animation", "AnimationClip",
        "AnimationState", "BlendWeights", "RenderTexture", "Rigidbody",
    ];

    private static LuaTypes? s_types;

    /// <summary>Created once per process.</summary>
    public static LuaTypes Types => s_types ??= Bind();

    /// <summary>Registers the types that scripts load by <c>require</c>.</summary>
    public static void AddRequiredModules(LuaState lua)
    {
        using var loaded = lua.GetTable("package.loaded")!;
        foreach (var name in s_requiredModules)
        {
            using var type = lua.GetTable("EngineApi." + name);
            loaded.Set("EngineApi." + name, type);
        }
    }

    /// <summary>Adds the types that the game's assemblies list in resources of this name.</summary>
    public static LuaTypes AddListedTypes(LuaTypes types, string name)
    {
        foreach (var (list, assembly) in TypeAssemblies.ReadResources(name))
        {
            types.AddList(list, assembly);
        }
        return types;
    }

    private static LuaTypes Bind()
    {
        var types = AddListedTypes(new LuaTypes(LuaDialect.Game).AddEngine(), "BoundTypes.txt");
        AddCallbacks(types);
        ClassFactory.AddAll(types.TypesWithLuaTable.Where(static type => TypeAssemblies.All.Contains(type.Assembly)));
        return types;
    }

    /// <summary><c>VoidFuncVoid(f)</c> makes a callback of that kind from a script's function. Scripts can also pass the function itself.</summary>
    private static void AddCallbacks(LuaTypes types) => types
        .Add<VoidFuncVoid>()
        .Add<BoolFuncVoid>()
        .Add<VoidFuncString>()
        .Add<VoidFuncObject>()
        .Add<VoidFunc2<string, int>>("VoidFunc2_string_int")
        .Add<VoidFuncN<bool, string>>("VoidFuncN_bool_string")
        .Add<VoidFuncN<int, string>>("VoidFuncN_int_string")
        .Add<VoidFuncN<string, string, int, bool>>("VoidFuncN_string_string_int_bool");
}
