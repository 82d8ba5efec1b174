using System.Globalization;
using Client.Data;

namespace Client.Player;

/// <summary>All that somebody wears.</summary>
/// <param name="Topper">The number of the object on the character's head; 0 for none.</param>
public sealed record Outfit(List<string>?[] Parts, int Topper)
{
    /// <summary>Dresses a figure of the menus.</summary>
    public void Show(long figure)
    {
        for (var place = 1; place < Parts.Length; place++)
        {
            var pieces = Parts[place] ?? [];
            for (var i = 0; i < pieces.Count; i++)
            {
                WPlayerMgr.SetSkinData(figure, D3Player.PartOf((SkinPartType)place, i + 1), pieces[i], false);
            }
        }
        WPlayerMgr.SetSkinData(figure, D3Player.Topper, Topper.ToString(CultureInfo.InvariantCulture), false);
        WPlayerMgr.StartDress(figure, "", false);
    }
}
