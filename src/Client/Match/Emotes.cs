using Client.Data;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;
using Wire.Battle;

namespace Client.Match;

/// <summary>Sends and shows what characters say to each other.</summary>
public static class Emotes
{
    /// <summary>Shows an emote here, and sends it to the other clients.</summary>
    public static void Send(long uuid, string facial)
    {
        Show(uuid, facial);
        if (uuid == PlayerRootScript.self?.info.luuid)
        {
            GameMgr.TaskProgress.RecordEmote();
        }
        IBattleConnection.Live.Send(new PlayerEmote(uuid, facial));
    }

    public static void Register(MessageRouter<MultiPlayerMgr> on) => on.On<PlayerEmote>(static (_, emote) =>
    {
        if (!DevConfig.GeneralDisableFaceFunction)
        {
            Show(emote.Uuid, emote.Face);
        }
    });

    /// <summary>Players who have switched off what others say don't see what bots say, either.</summary>
    private static void Show(long uuid, string facial)
    {
        if (Settings.ins is { blockFacial: true } && uuid != PlayerRootScript.self?.info.luuid)
        {
            return;
        }
        if (GameMgr.ins is { } match && match.characterAllList.Find(fighter => fighter != null && fighter.info.luuid == uuid) is { } speaker)
        {
            speaker.GetComponentInChildren<HeadWord>(true)?.ShowWords(facial, match.Rules.Souls?.GetSoul(speaker));
        }
    }
}
