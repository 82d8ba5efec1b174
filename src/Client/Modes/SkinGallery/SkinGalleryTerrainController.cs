using Client.Core;
using Client.Data;

namespace Client.Modes;

/// <summary>Builds the hall in which skins stand as statues; the scripts decide on the positions.</summary>
public sealed class SkinGalleryTerrainController : SceneSingleton<SkinGalleryTerrainController>
{
    public GameObject? Background;
    public GameObject? BGHolder;
    public GameObject? SkinGalleryObj;
    public GameObject? SkinGalleryHolder;

    /// <summary>The right end of the hall.</summary>
    public GameObject? RightCubePos;

    /// <summary>The parent of figures that aren't statues.</summary>
    public GameObject? NPCHolder;

    /// <summary>Adds another piece of the background.</summary>
    public bool AddNewFillbackGround(float posx, float posy, float posz) => Add(Background, BGHolder, new Vector3(posx, posy, posz));

    /// <summary>Adds another statue.</summary>
    public bool AddNewSkinGallery(float posx, float posy, float posz) => Add(SkinGalleryObj, SkinGalleryHolder, new Vector3(posx, posy, posz));

    /// <summary>Moves the right end of the hall.</summary>
    public bool SetCubePos(float posx, float posy, float posz)
    {
        if (RightCubePos == null)
        {
            return false;
        }
        RightCubePos.transform.position = new Vector3(posx, posy, posz);
        return true;
    }

    public bool AddNewNPC(string npcname)
    {
        const string Folder = "Game/SkinGalleryNPC";
        return MiscLoader.ins?.LoadAndInstantiate<GameObject>(Folder, $"{Folder}/{npcname}.template", NPCHolder.Alive()?.transform) is not null;
    }

    private static bool Add(GameObject? template, GameObject? holder, Vector3 position)
    {
        if (template == null)
        {
            return false;
        }
        Instantiate(template, holder?.transform, true).transform.localPosition = position;
        return true;
    }
}
