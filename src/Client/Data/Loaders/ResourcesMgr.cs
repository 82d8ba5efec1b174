using System.Collections;
using Client.Core;

namespace Client.Data;

/// <summary>Owns the asset loaders, determines the device's performance class, and frees memory.</summary>
public sealed class ResourcesMgr : ScriptBehaviour
{
    private readonly List<int> _clearRequestAges = [];
    private List<ResourceLoaderBase>? _loaders;
    private bool _hasPreloaded;

    /// <summary>The types of the loaders, in the order in which they are made.</summary>
    public static IReadOnlyList<Type> LoaderTypes { get; set; } = [];

    /// <summary>The types of the loaders whose assets <see cref="OnUnloadScene"/> unloads. The game itself doesn't call it.</summary>
    public static IReadOnlyList<Type> SceneLoaderTypes { get; set; } = [];

    public static ResourcesMgr? ins { get => field.Alive(); set; }

    /// <summary>Requests one pass of <see cref="UnloadUnusedAssets"/> in the next frame.</summary>
    public bool HasAsyncClearTask { get; set; }

    /// <summary>Creates the loaders if they don't exist yet, for scenes that run without the program's own start-up.</summary>
    public static void EnsureLoaders()
    {
        if (ins == null)
        {
            DontDestroyOnLoad(new GameObject("Managers").AddComponent<ResourcesMgr>());
        }
    }

    /// <summary>Frees unused memory. It takes a moment.</summary>
    public void UnloadUnusedAssets()
    {
        foreach (var loader in _loaders ?? [])
        {
            loader.UnloadUnusedAssets();
        }
        Assets.UnloadUnused();
    }

    /// <summary>Lets the loaders load assets ahead of use. None does so at present.</summary>
    public void LazyInit()
    {
        if (!_hasPreloaded && _loaders is { Count: > 0 })
        {
            _hasPreloaded = true;
            _loaders.ForEach(loader => loader.LazyInit());
        }
    }

    public void OnLowMemeory()
    {
        IScriptHost.Live?.CollectGarbage();
        IScriptHost.Live?.CallGlobalFunction("ON_LOW_MEMEORY");
        UnloadUnusedAssets();
    }

    /// <summary>A coroutine that unloads what belonged to a scene.</summary>
    public IEnumerator OnUnloadScene()
    {
        foreach (var loader in _loaders?.Where(static loader => SceneLoaderTypes.Contains(loader.GetType())) ?? [])
        {
            yield return loader.UnloadScene();
        }
        Assets.UnloadUnused();
    }

    /// <summary>Forgets the loaders. The object itself stays.</summary>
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
        _loaders = [.. LoaderTypes.Select(type => (ResourceLoaderBase)(GetComponent(type) ?? gameObject.AddComponent(type)))];
        ins = this;
        var tier = GetMemoryTier(SystemInfo.systemMemorySize);
        DevConfig.MemoryUseageType = (MemoryUseageType)tier;
        DevConfig.CpuUseageType = (CpuUseageType)tier;
        Debug.Log($"Client Performance level= {DevConfig.MemoryUseageType} {tier}");
    }

    protected override void Start() => Application.lowMemory += OnLowMemeory;

    protected override void LateUpdate()
    {
        if (HasAsyncClearTask)
        {
            HasAsyncClearTask = false;
            _clearRequestAges.Add(0);
        }
        for (var i = 0; i < _clearRequestAges.Count; i++)
        {
            _clearRequestAges[i]++;
        }
        if (_clearRequestAges.RemoveAll(age => age > 1) > 0)
        {
            UnloadUnusedAssets();
        }
    }

    protected override void OnDestroy()
    {
        Destroy();
        Application.lowMemory -= OnLowMemeory;
    }

    /// <summary>0 for devices with the least memory, 2 for those with enough for everything, 1 for others and if the size is unknown.</summary>
    internal static int GetMemoryTier(long megabytes) => megabytes switch
    {
        >= 1 and <= 2049 => 0,
        < 3000 => 1,
        _ => 2,
    };
}
