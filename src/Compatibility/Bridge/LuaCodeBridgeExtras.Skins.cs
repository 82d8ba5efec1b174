using Client.Data;
using Client.Modes;
using Client.Player;
using EngineApi.Lua;

namespace Client.Bridge;

// What fighters wear in the hub, and the hall of statues.
public static partial class LuaCodeBridgeExtras
{
    private const int FirstShopPlace = 2;

    /// <summary>Removes the component that dresses the training dummy.</summary>
    public static void GameLoginRemoveTargetSkinComponent() => Object.Destroy(SceneGameLogin.ins?.FindTargetPlayer()?.Skin);

    /// <summary>Hides the limbs that the training dummy's skin covers.</summary>
    public static void GameLoginTrySetTargetPlayerJointRendererVisible()
    {
        var dummy = SceneGameLogin.ins?.FindTargetPlayer("TrySetTargetPlayerJointRendererVisible can not find target player");
        if (dummy is { Skin: { } skin } && skin != null)
        {
            dummy.SetJointRendererVisible(skin.GetJointVisibleValue());
        }
    }

    [LuaHide]
    public static void GameLoginSetTargetPlayerLineRendererVisible(bool isVisible) =>
        SetLimbsVisible(SceneGameLogin.ins?.FindTargetPlayer(), isVisible);

    /// <summary>Shows or hides the limbs of the player's fighter; false outside of the hub.</summary>
    [LuaHide]
    public static bool SetPlayerLineVisible(bool visible)
    {
        if (!SceneGameLogin.isInGameLogin)
        {
            return false;
        }
        SetLimbsVisible(PlayerRootScript.self, visible);
        return true;
    }

    /// <summary>Dresses the player's fighter in the chosen skins, or undresses it where the room determines the outfit.</summary>
    public static bool ReadSkinFromStaticData()
    {
        if (StaticDataExtras.CanLoadSkin())
        {
            Wardrobe.DressSelf();
        }
        else
        {
            PlayerRootScript.self?.Skin.Alive()?.UnLoadAllSkinPart();
        }
        return true;
    }

    /// <summary>Puts a menu figure at one of the hub's numbered places, and shows the view with that place: the town or the shop.</summary>
    public static void SetPlayerPos(int pos, long figureId)
    {
        if (SceneGameLogin.ins is not { } hub)
        {
            return;
        }
        if (pos < FirstShopPlace)
        {
            hub.LoadGameLoginSceneObject();
        }
        else
        {
            hub.LoadShoppedBagSceneObject();
        }
        WPlayerMgrExtras.SetPlayerParent(figureId, GetPlayerEffectRoot(pos)?.gameObject);
    }

    public static void SkinGalleryAddSpriteEffect(int skinId, int index, string path, string name, float x, float y, float z) =>
        SkinGallerySpriteMgr.ins?.ForEach(skinId, statue => statue.AddSpriteEffect(index, path, name, x, y, z));

    public static void SkinGalleryDeleteSpriteAllEffect(int skinId, int index) =>
        SkinGallerySpriteMgr.ins?.ForEach(skinId, statue => statue.DeleteSpriteAllEffect(index));

    private static void SetLimbsVisible(PlayerRootScript? fighter, bool visible) =>
        fighter?.GetComponentInChildren<TagPlayerRenderers>(true)?.gameObject.SetActive(visible);
}
