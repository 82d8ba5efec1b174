using Client.Data;
using Client.Player;

namespace Client.Match;

/// <summary>Who plays, and who of them is still alive in this level.</summary>
public sealed class Roster
{
    public List<PlayerRootScript> All { get; } = [];

    public List<PlayerRootScript> Alive { get; } = [];

    /// <summary>
    /// Gives everybody a colour of his own, the same on all machines: who has the lower seat keeps the one that he likes, the others get the
    /// next that is free.
    /// </summary>
    public void ShareColours()
    {
        HashSet<int> taken = [];
        foreach (var who in All.Where(static who => who != null).OrderBy(static who => who.info.id_in_room))
        {
            var colour = WCommonDefine.IsColorId(who.info.color_id) ? who.info.color_id : 1;
            while (!taken.Add(colour) && taken.Count < WCommonDefine.COLOR_MAX)
            {
                colour = colour % WCommonDefine.COLOR_MAX + 1;
            }
            PlayerRootScript.SetColor(who, colour, who.info.layer);
        }
    }

    public List<PlayerInfo> Infos => [.. All.Where(static who => who != null).Select(static who => who.info)];

    /// <summary>Everybody, by his points.</summary>
    public List<PlayerRootScript> BestFirst => [.. All.Where(static who => who != null).Order(PlayerRootScript.ComparerByCrown)];

    public PlayerRootScript? InSeat(int seat) => All.Find(who => who != null && who.info.id_in_room == seat);

    public PlayerRootScript? WithUuid(string uuid) => All.Find(who => who != null && who.info.uuid == uuid);

    /// <summary>The first after this seat whom the question fits; after the last seat comes the first. Null when there is nobody.</summary>
    public PlayerRootScript? NextAfter(int seat, Predicate<PlayerRootScript> fits)
    {
        PlayerRootScript? next = null;
        foreach (var who in All)
        {
            if (who != null && fits(who) && (next == null || Distance(who) < Distance(next)))
            {
                next = who;
            }
        }
        return next;

        int Distance(PlayerRootScript who) => who.info.id_in_room > seat ? who.info.id_in_room - seat : who.info.id_in_room + short.MaxValue;
    }

    /// <summary>Forgets those whose characters are gone.</summary>
    public void ForgetGone()
    {
        All.RemoveAll(static who => who == null);
        Alive.RemoveAll(static who => who == null);
    }

    /// <summary>Between levels everybody hangs still, with empty hands.</summary>
    public void Freeze()
    {
        ForgetGone();
        Alive.Clear();
        foreach (var who in All)
        {
            if (who.flyAble)
            {
                who.CancleBoss();
            }
            who.health.SetUsual();
            who.aggress.GiveupArm();
            who.Hold(true);
        }
    }

    /// <summary>A level begins for everybody.</summary>
    public void ReviveAll()
    {
        ForgetGone();
        Alive.Clear();
        foreach (var who in All)
        {
            Alive.Add(who);
            who.health.Revive();
            who.info.CanTakeDamage = true;
            who.Hold(false);
        }
    }

    /// <summary>Who has won the last level wears it on; the others begin anew.</summary>
    public void Crown(int kingId)
    {
        if (GameMgr.mode == BattleMode.Team2V2)
        {
            // Teams count their wins themselves.
            return;
        }
        foreach (var who in All)
        {
            var isKing = who.info.id_in_room == kingId;
            who.info.king_ids_num = isKing ? who.info.king_ids_num + 1 : 0;
            who.info.king_ids_num_total += isKing ? 1 : 0;
            who.info.SyncKingType();
        }
    }
}
