/*
 * Shows a fighter's emote on this machine first and then sends it to the others, counting it as a
 * deed only for the local player.
 */
using Client.Match;
using Client.Player;
using Wire.Battle;

namespace Client.Links;

/// <content>What characters say to each other.</content>
public sealed partial class MultiPlayerMgr
{
    /// <summary>Shows it here and tells the others.</summary>
    public void SendUseFacial(long uuid, string facial)
    {
        PlayFacial(uuid, facial);
        if (uuid == PlayerRootScript.self?.info.luuid)
        {
            GameMgr.Deeds.NoteEmote();
        }
        IBattleLink.Live.Send(new PlayerEmote(uuid, facial));
    }

    public void PlayFacial(long uuid, string facial)
    {
        // Skips destroyed fighters; if none has this id, or there is no match, nothing is shown.
        var speaker = GameMgr.ins?.characterAllList.Find(fighter => fighter != null && fighter.info.luuid == uuid);
        speaker?.GetComponentInChildren<HeadWord>(true)?.ShowWords(facial);
    }
}
