using System.Globalization;
using Client.Data;

namespace Client.Player;

/// <summary>Trying things on. The player's fighter gets them only when they are kept.</summary>
public sealed class Fitting
{
    private List<int> _worn = [.. StaticData.s_SkinIds];

    public bool Has(int id) => _worn.Contains(id);

    public void Change(int id) => _worn = Wardrobe.Change(_worn, id);

    /// <summary>Dresses a figure of the menus.</summary>
    public void Show(long figure)
    {
        var parts = Wardrobe.PartsOf(_worn);
        for (var place = 1; place < SkinParts.SlotCount; place++)
        {
            // Of several things on one place, like a cape and wings, a figure shows the last.
            WPlayerMgr.SetSkinData(figure, ((SkinPartType)place).ToString(), parts[place]?[^1] ?? "", false);
        }
        WPlayerMgr.SetSkinData(figure, D3Player.Topper, Wardrobe.TopperOf(_worn).ToString(CultureInfo.InvariantCulture), false);
        WPlayerMgr.StartDress(figure, "", false);
    }

    public void Keep() => Wardrobe.Keep(_worn);
}
