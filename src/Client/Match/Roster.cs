using Client.Player;

namespace Client.Match;

/// <summary>Who plays, and who of them is still alive in this level.</summary>
public sealed class Roster
{
    public List<PlayerRootScript> All { get; } = [];

    public List<PlayerRootScript> Alive { get; } = [];

    /// <summary>Everybody, by his points.</summary>
    public List<PlayerRootScript> BestFirst => [.. All.Where(static who => who != null).Order(PlayerRootScript.ComparerByCrown)];

    public PlayerRootScript? InSeat(int seat) => All.Find(who => who != null && who.info.id_in_room == seat);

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
        foreach (var who in All)
        {
            var isKing = who.info.id_in_room == kingId;
            who.info.king_ids_num = isKing ? who.info.king_ids_num + 1 : 0;
            who.info.king_ids_num_total += isKing ? 1 : 0;
            who.info.SyncKingType();
        }
    }
}
