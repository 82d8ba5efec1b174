/*
 * Hangs prefab pieces on a character and takes them off again, either a single head piece chosen
 * by skin id or a whole set chosen by the fighter's id. Both ways load a prefab, look up a parent
 * transform and let Hang place it. Removal keeps no list: it finds pieces by their
 * RenderQueueSetting component. Putting on a set clears earlier pieces and hides the joints;
 * taking it off shows them and restores the head piece.
 */
using System.Globalization;
using Client.Data;
using Client.Player;
using Client.Presentation;

namespace Client.Match;

/// <content>Ready-made pieces that special levels hang on a character.</content>
public sealed partial class MultiPlayerMgr
{
    private const int FestivalSet = 21;
    private const int FestivalSets = 4;

    /// <summary>Pieces have at least three digits in their names.</summary>
    public static string iSkinidToString(int id) => Math.Max(id, 0).ToString("000", CultureInfo.InvariantCulture);

    public static void AddPlayerSkin(GameObject? who, int skinid)
    {
        if (skinid < 1 || who == null)
        {
            return;
        }
        // Id 7 loads "head_flare007".
        if (PrefabsMgr.Load("Templates/Character/head_flare" + iSkinidToString(skinid), true) is not { } piece)
        {
            Debug.LogError($"can load skin skin id is {skinid}");
            return;
        }
        // Without placement data, the piece sits unshifted and unscaled on the body's head.
        var place = SkinInfoData.PlaceOfHead(skinid) ?? new SkinPlacement("head", "", Vector3.zero, Vector3.zero, Vector3.one);
        var isOnBody = place.Parent == "head";
        Hang(piece, who.transform.Find(isOnBody ? "Rigidbodies/Head" : "LineRenderers/Head"), place);
        if (!isOnBody && piece.GetComponent<RenderQueueSetting>() is { } queue)
        {
            queue.enabled = false;
        }
    }

    /// <summary>
    /// Disabled components are found too, so pieces whose RenderQueueSetting AddPlayerSkin has
    /// switched off also go.
    /// </summary>
    public static void ClearPlayerSkin(GameObject who)
    {
        foreach (var piece in who.GetComponentsInChildren<RenderQueueSetting>(true))
        {
            Destroy(piece.gameObject);
        }
    }

    /// <summary>Dresses him from head to foot, each seat in a set of its own.</summary>
    public static void AddPlayerSkinTotal(PlayerRootScript? fighter)
    {
        if (fighter == null)
        {
            return;
        }
        ClearPlayerSkin(fighter.gameObject);
        if (fighter.syncPlayer.id is < 1 or > FestivalSets)
        {
            Debug.LogError($"playerid is error  {fighter.syncPlayer.id}");
            return;
        }
        foreach (var place in SkinInfoData.GetPartSkinInfos(FestivalSet))
        {
            // The id picks the folder: id 2 loads from SpringFestival002.
            if (PrefabsMgr.Load($"Templates/Character/SpringFestival00{fighter.syncPlayer.id}/{place.Name}", true) is { } piece)
            {
                Hang(piece, fighter.transform.Find("Rigidbodies")?.Find(place.Parent), place);
            }
            else
            {
                Debug.LogError($"can load total skin skin id is {place.Name}");
            }
        }
        fighter.SetJointRendererVisible(CONST.Config.JOINT_ALL_UNVISIBLE);
    }

    public static void ClearPlayerTotalSkin(PlayerRootScript? fighter)
    {
        if (fighter != null)
        {
            ClearPlayerSkin(fighter.gameObject);
            fighter.SetJointRendererVisible(CONST.Config.JOINT_ALL_VISIBLE);
            // Destroy only takes effect at the end of the frame, but its targets are already
            // chosen, so this new piece survives. A skinid below 1 adds nothing.
            AddPlayerSkin(fighter.gameObject, fighter.info.skinid);
        }
    }

    private static void Hang(GameObject piece, Transform? parent, SkinPlacement place)
    {
        // Parent first, since the placement values are relative to it.
        piece.transform.SetParent(parent, false);
        (piece.transform.localPosition, piece.transform.localEulerAngles, piece.transform.localScale) = (place.Pos, place.Rotation, place.Scale);
    }
}
