using Client.Ui;

namespace Client.Community;

public enum PoolInflationType
{
    INCREMENT = 0,
    DOUBLE = 1,
}

/// <summary>Marks an object that belongs to a pool.</summary>
public sealed class PoolObject : ScriptBehaviour
{
    public string? poolName { get; set; }

    /// <summary>The object is in the pool, and not in use.</summary>
    public bool isPooled { get; set; }
}

/// <summary>Where the template of a pool is loaded from.</summary>
public sealed record ResObject(string mFilePath, AssetBundle assetBundle);

/// <summary>Pools of objects made from a plug-in's templates.</summary>
public sealed class ResourceManager : ScriptBehaviour
{
    private sealed class Pool(Object template, string name, int size, PoolInflationType growth)
    {
        private readonly Stack<PoolObject> _idle = [];
        private int _nextBatchSize = Math.Clamp(size, 1, 256);

        public PoolObject Take(Transform poolRoot)
        {
            while (true)
            {
                if (_idle.Count == 0)
                {
                    Grow(poolRoot);
                }
                if (_idle.Pop() is var taken && taken != null)
                {
                    taken.isPooled = false;
                    return taken;
                }
            }
        }

        public void Return(PoolObject instance, Transform poolRoot)
        {
            instance.isPooled = true;
            instance.gameObject.SetActive(false);
            instance.transform.SetParent(poolRoot, false);
            _idle.Push(instance);
        }

        private void Grow(Transform poolRoot)
        {
            for (var i = 0; i < _nextBatchSize; i++)
            {
                var instance = (GameObject)Instantiate(template, poolRoot);
                instance.name = template.name;
                var mark = instance.GetComponent<PoolObject>() ?? instance.AddComponent<PoolObject>();
                mark.poolName = name;
                Return(mark, poolRoot);
            }
            _nextBatchSize = growth == PoolInflationType.DOUBLE ? Math.Min(_nextBatchSize * 2, 256) : 1;
        }
    }

    private readonly Dictionary<string, ResObject> _assets = [];
    private readonly Dictionary<string, Pool> _pools = [];

    /// <summary>Sets where the template of this name is loaded from. Only the first call for a name counts.</summary>
    public void SetResPath(AssetBundle bundle, string path, string poolName)
    {
        if (!string.IsNullOrEmpty(poolName))
        {
            _assets.TryAdd(poolName, new ResObject(path, bundle));
        }
    }

    public Object? LoadAsset(string poolName) => _assets.TryGetValue(poolName, out var asset) ? asset.assetBundle.LoadAsset(asset.mFilePath) : null;

    public void InitPool(string poolName, int size, PoolInflationType growth)
    {
        if (!_pools.ContainsKey(poolName) && LoadAsset(poolName) is GameObject template)
        {
            _pools[poolName] = new Pool(template, poolName, size, growth);
        }
    }

    /// <param name="autoCreate">The size of the pool that is created if there is none yet; 0 creates none.</param>
    public GameObject? GetObjectFromPool(string poolName, bool autoActive, int autoCreate)
    {
        if (autoCreate > 0)
        {
            InitPool(poolName, autoCreate, PoolInflationType.INCREMENT);
        }
        if (!_pools.TryGetValue(poolName, out var pool))
        {
            return null;
        }
        var taken = pool.Take(transform).gameObject;
        taken.SetActive(autoActive);
        return taken;
    }

    public void ReturnObjectToPool(GameObject instance)
    {
        if (instance.GetComponent<PoolObject>() is { isPooled: false, poolName: { } name } mark && _pools.TryGetValue(name, out var pool))
        {
            pool.Return(mark, transform);
        }
    }

    public void ReturnTransformToPool(Transform instance) => ReturnObjectToPool(instance.gameObject);
}

/// <summary>Provides the cells of a looping list from a pool.</summary>
public sealed class LoopScrollPrefabSource : LoopScrollCells
{
    /// <summary>Out of sight.</summary>
    private static readonly Vector3 s_hiddenPosition = Vector3.one * 9999999;

    private ResourceManager? _manager;

    public string? prefabName { get; set; }

    public int poolSize { get; set; } = 8;

    /// <summary>The parent of the pool's objects.</summary>
    public GameObject? parent { get; set; }

    public ResourceManager resourceManager
    {
        get
        {
            if (_manager == null)
            {
                var holder = new GameObject(nameof(ResourceManager));
                holder.transform.SetParent((parent.Alive() ?? throw new InvalidOperationException("LoopScrollPrefabSource has no parent")).transform, false);
                holder.transform.localPosition = s_hiddenPosition;
                _manager = holder.AddComponent<ResourceManager>();
            }
            return _manager;
        }
    }

    public void SetResPath(AssetBundle bundle, string path, string poolName) => resourceManager.SetResPath(bundle, path, poolName);

    /// <summary>Null while no template is named, or the named one isn't available.</summary>
    public override GameObject? GetObject()
    {
        if (string.IsNullOrEmpty(prefabName))
        {
            return null;
        }
        // The template may have become available since the last call.
        resourceManager.InitPool(prefabName, poolSize, PoolInflationType.DOUBLE);
        return resourceManager.GetObjectFromPool(prefabName, true, 0);
    }

    public override void ReturnObject(Transform cell)
    {
        cell.gameObject.SendMessage("ScrollCellReturn", null, SendMessageOptions.DontRequireReceiver);
        resourceManager.ReturnTransformToPool(cell);
    }
}
