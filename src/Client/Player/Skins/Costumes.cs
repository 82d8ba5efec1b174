using System.Globalization;
using Client.Core;
using Client.Data;
using Client.Presentation;

namespace Client.Player;

/// <summary>Ready-made pieces that special levels hang on a character.</summary>
public static class Costumes
{
    private const int FestivalSet = 21;
    private const int FestivalSets = 4;

    /// <summary>Pieces have at least three digits in their names.</summary>
    private static string NumberOf(int id) => Math.Max(id, 0).ToString("000", CultureInfo.InvariantCulture);

    /// <summary>Puts something on the head of a fighter, or of a figure in the menus.</summary>
    public static void PutOnHead(GameObject? who, int skinid)
    {
        if (skinid < 1 || who == null)
        {
            return;
        }
        if (PrefabsMgr.Load("Templates/Character/head_flare" + NumberOf(skinid), true) is not { } piece)
        {
            Debug.LogError($"can load skin skin id is {skinid}");
            return;
        }
        Hang(piece, who, SkinInfoData.PlaceOfHead(skinid) ?? new SkinPlacement("head", "", Vector3.zero, Vector3.zero, Vector3.one));
    }

    public static void ClearPieces(GameObject who)
    {
        foreach (var piece in who.GetComponentsInChildren<RenderQueueSetting>(true))
        {
            Object.Destroy(piece.gameObject);
        }
    }

    /// <summary>Dresses a fighter from head to foot, each seat in a set of its own.</summary>
    public static void PutOn(PlayerRootScript? fighter)
    {
        if (fighter == null)
        {
            return;
        }
        ClearPieces(fighter.gameObject);
        if (fighter.syncPlayer.id is < 1 or > FestivalSets)
        {
            Debug.LogError($"playerid is error  {fighter.syncPlayer.id}");
            return;
        }
        foreach (var place in SkinInfoData.GetPartSkinInfos(FestivalSet))
        {
            if (PrefabsMgr.Load($"Templates/Character/SpringFestival00{fighter.syncPlayer.id}/{place.Name}", true) is { } piece)
            {
                Hang(piece, fighter.gameObject, place);
            }
            else
            {
                Debug.LogError($"can load total skin skin id is {place.Name}");
            }
        }
        fighter.Skin.Alive()?.Cover(true);
    }

    public static void TakeOff(PlayerRootScript? fighter)
    {
        if (fighter != null)
        {
            ClearPieces(fighter.gameObject);
            fighter.Skin.Alive()?.Cover(false);
            PutOnHead(fighter.gameObject, fighter.info.skinid);
        }
    }

    private static void Hang(GameObject piece, GameObject who, SkinPlacement place)
    {
        var part = Enum.TryParse<SkinPartType>(place.Parent, out var named) ? named : SkinPartType.Head;
        var size = SkinInfoData.SizeOf(part);
        piece.transform.SetParent(who.GetComponent<CharacterSkin>()?.amounts[(int)part], false);
        (piece.transform.localPosition, piece.transform.localEulerAngles) = (Vector3.Scale(place.Pos, size), place.Rotation);
        piece.transform.localScale = Vector3.Scale(place.Scale, size);
        Utils.ChangeLayer(piece.transform, who.layer);
    }
}
