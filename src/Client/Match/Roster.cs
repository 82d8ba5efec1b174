using Client.Data;
using Client.MapObjects;
using Client.Multiplayer;
using Client.Player;
using Server;

namespace Client.Match;

/// <summary>The fighters of a match, and those who are alive in the current level.</summary>
public sealed class Roster : ISnapshotPart
{
    /// <summary>Blue and cyan.</summary>
    private static readonly int[] s_blueTeamColors = [5, 2];

    /// <summary>Red and orange.</summary>
    private static readonly int[] s_redTeamColors = [4, 6];

    public List<PlayerRootScript> All { get; } = [];

    public List<PlayerRootScript> Alive { get; } = [];

    /// <summary>
    /// Gives each fighter a different color: the lower seat keeps the player's choice, the others get a free color that looks different. Without teams the
    /// colors are the same on all clients; with teams the local player's team is blue, and the other one red.
    /// </summary>
    public void AssignColors()
    {
        HashSet<int> taken = [];
        foreach (var fighter in All.Where(static fighter => fighter != null).OrderBy(static fighter => fighter.info.id_in_room))
        {
            var color = FighterColors.ChooseForPlayer(fighter.info.color_id, taken, GetAllowedColors(fighter));
            taken.Add(color);
            PlayerRootScript.SetColor(fighter, color, fighter.info.layer);
        }
    }

    private IReadOnlyList<int> GetAllowedColors(PlayerRootScript fighter) =>
        !MatchSetup.CurrentMode.HasTeams ? FighterColors.All : IsInLocalTeam(fighter) ? s_blueTeamColors : s_redTeamColors;

    public List<PlayerInfo> Infos => [.. All.Where(static fighter => fighter != null).Select(static fighter => fighter.info)];

    /// <summary>All players in the order of the results, the best first; there are no ties, and the order is the same on all clients.</summary>
    public IEnumerable<PlayerInfo> Ranking => Infos.OrderByDescending(static info => info.score).ThenBy(static info => info.SnapshotRank);

    /// <summary>All fighters by points; of equal ones the lower seat comes first, so that the order is the same on all clients.</summary>
    public List<PlayerRootScript> ByScore =>
        [.. All.Where(static fighter => fighter != null).OrderBy(static fighter => fighter.info.id_in_room).Order(PlayerRootScript.ComparerByCrown)];

    /// <summary>The local player's fighter, even while the host still controls it because the player has just reconnected.</summary>
    public PlayerRootScript? LocalFighter => All.Find(static fighter => PlayerRootScript.IsSelf(fighter));

    /// <summary>Whether the fighter is in the local player's team; for spectators, whether it is in team 1.</summary>
    public bool IsInLocalTeam(PlayerRootScript fighter) => LocalFighter is { } own ? own.IsSameTeam(fighter) : fighter.GetTeamId() == 1;

    /// <summary>The teammate, dead or alive; null if there is none.</summary>
    public PlayerRootScript? GetTeammate(PlayerRootScript? fighter) =>
        fighter == null ? null : All.Find(other => other != null && other.info.luuid != fighter.info.luuid && fighter.IsSameTeam(other));

    public PlayerRootScript? GetBySeat(int seat) => All.Find(fighter => fighter != null && fighter.info.id_in_room == seat);

    public PlayerRootScript? FindByUuid(string uuid) => All.Find(fighter => fighter != null && fighter.info.uuid == uuid);

    /// <summary>The next fighter after this seat who meets a condition; after the last seat comes the first. Null if there is none.</summary>
    public PlayerRootScript? FindNext(int seat, Predicate<PlayerRootScript> fits)
    {
        PlayerRootScript? next = null;
        foreach (var fighter in All)
        {
            if (fighter != null && fits(fighter) && (next == null || Distance(fighter) < Distance(next)))
            {
                next = fighter;
            }
        }
        return next;

        int Distance(PlayerRootScript fighter) => fighter.info.id_in_room > seat ? fighter.info.id_in_room - seat : fighter.info.id_in_room + short.MaxValue;
    }

    void ISnapshotPart.WriteTo(MMStream to)
    {
        to.WriteByte((byte)(GameMgr.ins!.BossController?.info.id_in_room ?? 0));
        // Dead runners are left out, since they are revived soon.
        var all = All.FindAll(static fighter => fighter != null && !(fighter.info.isNotAlive && GameMgr.ins!.Rules.Race is not null));
        to.WriteByte((byte)all.Count);
        foreach (var fighter in all)
        {
            to.WriteByte((byte)fighter.info.id_in_room);
            to.WriteInt32(fighter.info.isNotAlive ? 0 : (int)fighter.health.hp);
        }
    }

    void ISnapshotPart.ReadFrom(MMStream from)
    {
        var match = GameMgr.ins!;
        if (GetBySeat(from.ReadByte()) is { } boss)
        {
            // Before the hit points, since the boss and its opponents have more of them.
            ChangeToBossTicker.MakeBoss(boss);
            All.FindAll(fighter => fighter != null && fighter != boss).ForEach(static other => other.ChangeToBossNormal());
        }
        match.Kills.ReplayDeaths(() => ReadHitPoints(from));
        // Doesn't wait until this client has loaded the level: deaths count from now on.
        UpdateAlive();
    }

    private void ReadHitPoints(MMStream from)
    {
        for (var count = from.ReadByte(); count > 0; count--)
        {
            var (fighter, hitPoints) = (GetBySeat(from.ReadByte()), from.ReadInt32());
            if (fighter == null || hitPoints < 0)
            {
                continue;
            }
            if (fighter.info.isNotAlive && hitPoints > 0)
            {
                fighter.health.Revive();
            }
            if (hitPoints < fighter.health.hp)
            {
                SafeInvoker.Call(() => fighter.health.TakeDamageNet(attackerId: 0, hitPoints));
            }
            else
            {
                fighter.health.hp = Math.Min(hitPoints, fighter.health.fullHp);
            }
        }
    }

    /// <summary>Removes fighters that no longer exist.</summary>
    public void RemoveDestroyed()
    {
        All.RemoveAll(static fighter => fighter == null);
        Alive.RemoveAll(static fighter => fighter == null);
    }

    /// <summary>Freezes all fighters, takes away their weapons, and ends the boss form. Called before each level and after the last one.</summary>
    public void Freeze()
    {
        RemoveDestroyed();
        Alive.Clear();
        foreach (var fighter in All)
        {
            if (fighter.flyAble)
            {
                fighter.CancleBoss();
            }
            fighter.health.ResetMaxHealth();
            fighter.aggress.GiveupArm();
            fighter.SetFrozen(true);
        }
    }

    public void ReviveAll()
    {
        RemoveDestroyed();
        All.ForEach(static fighter => fighter.health.Revive());
    }

    /// <summary>Called when the level starts: lets all fighters move, and lists the living ones.</summary>
    public void Release()
    {
        UpdateAlive();
        foreach (var fighter in All)
        {
            fighter.SetFrozen(false);
        }
    }

    private void UpdateAlive()
    {
        RemoveDestroyed();
        Alive.Clear();
        Alive.AddRange(All.Where(static fighter => !fighter.info.isNotAlive));
    }

    /// <summary>Counts a level's win for the winner, ends the winning streaks of all others, and updates the crowns.</summary>
    public void Crown(int kingSeat)
    {
        if (MatchSetup.CurrentMode.HasTeams)
        {
            // Teams have their own count of wins.
            return;
        }
        foreach (var fighter in All)
        {
            var isKing = fighter.info.id_in_room == kingSeat;
            fighter.info.king_ids_num = isKing ? fighter.info.king_ids_num + 1 : 0;
            fighter.info.king_ids_num_total += isKing ? 1 : 0;
            fighter.info.win_level_count += isKing ? 1 : 0;
            fighter.info.SyncKingType();
        }
    }
}
