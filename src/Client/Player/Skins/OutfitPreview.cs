using Client.Data;

namespace Client.Player;

/// <summary>A choice of skins to try on. The player's fighter only gets them when they are applied.</summary>
public sealed class OutfitPreview
{
    /// <summary>The angle at which a figure shows its back.</summary>
    private const float BackAngle = -130;

    private List<int> _worn = [.. StaticData.s_SkinIds];
    private bool _showsBack;

    public bool Has(int id) => _worn.Contains(id);

    public void Toggle(int id)
    {
        _worn = Wardrobe.Change(_worn, id);
        _showsBack = Has(id) && Array.Exists(Wardrobe.All, item => item.id == id && item.IsOnBack);
    }

    /// <summary>Dresses a figure of the menus, and turns it so that the skin that was put on last is visible.</summary>
    public void Show(long figure)
    {
        new Outfit(Wardrobe.GetParts(_worn), Wardrobe.FindHeadgear(_worn)).Show(figure);
        WPlayerMgr.GetPlayerBase(figure)?.TurnTo(_showsBack ? BackAngle : 0);
    }

    public void Apply() => Wardrobe.Save(_worn);
}
