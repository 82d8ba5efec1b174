using Client.Core;

namespace Client.Data;

/// <summary>Marks the scene that the game starts with.</summary>
public sealed class SceneFirstSceneIns : SceneSingleton<SceneFirstSceneIns>;

/// <summary>Marks the start screen's scene after a restart within the process, as for an update.</summary>
public sealed class SceneHotUpdateIns : SceneSingleton<SceneHotUpdateIns>;

/// <summary>Tells whether the player is still on the start screen or in the hub.</summary>
internal static class HomeScreens
{
    private const string HubScene = "GameLogin";

    public static bool IsInStartScene => SceneHotUpdateIns.ins != null || SceneFirstSceneIns.ins != null;

    public static bool IsInHub => SceneManager.activeScene.name == HubScene;
}
