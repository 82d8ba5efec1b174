/*
 * Shows a phrase over the speaker's head, found by luuid among all characters, even through an
 * inactive HeadWord.
 */
using Client.Player;

namespace Client.Match;

/// <content>What characters say to each other.</content>
public sealed partial class MultiPlayerMgr
{
    public void SendUseFacial(long uuid, string facial)
    {
        var speaker = GameMgr.ins?.characterAllList.Find(who => who != null && who.info.luuid == uuid);
        speaker?.GetComponentInChildren<HeadWord>(true)?.ShowWords(facial);
    }
}
