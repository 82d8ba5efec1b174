using System.Text.Json;

namespace Client.Player;

/// <summary>The slots for clothes, with the numbers that the shop uses.</summary>
public enum ItemCloth_Type
{
    ItemCloth_Type_Begin = 0,
    ItemCloth_Type_Head = 1,
    ItemCloth_Type_Body = 2,
    ItemCloth_Type_Leg = 3,
    ItemCloth_Type_Feet = 4,
    ItemCloth_Type_Face = 5,
    ItemCloth_Type_Hat = 6,
    ItemCloth_Type_Hand = 7,
    ItemCloth_Type_Bag = 8,
    ItemCloth_Type_Suit = 30,
    ItemCloth_Type_Max = 31,
}

/// <summary>A piece of clothing as the shop describes it: what it puts where, and what it can't be worn with.</summary>
public sealed class CSkinShowInfo
{
    private static readonly JsonSerializerOptions s_fields = new() { IncludeFields = true };

    public int id;
    public int type;
    public string? head;
    public string? torso;
    public string? hip;
    public string? knee;
    public string? face;
    public string? hat;
    public string? hand;
    public string? bag;
    public List<int>? conflict_type;
    public List<int>? conflict_skinid;

    /// <summary>Covers head, body and legs.</summary>
    public bool IsSSuit => IsBLSuit && IsTypeConflict((int)ItemCloth_Type.ItemCloth_Type_Head);

    /// <summary>Covers body and legs.</summary>
    public bool IsBLSuit => IsTypeConflict((int)ItemCloth_Type.ItemCloth_Type_Body) && IsTypeConflict((int)ItemCloth_Type.ItemCloth_Type_Leg);

    /// <summary>Null if the text isn't valid, which is logged.</summary>
    public static CSkinShowInfo? ParseJson(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<CSkinShowInfo>(text, s_fields);
        }
        catch (JsonException e)
        {
            Debug.LogError(e.Message);
            return null;
        }
    }

    public string GetSkinName(ItemCloth_Type clothType) => clothType switch
    {
        ItemCloth_Type.ItemCloth_Type_Head => head,
        ItemCloth_Type.ItemCloth_Type_Body => torso,
        ItemCloth_Type.ItemCloth_Type_Leg => hip,
        ItemCloth_Type.ItemCloth_Type_Feet => knee,
        ItemCloth_Type.ItemCloth_Type_Face => face,
        ItemCloth_Type.ItemCloth_Type_Hat => hat,
        ItemCloth_Type.ItemCloth_Type_Hand => hand,
        ItemCloth_Type.ItemCloth_Type_Bag => bag,
        _ => null,
    } ?? "";

    public bool IsTypeConflict(int type) => conflict_type?.Contains(type) ?? false;

    public bool IsSkinIdConflict(int skinId) => conflict_skinid?.Contains(skinId) ?? false;
}

/// <summary>A slot for one piece of clothing. A second piece that can't be combined with the present one waits until the present one is taken off.</summary>
public sealed class DressInfo
{
    /// <summary>Whether the slot is hidden. Putting on a piece doesn't change that, unless the piece was waiting.</summary>
    public bool IsHide { get; private set; } = true;

    public CSkinShowInfo? SkinShow { get; private set; }

    /// <summary>The piece that waits until the present one is taken off.</summary>
    public CSkinShowInfo? HideSkinShow { get; private set; }

    public void SetValue(bool isHide) => IsHide = isHide;

    public bool SetValue(CSkinShowInfo? skinShow, bool isHide)
    {
        IsHide = isHide;
        return SetValue(skinShow);
    }

    /// <summary>Returns false if the piece has to wait.</summary>
    public bool SetValue(CSkinShowInfo? skinShow)
    {
        if (skinShow is not null && SkinShow is { conflict_type: not null, conflict_skinid: not null } worn
            && (worn.IsTypeConflict(skinShow.type) || worn.IsSkinIdConflict(skinShow.id)))
        {
            HideSkinShow = skinShow;
            return false;
        }
        SkinShow = skinShow;
        return true;
    }

    /// <summary>Takes off the present piece, and puts on the one that was waiting.</summary>
    public void Reset() => (SkinShow, HideSkinShow, IsHide) = (HideSkinShow, null, HideSkinShow is null);

    public DressInfo Clone() => new() { SkinShow = SkinShow, IsHide = IsHide };

    public void Clear() => (SkinShow, HideSkinShow, IsHide) = (null, null, true);
}
