using Client.Data;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;
using Wire.Battle;

namespace Client.Match;

/// <summary>Sends and shows the characters' emotes.</summary>
public static class Emotes
{
    /// <summary>Shows an emote here, and sends it to the other clients.</summary>
    public static void Send(long uuid, string emoteId)
    {
        Show(uuid, emoteId);
        if (uuid == PlayerRootScript.self?.info.luuid)
        {
            GameMgr.TaskProgress.RecordEmote();
        }
        IBattleConnection.Live.Send(new PlayerEmote(uuid, emoteId));
    }

    public static void Register(MessageRouter<MultiPlayerMgr> router) => router.On<PlayerEmote>(static (_, emote) =>
    {
        if (!DevConfig.GeneralDisableFaceFunction)
        {
            Show(emote.Uuid, emote.Face);
        }
    });

    /// <summary>Players who have blocked the emotes of others don't see those of bots either.</summary>
    private static void Show(long uuid, string emoteId)
    {
        if (Settings.ins is { blockFacial: true } && uuid != PlayerRootScript.self?.info.luuid)
        {
            return;
        }
        if (GameMgr.ins is { } match && match.characterAllList.Find(fighter => fighter != null && fighter.info.luuid == uuid) is { } speaker)
        {
            speaker.GetComponentInChildren<HeadWord>(true)?.ShowWords(emoteId, match.Rules.Souls?.GetSoul(speaker));
        }
    }
}
