using Client.Data;
using Client.Modes;
using Client.Player;
using EngineApi.Lua;

namespace Client.Bridge;

// What fighters wear in the hub, and the hall of statues.
public sealed partial class LuaCodeBridge
{
    private const int FirstShopPlace = 2;

    /// <summary>From then on the dummy wears nothing any more.</summary>
    [Spare] public static void GameLoginRemoveTargetSkinComponent() => Object.Destroy(SceneGameLogin.ins?.FindTargetPlayer()?.Skin);

    /// <summary>Hides the limbs that the dummy's skin covers.</summary>
    [Spare]
    public static void GameLoginTrySetTargetPlayerJointRendererVisible()
    {
        var dummy = SceneGameLogin.ins?.FindTargetPlayer("TrySetTargetPlayerJointRendererVisible can not find target player");
        if (dummy is { Skin: { } skin } && skin != null)
        {
            dummy.SetJointRendererVisible(skin.GetJointVisibleValue());
        }
    }

    [LuaHide]
    [Spare]
    public static void GameLoginSetTargetPlayerLineRendererVisible(bool isVisible) =>
        ShowLimbs(SceneGameLogin.ins?.FindTargetPlayer(), isVisible);

    /// <summary>False outside of the hub.</summary>
    [LuaHide]
    [Spare]
    public static bool SetPlayerLineVisible(bool visible)
    {
        if (!SceneGameLogin.isInGameLogin)
        {
            return false;
        }
        ShowLimbs(PlayerRootScript.self, visible);
        return true;
    }

    /// <summary>Dresses the player's fighter again from the account's lists. In a battle the room tells what the fighter wears.</summary>
    [Spare]
    public static bool ReadSkinFromStaticData()
    {
        if (StaticData.CanLoadSkin())
        {
            Wardrobe.DressSelf();
        }
        else
        {
            PlayerRootScript.self?.Skin.Alive()?.UnLoadAllSkinPart();
        }
        return true;
    }

    /// <summary>Puts a figure of the menus on one of the hub's places, and shows the view with that place.</summary>
    [Spare]
    public static void SetPlayerPos(int pos, long playerId)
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
        WPlayerMgr.SetPlayerParent(playerId, GetPlayerEffectRoot(pos)?.gameObject);
    }

    [Spare]
    public static void SkinGalleryAddSpriteEffect(int statueid, int index, string path, string name, float x, float y, float z) =>
        SkinGallerySpriteMgr.ins?.ForEach(statueid, statue => statue.AddSpriteEffect(index, path, name, x, y, z));

    [Spare]
    public static void SkinGalleryDeleteSpriteAllEffect(int statueid, int index) =>
        SkinGallerySpriteMgr.ins?.ForEach(statueid, statue => statue.DeleteSpriteAllEffect(index));

    private static void ShowLimbs(PlayerRootScript? fighter, bool visible) =>
        fighter?.GetComponentInChildren<TagPlayerRenderers>(true)?.gameObject.SetActive(visible);
}
