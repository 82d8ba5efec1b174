using System.Globalization;
using Client.Modes;
using Client.Player;
using Client.Ui;

namespace Client.Bridge;

// The home hub: who and what is in it, and how it is looked at.
public sealed partial class LuaCodeBridge
{
    private const int InFrontOfMenus = 19;

    [Spare] public static void RemoveLoginSceneLocalPlayer() => SceneGameLogin.ins?.RemoveLocalPlayer();

    [Spare] public static void RemoveLoginSceneAIPlayer() => SceneGameLogin.ins?.RemoveTargetAI();

    [Spare] public static GameObject? GetAttackTargetHead() => SceneGameLogin.ins?.GetAttackTargetHead();

    /// <summary>A bit for each joint.</summary>
    [Spare]
    public static void GameLoginSetTargetPlayerJointRendererVisible(short visibleValue) =>
        SceneGameLogin.ins?.SetTargetPlayerJointRendererVisible(visibleValue);

    [Spare] public static void GameLoginRemoveSpawnWeapons() => SceneGameLogin.ins?.RemoveSpawnWeapons();

    /// <summary>The values of the text are the weapons that may appear, counted from 0.</summary>
    [Spare]
    public static void GameLoginSetSpawnWeapons(string? json)
    {
        if (json is not null && SceneGameLogin.ins is { } hub)
        {
            hub.SetSpawnWeapons([.. Json.Decode(json).GetHashtable().Values.Select(value => int.Parse(value, CultureInfo.InvariantCulture))]);
        }
    }

    /// <summary>Takes the operator's news off the screen, until they are shown again.</summary>
    [Spare] public static void GameLoginHideNotify() => UINotifyLogin.ins?.HideNotify();

    [Spare] public static void GameLoginResumeNotify() => UINotifyLogin.ins?.ResumeNotify();

    [Spare]
    public static void SetOnTrainStatus(bool status)
    {
        if (SceneGameLogin.ins is { } hub)
        {
            hub.isOnTrainScene = status;
        }
    }

    [Spare] public static void SetActiveAllCameras(bool activeState) => SceneGameLogin.ins?.SetActiveAllCameras(activeState);

    /// <summary>A bit for each joint; false outside of the hub.</summary>
    [Spare]
    public static bool SetPlayerJointRenderVisible(short visibleValue)
    {
        SceneGameLogin.ins?.SetCurrentPlayerJointRendererVisible(visibleValue);
        return SceneGameLogin.isInGameLogin;
    }

    /// <summary>Draws the town in front of other cameras or behind them. Only in front its light is on, only behind the controls of the fight are.</summary>
    [Spare]
    public static void SetMainCityCameraDepth(int depth)
    {
        if (SceneGameLogin.ins is not { MainCityCamera: { } camera } hub)
        {
            return;
        }
        camera.depth = depth;
        hub.LoginLight.Alive()?.gameObject.SetActive(depth > InFrontOfMenus);
        UIMovementUI.TrySetActive(depth < InFrontOfMenus);
    }

    [Spare] public static void SetMainCityCameraEulerAngleY(float angle) => TurnTo(SceneGameLogin.ins?.MainCityCamera, angle);

    [Spare] public static void SetShopCityCameraEulerAngleY(float angle) => TurnTo(SceneGameLogin.ins?.ShopCityCamera, angle);

    [Spare]
    public static void SetShopCityCameraLocalPosition(float x, float y, float z)
    {
        if (SceneGameLogin.ins?.ShopCityCamera is { } camera)
        {
            camera.transform.localPosition = new Vector3(x, y, z);
        }
    }

    [Spare] public static void SetShopCityTeamSoltVisible(bool val) => SceneGameLogin.ins?.TeamPalyerSolt.Alive()?.SetActive(val);

    /// <summary>The place for a figure of the menus; nil when there is none with that number.</summary>
    [Spare]
    public static Transform? GetPlayerEffectRoot(int pos) =>
        SceneGameLogin.ins is { } hub && pos >= 0 && pos < hub.PosList.Length ? hub.PosList[pos] : null;

    [Spare] public static void GameLoginSetSignPostVisible(bool isVisible) => HideChangeSceneObject.ins?.SetSignPostVisible(isVisible);

    /// <summary>Opens or closes the ways out of the hub; false where there are none.</summary>
    [Spare]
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

    /// <summary>The answer comes as the event ("offlinemode", "downmap").</summary>
    [Spare] public static void DownloadOfflineModeMap(string mapid) => SceneGameLogin.ins?.DownloadMapOffLine(mapid);

    private static void TurnTo(Camera? camera, float angle)
    {
        if (camera is not null)
        {
            var angles = camera.transform.localEulerAngles;
            camera.transform.localEulerAngles = new Vector3(angles.x, angle, angles.z);
        }
    }
}
