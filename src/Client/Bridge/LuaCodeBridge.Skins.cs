using Client.Modes;
using Client.Player;

namespace Client.Bridge;

// The outfit of the hub's training dummy, and the hall of statues.
public sealed partial class LuaCodeBridge
{
    private static PlayerRootScript? Dummy => SceneGameLogin.ins?.TargetPlayer;

    public static void GameLoginLoadTargetPlayerSkinPart(int partId, string skinId)
    {
        if (partId > 0 && !string.IsNullOrEmpty(skinId))
        {
            Dummy?.Skin.Alive()?.LoadSkinPart(partId, skinId);
        }
    }

    /// <summary>Adds a piece of the hall's background.</summary>
    public static bool AddNewFillbackGround(float posx, float posy, float posz) => SkinGalleryTerrainController.ins?.AddNewFillbackGround(posx, posy, posz) ?? false;

    /// <summary>Adds a statue.</summary>
    public static bool AddNewSkinGallery(float posx, float posy, float posz) => SkinGalleryTerrainController.ins?.AddNewSkinGallery(posx, posy, posz) ?? false;

    /// <summary>Moves the object that closes the hall on the right.</summary>
    public static bool SetCubePos(float posx, float posy, float posz) => SkinGalleryTerrainController.ins?.SetCubePos(posx, posy, posz) ?? false;

    /// <summary>Adds a figure that is no statue, by the name of its template.</summary>
    public static bool AddNewNPC(string npcname) => SkinGalleryTerrainController.ins?.AddNewNPC(npcname) ?? false;

    /// <summary>Finds the current statues, so that the methods below also reach new ones.</summary>
    public static void ResetSkinGalleryNpcControllers() => SkinGallerySpriteMgr.ins?.ResetSkinGalleryNpcControllers();

    public static void SkinGallerySetSpriteVisible(int skinId, int index, int visible) =>
        SkinGallerySpriteMgr.ins?.ForEach(skinId, statue => statue.SetSpriteVisible(index, visible));

    public static void SkinGallerySetSetSceneSprite(int skinId, int index, string path, string name) =>
        SkinGallerySpriteMgr.ins?.ForEach(skinId, statue => statue.SetSceneSprite(index, path, name));
}
