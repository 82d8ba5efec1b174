using Client.Ai;
using Client.Data;
using Client.Player;

namespace Client.Match;

/// <summary>Makes characters for scenes that have no room to say who comes.</summary>
public static class Characters
{
    /// <summary>Null, with a line in the log, when the template is missing.</summary>
    public static PlayerRootScript? Make(int seat)
    {
        var made = MiscLoader.ins?.LoadAndInstantiate<GameObject>("Game/Character", ConstData.CHARACTER_PATH, null, true);
        if (made == null || made.GetComponent<PlayerRootScript>() is not { } who)
        {
            return null;
        }
        made.SetActive(true);
        made.AddComponent<RestPose>();
        who.SetLayer(CharacterLayers.First + seat - 1);
        who.syncPlayer.id = who.info.id_in_room = seat;
        // Ids of players are above 0.
        who.info.SetAccount(-seat);
        MultiPlayerMgr.ins?.AddSyncPlayer(who.syncPlayer);
        return who;
    }

    /// <param name="name">Decides what he wears.</param>
    public static PlayerRootScript? MakeBot(int seat, string name = "")
    {
        var who = Make(seat);
        if (who != null)
        {
            who.Skin?.Wear(Wardrobe.PartsOf(Wardrobe.TasteOf(name.Length > 0 ? name : $"Bot {seat}")));
            who.gameObject.AddComponent<SimpleAI2>().Initialize(who);
        }
        return who;
    }

    /// <summary>The character of the player here.</summary>
    public static PlayerRootScript? MakeSelf(int seat)
    {
        var who = Make(seat);
        if (who != null)
        {
            who.info.base_info_name = who.info.characterName = StaticData.name;
            who.SetHasControl();
        }
        return who;
    }
}
