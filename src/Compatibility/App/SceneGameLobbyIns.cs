using System.Collections;
using Client.Core;
using Client.Data;
using Client.Net;

namespace Client.App;

/// <summary>In the scene of a match: connects to the gateway if there is no connection, and loads weapons in advance.</summary>
public sealed class SceneGameLobbyIns : SceneSingleton<SceneGameLobbyIns>
{
    protected override void Start()
    {
        GatewayServer.ins?.CheckStatus();
        // Not on devices of the lowest class.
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
        yield return new WaitForSecondsRealtime(0.3f);
        if (WeaponsLoader.ins is { } loader && ConfigLoader._ConfigGeneral is { } general)
        {
            yield return loader.PreLoad(general.PreloadingWeaponId);
        }
    }
}
