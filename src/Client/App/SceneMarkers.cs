/*
 * Runs the set-up and clean-up of two scenes. The battle's component checks the gateway and,
 * unless DevConfig.MemoryOrCpuUseageTypeIsTie is true, preloads weapons in a coroutine. The hub's
 * component clears per-frame tasks as it awakes and empties an overfull object pool on start. Both
 * clear those tasks when destroyed.
 */
using System.Collections;
using Client.Core;
using Client.Data;
using Client.Net;

namespace Client.App;

/// <summary>In the scene of a battle.</summary>
[Spare]
public sealed class SceneGameLobbyIns : SceneSingleton<SceneGameLobbyIns>
{
    protected override void Start()
    {
        GatewayServer.ins?.CheckStatus();
        if (!DevConfig.MemoryOrCpuUseageTypeIsTie)
        {
            StartCoroutine(PreLoadWeapons());
        }
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        MainThread.ins?.ClearPerFrameTask();
    }

    private static IEnumerator PreLoadWeapons()
    {
        // Counts real time, so a paused or slowed game doesn't stretch the 0.3 seconds.
        yield return new WaitForSecondsRealtime(0.3f);
        // Looked up only after the wait; if either is null, nothing is preloaded.
        if (WeaponsLoader.ins is { } loader && ConfigLoader._ConfigGeneral is { } general)
        {
            yield return loader.PreLoad(general.PreloadingWeaponId);
        }
    }
}

/// <summary>In the home hub, where nothing of a battle may be left.</summary>
public sealed class SceneGameLoginIns : SceneSingleton<SceneGameLoginIns>
{
    private const int MostPooledObjects = 100;

    protected override void Awake()
    {
        base.Awake();
        MainThread.ins?.ClearPerFrameTask();
    }

    protected override void Start()
    {
        DevConfig.HasEverRunGame = true;
        GatewayServer.ins?.CheckStatus();
        var alive = Base.GameObjectPool.PrintStatus();
        if (alive > MostPooledObjects)
        {
            Debug.LogError("GameObjectPool memory leak detail see console! alive=" + alive);
            Base.GameObjectPool.DestroyAllCached();
        }
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        MainThread.ins?.ClearPerFrameTask();
    }
}
