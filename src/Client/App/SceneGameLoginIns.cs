/*
 * Clears the main thread's per-frame tasks when the hub's object awakes and again when it is
 * destroyed, and on start empties an object pool that holds too many idle objects.
 */
using Client.Core;
using Client.Data;
using Client.Net;

namespace Client.App;

/// <summary>Marks the hub, and removes what a match has left behind.</summary>
public sealed class SceneGameLoginIns : SceneSingleton<SceneGameLoginIns>
{
    /// <summary>
    /// The limit itself is still allowed: 100 idle objects stay for reuse, 101 empty the pool.
    /// </summary>
    private const int MaxPooledObjects = 100;

    protected override void Awake()
    {
        base.Awake();
        MainThread.ins?.ClearPerFrameTask();
    }

    protected override void Start()
    {
        DevConfig.HasEverRunGame = true;
        GatewayServer.ins?.CheckStatus();
        var idleCount = Base.GameObjectPool.PrintStatus();
        if (idleCount > MaxPooledObjects)
        {
            // "alive" are the idle objects.
            Debug.LogError("GameObjectPool memory leak detail see console! alive=" + idleCount);
            Base.GameObjectPool.DestroyAllCached();
        }
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        MainThread.ins?.ClearPerFrameTask();
    }
}
