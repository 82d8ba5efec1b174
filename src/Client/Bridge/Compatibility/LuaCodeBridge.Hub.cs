using System.Globalization;
using Client.Modes;
using Client.Player;
using Client.Ui;

namespace Client.Bridge;

// The hub: the player's fighter, the training dummy ("AI player" or "target"), objects and cameras.
public sealed partial class LuaCodeBridge
{
    private const int MenuDepth = 19;

    [CompatibilityOnly] public static void RemoveLoginSceneLocalPlayer() => SceneGameLogin.ins?.RemoveLocalPlayer();

    [CompatibilityOnly] public static void RemoveLoginSceneAIPlayer() => SceneGameLogin.ins?.RemoveTargetAI();

    [CompatibilityOnly] public static GameObject? GetAttackTargetHead() => SceneGameLogin.ins?.GetAttackTargetHead();

    /// <summary>A bit for each part of the dummy's body, from <see cref="PlayerRootScript.jointRenderers"/>.</summary>
    [CompatibilityOnly]
    public static void GameLoginSetTargetPlayerJointRendererVisible(short visibleValue) =>
        SceneGameLogin.ins?.SetTargetPlayerJointRendererVisible(visibleValue);

    [CompatibilityOnly] public static void GameLoginRemoveSpawnWeapons() => SceneGameLogin.ins?.RemoveSpawnWeapons();

    /// <summary>The values of the JSON object are the weapons that may appear, counted from 0. Its keys don't matter.</summary>
    [CompatibilityOnly]
    public static void GameLoginSetSpawnWeapons(string? json)
    {
        if (json is not null && SceneGameLogin.ins is { } hub)
        {
            hub.SetSpawnWeapons([.. Json.Decode(json).GetHashtable().Values.Select(value => int.Parse(value, CultureInfo.InvariantCulture))]);
        }
    }

    /// <summary>Hides the operator's announcements until <see cref="GameLoginResumeNotify"/>.</summary>
    [CompatibilityOnly] public static void GameLoginHideNotify() => UINotifyLogin.ins?.HideNotify();

    [CompatibilityOnly] public static void GameLoginResumeNotify() => UINotifyLogin.ins?.ResumeNotify();

    /// <summary>Tells the hub whether the scripts have turned it into a training ground.</summary>
    [CompatibilityOnly]
    public static void SetOnTrainStatus(bool status)
    {
        if (SceneGameLogin.ins is { } hub)
        {
            hub.isOnTrainScene = status;
        }
    }

    [CompatibilityOnly] public static void SetActiveAllCameras(bool activeState) => SceneGameLogin.ins?.SetActiveAllCameras(activeState);

    /// <summary>A bit for each part of the body, from <see cref="PlayerRootScript.jointRenderers"/>. Returns false outside of the hub.</summary>
    [CompatibilityOnly]
    public static bool SetPlayerJointRenderVisible(short visibleValue)
    {
        SceneGameLogin.ins?.SetCurrentPlayerJointRendererVisible(visibleValue);
        return SceneGameLogin.isInGameLogin;
    }

    /// <summary>Draws the town in front of the menus, with its light on, or behind them, with the fight controls visible.</summary>
    [CompatibilityOnly]
    public static void SetMainCityCameraDepth(int depth)
    {
        if (SceneGameLogin.ins is not { MainCityCamera: { } camera } hub)
        {
            return;
        }
        camera.depth = depth;
        hub.LoginLight.Alive()?.gameObject.SetActive(depth > MenuDepth);
        UIMovementUI.TrySetActive(depth < MenuDepth);
    }

    [CompatibilityOnly] public static void SetMainCityCameraEulerAngleY(float angle) => SetCameraAngle(SceneGameLogin.ins?.MainCityCamera, angle);

    [CompatibilityOnly] public static void SetShopCityCameraEulerAngleY(float angle) => SetCameraAngle(SceneGameLogin.ins?.ShopCityCamera, angle);

    [CompatibilityOnly]
    public static void SetShopCityCameraLocalPosition(float x, float y, float z)
    {
        if (SceneGameLogin.ins?.ShopCityCamera is { } camera)
        {
            camera.transform.localPosition = new Vector3(x, y, z);
        }
    }

    /// <summary>Shows or hides the places (slots) for teammates in the shop.</summary>
    [CompatibilityOnly] public static void SetShopCityTeamSoltVisible(bool val) => SceneGameLogin.ins?.TeamPalyerSolt.Alive()?.SetActive(val);

    /// <summary>The place for a figure in the menus; nil if there is none with that number.</summary>
    [CompatibilityOnly]
    public static Transform? GetPlayerEffectRoot(int pos) =>
        SceneGameLogin.ins is { } hub && pos >= 0 && pos < hub.PosList.Length ? hub.PosList[pos] : null;

    [CompatibilityOnly] public static void GameLoginSetSignPostVisible(bool isVisible) => HideChangeSceneObject.ins?.SetSignPostVisible(isVisible);

    /// <summary>Switches the portals out of the hub on or off. Returns false where there are none.</summary>
    [CompatibilityOnly]
    public static bool SetCanGoNextScene(bool visible)
    {
        if (HideChangeSceneObject.ins is not { } portals)
        {
            return false;
        }
        if (visible)
        {
            portals.ShowAllThing();
        }
        else
        {
            portals.HideAllThing();
        }
        return true;
    }

    /// <summary>Downloads a map, then fires the event ("offlinemode", "downmap") with the id as passed, or 0 if the download has failed.</summary>
    [CompatibilityOnly] public static void DownloadOfflineModeMap(string mapid) => SceneGameLogin.ins?.DownloadMapOffLine(mapid);

    private static void SetCameraAngle(Camera? camera, float angle)
    {
        if (camera is not null)
        {
            var angles = camera.transform.localEulerAngles;
            camera.transform.localEulerAngles = new Vector3(angles.x, angle, angles.z);
        }
    }
}
