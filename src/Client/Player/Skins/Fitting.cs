using Client.Data;

namespace Client.Player;

/// <summary>Trying things on. The player's fighter gets them only when they are kept.</summary>
public sealed class Fitting
{
    /// <summary>How far a figure turns to show what it has on its back.</summary>
    private const float Back = -130;

    private List<int> _worn = [.. StaticData.s_SkinIds];
    private bool _isBackWanted;

    public bool Has(int id) => _worn.Contains(id);

    public void Change(int id)
    {
        _worn = Wardrobe.Change(_worn, id);
        _isBackWanted = Has(id) && Array.Exists(Wardrobe.All, item => item.id == id && item.IsOnBack);
    }

    /// <summary>Dresses a figure of the menus, and turns it so that one sees what was put on last.</summary>
    public void Show(long figure)
    {
        new Outfit(Wardrobe.PartsOf(_worn), Wardrobe.TopperOf(_worn)).Show(figure);
        WPlayerMgr.GetPlayerBase(figure)?.TurnTo(_isBackWanted ? Back : 0);
    }

    public void Keep() => Wardrobe.Keep(_worn);
}
