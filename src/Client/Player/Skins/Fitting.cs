using Client.Data;

namespace Client.Player;

/// <summary>Trying things on. The player's fighter gets them only when they are kept.</summary>
public sealed class Fitting
{
    private List<int> _worn = [.. StaticData.s_SkinIds];

    public bool Has(int id) => _worn.Contains(id);

    public void Change(int id) => _worn = Wardrobe.Change(_worn, id);

    /// <summary>Dresses a figure of the menus.</summary>
    public void Show(long figure) => new Outfit(Wardrobe.PartsOf(_worn), Wardrobe.TopperOf(_worn)).Show(figure);

    public void Keep() => Wardrobe.Keep(_worn);
}
