using Client.Core;
using Client.Data;
using Client.Multiplayer;
using Client.Player;

namespace Client.Match;

/// <summary>Creates characters, in rooms and outside of them.</summary>
public static class CharacterFactory
{
    /// <summary>Returns null, and logs an error, if the template is missing.</summary>
    public static PlayerRootScript? Create(int seat)
    {
        var made = MiscLoader.ins?.LoadAndInstantiate<GameObject>("Game/Character", ConstData.CHARACTER_PATH, world_position_stay: true);
        if (made == null || made.GetComponent<PlayerRootScript>() is not { } fighter)
        {
            return null;
        }
        made.SetActive(true);
        made.AddComponent<RestPose>();
        fighter.SetLayer(CharacterLayers.First + seat - 1);
        fighter.syncPlayer.id = fighter.info.id_in_room = seat;
        // Players' accounts have positive ids, so a character without an account can't be mistaken for theirs.
        fighter.info.SetAccount(-seat);
        MultiPlayerMgr.ins?.AddSyncPlayer(fighter.syncPlayer);
        return fighter;
    }

    /// <param name="names">The names of the bots in the seats before it, then its own. They decide what it wears.</param>
    public static PlayerRootScript? CreateBot(int seat, params string[] names)
    {
        var fighter = Create(seat);
        if (fighter != null)
        {
            Wardrobe.DressBot(fighter, names);
            fighter.info.base_info_name = fighter.info.characterName = Language.Translate(names[^1]);
            fighter.info.base_info_colorId = StaticData.GetOpponentColor(preferred: 1);
            IBots.Live?.TakeControl(fighter);
        }
        return fighter;
    }

    /// <summary>Creates the local player's character.</summary>
    public static PlayerRootScript? CreateLocal(int seat)
    {
        var fighter = Create(seat);
        if (fighter != null)
        {
            fighter.info.base_info_name = fighter.info.characterName = StaticData.name;
            fighter.SetHasControl();
        }
        return fighter;
    }
}
