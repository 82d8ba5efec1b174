using System.Globalization;
using Client.Modes;
using Client.Player;
using Client.Ui;

namespace Client.Bridge;

// The hub: the player's fighter, the training dummy ("AI player" or "target"), objects and cameras.
public static partial class LuaCodeBridgeExtras
{
    private const int MenuDepth = 19;

    public static void RemoveLoginSceneLocalPlayer() => SceneGameLogin.ins?.RemoveLocalPlayer();

    public static void RemoveLoginSceneAIPlayer() => SceneGameLogin.ins?.RemoveTargetAI();

    public static GameObject? GetAttackTargetHead() => SceneGameLogin.ins?.GetAttackTargetHead();

    /// <summary>A bit for each part of the dummy's body, from <see cref="PlayerRootScript.jointRenderers"/>.</summary>
    public static void GameLoginSetTargetPlayerJointRendererVisible(short visibleValue) =>
        SceneGameLogin.ins?.SetTargetPlayerJointRendererVisible(visibleValue);

    public static void GameLoginRemoveSpawnWeapons() => SceneGameLogin.ins?.RemoveSpawnWeapons();

    /// <summary>The values of the JSON object are the weapons that may appear, counted from 0. Its keys don't matter.</summary>
    public static void GameLoginSetSpawnWeapons(string? json)
    {
        if (json is not null && SceneGameLogin.ins is { } hub)
        {
            hub.SetSpawnWeapons([.. Json.Decode(json).GetHashtable().Values.Select(value => int.Parse(value, CultureInfo.InvariantCulture))]);
        }
    }

    /// <summary>Hides the operator's announcements until <see cref="GameLoginResumeNotify"/>.</summary>
    public static void GameLoginHideNotify() => UINotifyLogin.ins?.HideNotify();

    public static void GameLoginResumeNotify() => UINotifyLogin.ins?.ResumeNotify();

    /// <summary>Tells the hub whether the scripts have turned it into a training ground.</summary>
    public static void SetOnTrainStatus(bool status)
    {
        if (SceneGameLogin.ins is { } hub)
        {
            hub.isOnTrainScene = status;
        }
    }

    public static void SetActiveAllCameras(bool activeState) => SceneGameLogin.ins?.SetActiveAllCameras(activeState);

    /// <summary>A bit for each part of the body, from <see cref="PlayerRootScript.jointRenderers"/>. Returns false outside of the hub.</summary>
    public static bool SetPlayerJointRenderVisible(short visibleValue)
    {
        SceneGameLogin.ins?.SetCurrentPlayerJointRendererVisible(visibleValue);
        return SceneGameLogin.isInGameLogin;
    }

    /// <summary>Draws the town in front of the menus, with its light on, or behind them, with the fight controls visible.</summary>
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

    public static void SetMainCityCameraEulerAngleY(float angle) => SetCameraAngle(SceneGameLogin.ins?.MainCityCamera, angle);

    public static void SetShopCityCameraEulerAngleY(float angle) => SetCameraAngle(SceneGameLogin.ins?.ShopCityCamera, angle);

    public static void SetShopCityCameraLocalPosition(float x, float y, float z)
    {
        if (SceneGameLogin.ins?.ShopCityCamera is { } camera)
        {
            camera.transform.localPosition = new Vector3(x, y, z);
        }
    }

    /// <summary>Shows or hides the places (slots) for teammates in the shop.</summary>
    public static void SetShopCityTeamSoltVisible(bool val) => SceneGameLogin.ins?.TeamPalyerSolt.Alive()?.SetActive(val);

    /// <summary>The place for a figure in the menus; nil if there is none with that number.</summary>
    public static Transform? GetPlayerEffectRoot(int pos) =>
        SceneGameLogin.ins is { } hub && pos >= 0 && pos < hub.PosList.Length ? hub.PosList[pos] : null;

    public static void GameLoginSetSignPostVisible(bool isVisible) => HideChangeSceneObject.ins?.SetSignPostVisible(isVisible);

    /// <summary>Switches the portals out of the hub on or off. Returns false where there are none.</summary>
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
    public static void DownloadOfflineModeMap(string mapid) => SceneGameLogin.ins?.DownloadMapOffLine(mapid);

    private static void SetCameraAngle(Camera? camera, float angle)
    {
        if (camera is not null)
        {
            var angles = camera.transform.localEulerAngles;
            camera.transform.localEulerAngles = new Vector3(angles.x, angle, angles.z);
        }
    }
}
