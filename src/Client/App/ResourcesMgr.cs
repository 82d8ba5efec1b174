using System.Collections;
using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Presentation;
using Client.Script;
using Client.Ui;
using Client.Weapons;

namespace Client.App;

/// <summary>Owns the asset loaders, tells how much the machine can do, and gives memory back.</summary>
public sealed class ResourcesMgr : ScriptBehaviour
{
    /// <summary>In the order in which they are made. A feature with a loader of its own adds it here.</summary>
    private static readonly Type[] s_kinds =
    [
        typeof(MiscLoader), typeof(OldResLoader), typeof(ShadersLoader), typeof(WeaponsLoader), typeof(LuaScriptLoader),
        typeof(UIResourcesLoader), typeof(ConfigLoader), typeof(EffectsLoader), typeof(MapLoader), typeof(AudioLoader),
        typeof(SceneLoader), typeof(AppSettingLoader), typeof(SkinLoader), typeof(Skin3dLoader),
    ];

    private readonly List<int> _asyncDelayCleanTask = [];
    private List<ResourceLoaderBase>? _loaders;
    private bool _hasLazyInit;

    public static ResourcesMgr? ins { get; set; }

    /// <summary>Asks for one pass of <see cref="UnloadUnusedAssets"/> in the next frame.</summary>
    public bool HasAsyncClearTask { get; set; }

    /// <summary>For scenes that start without the program's own start-up: makes the loaders when they aren't there yet.</summary>
    public static void Ensure()
    {
        if (ins == null)
        {
            DontDestroyOnLoad(new GameObject("Managers").AddComponent<ResourcesMgr>());
        }
    }

    /// <summary>Gives memory back. It takes a moment.</summary>
    public void UnloadUnusedAssets()
    {
        foreach (var loader in _loaders ?? [])
        {
            loader.UnloadUnusedAssets();
        }
        Assets.UnloadUnused();
    }

    public void LazyInit()
    {
        if (!_hasLazyInit && _loaders is { Count: > 0 })
        {
            _hasLazyInit = true;
            _loaders.ForEach(loader => loader.LazyInit());
        }
    }

    public void OnLowMemeory()
    {
        IScriptHost.Live?.CallGlobalFunction("ON_LOW_MEMEORY");
        UnloadUnusedAssets();
    }

    /// <summary>A task that forgets what belonged to a scene.</summary>
    public IEnumerator OnUnloadScene()
    {
        foreach (var loader in new ResourceLoaderBase?[] { MapLoader.ins, EffectsLoader.ins, SceneLoader.ins, WeaponsLoader.ins, SkinLoader.ins, Skin3dLoader.ins })
        {
            if (loader != null)
            {
                yield return loader.UnloadScene();
            }
        }
        Assets.UnloadUnused();
    }

    public void Destroy()
    {
        _loaders = null;
        if (ReferenceEquals(ins, this))
        {
            ins = null;
        }
    }

    protected override void Awake()
    {
        _loaders = [.. s_kinds.Select(kind => (ResourceLoaderBase)(GetComponent(kind) ?? gameObject.AddComponent(kind)))];
        ins = this;
        var tier = TierOf(SystemInfo.systemMemorySize);
        DevConfig.MemoryUseageType = (MemoryUseageType)tier;
        DevConfig.CpuUseageType = (CpuUseageType)tier;
        Debug.Log($"Client Performance level= {DevConfig.MemoryUseageType} {tier}");
    }

    protected override void LateUpdate()
    {
        if (HasAsyncClearTask)
        {
            HasAsyncClearTask = false;
            _asyncDelayCleanTask.Add(0);
        }
        for (var i = 0; i < _asyncDelayCleanTask.Count; i++)
        {
            _asyncDelayCleanTask[i]++;
        }
        if (_asyncDelayCleanTask.RemoveAll(age => age > 1) > 0)
        {
            UnloadUnusedAssets();
        }
    }

    protected override void OnDestroy() => Destroy();

    /// <summary>0 for the smallest machines, 2 for those with memory enough for everything.</summary>
    internal static int TierOf(long megabytes) => megabytes switch
    {
        >= 1 and <= 2049 => 0,
        < 3000 => 1,
        _ => 2,
    };
}
