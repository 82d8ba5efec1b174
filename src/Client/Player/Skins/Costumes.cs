using System.Globalization;
using Client.Core;
using Client.Data;
using Client.Presentation;

namespace Client.Player;

/// <summary>Objects that fighters wear on their heads, and costumes for festival fights, which cover a fighter from head to foot.</summary>
public static class Costumes
{
    /// <summary>One for each seat.</summary>
    private const int FestivalCostumeCount = 4;

    /// <summary>Objects for the head have at least three digits in their names.</summary>
    private static string FormatId(int id) => Math.Max(id, 0).ToString("000", CultureInfo.InvariantCulture);

    /// <summary>Puts an object on the head of a fighter, or of a figure in the menus.</summary>
    public static void PutOnHead(GameObject? wearer, int skinid)
    {
        if (skinid < 1 || wearer == null)
        {
            return;
        }
        if (PrefabsMgr.Load("Templates/Character/head_flare" + FormatId(skinid), show_error: true) is not { } headgear)
        {
            // There is no such object. The text should say "can't", but whoever searches logs for it knows it like this.
            Debug.LogError($"can load skin skin id is {skinid}");
            return;
        }
        Attach(headgear, wearer, SkinInfoData.FindHeadPlacement(skinid) ?? new SkinPlacement("head", "", Vector3.zero, Vector3.zero, Vector3.one));
    }

    public static void RemoveAll(GameObject wearer)
    {
        // Only objects on the head and parts of costumes have this component.
        foreach (var part in wearer.GetComponentsInChildren<RenderQueueSetting>(true))
        {
            Object.Destroy(part.gameObject);
        }
    }

    /// <summary>Dresses a fighter from head to foot. Each of the first four seats has a costume of its own, the others have none.</summary>
    public static void PutOn(PlayerRootScript? fighter)
    {
        if (fighter == null)
        {
            return;
        }
        RemoveAll(fighter.gameObject);
        if (fighter.syncPlayer.id is < 1 or > FestivalCostumeCount)
        {
            // There is no costume for this seat.
            Debug.LogError($"playerid is error  {fighter.syncPlayer.id}");
            return;
        }
        foreach (var placement in SkinInfoData.GetPartSkinInfos(SkinInfoData.FestivalSet))
        {
            if (PrefabsMgr.Load($"Templates/Character/SpringFestival00{fighter.syncPlayer.id}/{placement.Name}", show_error: true) is { } part)
            {
                Attach(part, fighter.gameObject, placement);
            }
            else
            {
                // This part of the costume is missing.
                Debug.LogError($"can load total skin skin id is {placement.Name}");
            }
        }
        fighter.Skin.Alive()?.Cover(true);
    }

    public static void TakeOff(PlayerRootScript? fighter)
    {
        if (fighter != null)
        {
            RemoveAll(fighter.gameObject);
            fighter.Skin.Alive()?.Cover(false);
            PutOnHead(fighter.gameObject, fighter.info.skinid);
        }
    }

    private static void Attach(GameObject part, GameObject wearer, SkinPlacement placement)
    {
        var bodyPart = Enum.TryParse<SkinPartType>(placement.Parent, out var parsed) ? parsed : SkinPartType.Head;
        var size = SkinInfoData.GetPartSize(bodyPart);
        var mount = wearer.GetComponent<CharacterSkin>()?.amounts[(int)bodyPart];
        part.transform.SetParent(mount, false);
        (part.transform.localPosition, part.transform.localEulerAngles) = (Vector3.Scale(placement.Pos, size), placement.Rotation);
        part.transform.localScale = Vector3.Scale(placement.Scale, size);
        Utils.ChangeLayer(part.transform, wearer.layer);
    }
}
