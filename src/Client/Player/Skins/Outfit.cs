using System.Globalization;
using Client.Data;

namespace Client.Player;

/// <summary>All pieces that a character wears.</summary>
/// <param name="Parts">The pieces for each <see cref="SkinPartType"/>, if any.</param>
/// <param name="Headgear">The number of the object on the character's head; 0 for none.</param>
public sealed record Outfit(List<string>?[] Parts, int Headgear)
{
    /// <summary>Dresses a figure of the menus.</summary>
    public void Show(long figureId)
    {
        for (var slot = 1; slot < Parts.Length; slot++)
        {
            var pieces = Parts[slot] ?? [];
            for (var i = 0; i < pieces.Count; i++)
            {
                WPlayerMgr.SetSkinData(figureId, D3Player.GetPartName((SkinPartType)slot, i + 1), pieces[i], false);
            }
        }
        WPlayerMgr.SetSkinData(figureId, D3Player.Headgear, Headgear.ToString(CultureInfo.InvariantCulture), false);
        WPlayerMgr.StartDress(figureId, "", showsEffects: false);
    }
}
