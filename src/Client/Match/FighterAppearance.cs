/*
 * Applies account, colour and clothes to fighters, looking them up at each call and changing
 * nothing if they are missing.
 */
using Client.Data;
using Client.Multiplayer;
using Client.Player;

namespace Client.Match;

internal sealed class FighterAppearance : IFighterAppearance
{
    public bool HasLocalFighter => PlayerRootScript.self != null;

    public bool CanChooseClothes => !IBattleConnection.Live.IsNetwork;

    /// <summary>
    /// Null until the local fighter has its info; an account or colour set before then is dropped,
    /// not kept for later.
    /// </summary>
    private static PlayerInfo? LocalPlayer => PlayerRootScript.self is { } self && self.info != null ? self.info : null;

    public void SetOwnAccount(long id) => LocalPlayer?.SetAccount(id);

    public void SetOwnColor(byte color)
    {
        if (LocalPlayer is { } own)
        {
            PlayerRootScript.SetColor(PlayerRootScript.self, color, own.layer);
        }
    }

    public short? Dress(string account, List<string>?[] outfit) =>
        GameMgr.ins?.characterAllList.Find(fighter => fighter != null && fighter.info != null && fighter.info.uuid == account) is { } wearer
            ? Dress(wearer, outfit)
            : null;

    /// <summary>
    /// Null if the component is no PlayerRootScript or has no skin.
    /// </summary>
    public short? Dress(Component fighter, List<string>?[] outfit) => (fighter as PlayerRootScript)?.Skin.Alive()?.Wear(outfit);
}
