using Client.Core;
using Client.Ui;
using EngineApi.Lua;

namespace Client.Script;

/// <summary>
/// Everything of the host that the game's scripts see. Types of the game stand in BoundTypes.txt; those of the engine and the kinds of
/// callbacks here.
/// </summary>
public static class ScriptBinder
{
    private static readonly (string Module, string Names)[] s_engine =
    [
        ("EngineApi", """
            Object GameObject Component Behaviour ScriptBehaviour Transform RectTransform Application Physics Collider Collision ContactPoint RaycastHit
            ForceMode RigidbodyConstraints Time Texture Texture2D TextureWrapMode FilterMode Shader Renderer Material Camera CameraClearFlags
            AudioSource AudioClip AudioListener ParticleSystem AsyncOperation Coroutine Random Animator AnimatorController AnimationClip AnimationCurve
            Input KeyCode Touch TouchPhase Space Sprite SpriteRenderer TextAnchor TextMesh FontStyle Font Canvas CanvasGroup
            RenderMode Rect Bounds Ray Plane Preferences Screen QualitySettings SceneManager Scene LoadSceneMode LineRenderer TrailRenderer Light
            Vector2 Vector3 Vector4 Quaternion Color Color32 ColorUtility Mathf Matrix4x4 LayerMask Clipboard Debug LogType
            Tween TweenSequence TransformTweens Ease PrimitiveType SendMessageOptions
            MeshRenderer ShapeRenderer BoxCollider MeshCollider SphereCollider CapsuleCollider RenderTexture Rigidbody
            """),
        ("EngineApi.UI", """
            Text Button Image RawImage ScrollRect Scrollbar Slider Toggle ToggleGroup InputField Dropdown GridLayoutGroup HorizontalLayoutGroup
            VerticalLayoutGroup HorizontalOrVerticalLayoutGroup LayoutGroup LayoutElement LayoutRebuilder ContentSizeFitter Shadow Outline Graphic
            MaskableGraphic Selectable BaseMeshEffect Mask RectMask ColorBlock Navigation SpriteState
            """),
        ("EngineApi.EventSystems", "PointerEventData BaseEventData AxisEventData EventTrigger EventTriggerType EventSystem UIBehaviour RaycastResult MoveDirection"),
        ("EngineApi.Events", "EngineEventBase EngineEvent EngineEvent`1"),
    ];

    /// <summary>Types that <c>require "EngineApi.Name"</c> gives.</summary>
    private static readonly string[] s_required =
        ["MeshRenderer", "BoxCollider", "MeshCollider", "SphereCollider", "CapsuleCollider", "AnimationClip", "RenderTexture", "Rigidbody"];

    private static LuaTypes? s_types;

    /// <summary>The list, made once for the life of the process.</summary>
    public static LuaTypes Types => s_types ??= Bind();

    /// <summary>What a new state needs besides the types.</summary>
    public static void AddRequired(LuaState lua)
    {
        using var loaded = lua.GetTable("package.loaded")!;
        foreach (var name in s_required)
        {
            using var type = lua.GetTable("EngineApi." + name);
            loaded.Set("EngineApi." + name, type);
        }
    }

    private static LuaTypes Bind()
    {
        var types = new LuaTypes(LuaDialect.Game);
        var engine = typeof(Object).Assembly.GetExportedTypes().ToLookup(static type => type.FullName);
        foreach (var (module, names) in s_engine)
        {
            foreach (var type in names.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries).SelectMany(name => engine[$"{module}.{name}"]))
            {
                Add(types, type, $"{module}.{type.Name.Split('`')[0]}", null);
            }
        }
        AddCallbacks(types);
        types.Add<DateTime>("System.DateTime");
        types.Add<System.Diagnostics.Stopwatch>("System.Stopwatch", "ElapsedMilliseconds Start Stop Reset Restart IsRunning");
        types.Add(typeof(Array), "System.Array", "Length GetValue SetValue");
        types.Add(typeof(List<>), "System.List", "Count Add AddRange Insert Remove RemoveAt Clear Contains IndexOf Reverse Sort ToArray getItem setItem");
        types.Add(typeof(Dictionary<,>), "System.Dictionary", "Count Add Remove Clear ContainsKey getItem setItem Keys Values");
        using var rows = new StreamReader(typeof(ScriptBinder).Assembly.GetManifestResourceStream("BoundTypes.txt")!);
        foreach (var (name, members) in BoundTypes.Read(rows.ReadToEnd()))
        {
            if (BoundTypes.Find(name) is { } type)
            {
                Add(types, type, name, members);
            }
        }
        return types;
    }

    /// <summary>With the enumerations and callback kinds that are declared inside.</summary>
    private static void Add(LuaTypes types, Type type, string name, string? members)
    {
        types.Add(type, name, members);
        foreach (var nested in type.GetNestedTypes().Where(static nested => nested.IsEnum || nested.IsSubclassOf(typeof(Delegate))))
        {
            types.Add(nested, $"{name}.{nested.Name}");
        }
    }

    /// <summary><c>VoidFuncVoid(f)</c> makes a callback of that kind from a script's function; passing the function itself does too.</summary>
    private static void AddCallbacks(LuaTypes types) => types
        .Add<VoidFuncVoid>()
        .Add<BoolFuncVoid>()
        .Add<VoidFuncString>()
        .Add<VoidFuncObject>()
        .Add<EventTriggerListener.UIDelegate>("EventTriggerListener.UIDelegate")
        .Add<EventTriggerListener.UIDelegateEx>("EventTriggerListener.UIDelegateEx")
        .Add<LongPressEvent.UIDelegate>("LongPressEvent.UIDelegate")
        .Add<VoidFunc2<string, int>>("VoidFunc2_string_int")
        .Add<VoidFuncN<bool, string>>("VoidFuncN_bool_string")
        .Add<VoidFuncN<int, string>>("VoidFuncN_int_string")
        .Add<VoidFuncN<string, string, int, bool>>("VoidFuncN_string_string_int_bool");
}
