using Client.Data;
using Client.Multiplayer;
using Client.Player;
using Wire.Battle;

namespace Client.Match;

/// <summary>
/// The host's snapshot of the match. All clients take over its points and deaths, since their simulations may differ. Clients that have just joined, have
/// loaded the level late, or have played on alone without a connection, take over the rest, too. Broken objects, weapons and the names of players who have
/// left come from the server.
/// </summary>
internal static class MatchSnapshot
{
    public static void Send(GameMgr match)
    {
        if (!IBattleConnection.Live.IsHost)
        {
            return;
        }
        using var records = new MMStream();
        // Deaths decide between players with equal points, but latecomers haven't seen all of them. So the order of the records tells who is better.
        var all = match.Players.Infos.OrderDescending(PlayerInfo.CompareScoreDeathUUID).ToList();
        records.WriteByte((byte)all.Count);
        for (var index = 0; index < all.Count; index++)
        {
            var info = all[index];
            info.SnapshotRank = index;
            records.WriteByte((byte)info.id_in_room);
            info.WriteStatistics(records);
        }
        if (MatchSetup.CurrentMode.HasTeams)
        {
            records.WriteInt32(match.team1Score);
            records.WriteInt32(match.team2Score);
        }
        all.ForEach(info => records.WriteInt32(info.death_num));
        foreach (var part in GetParts(match))
        {
            part.WriteTo(records);
        }
        IBattleConnection.Live.Send(new HostSnapshot(records.Written.ToArray()));
        // The messages about spawned objects that didn't fit into the snapshot.
        MultiPlayerMgr.ins!.Spawns.SendAdditional();
    }

    public static void Apply(GameMgr match, HostSnapshot hostSnapshot)
    {
        if (IBattleConnection.Live.IsHost)
        {
            return;
        }
        using var records = new MMStream(hostSnapshot.Records, hostSnapshot.Records.Length);
        var all = new PlayerRootScript?[records.ReadByte()];
        for (var index = 0; index < all.Length; index++)
        {
            if ((all[index] = match.Players.GetBySeat(records.ReadByte())) is { } fighter)
            {
                fighter.info.SnapshotRank = index;
                fighter.info.ReadStatistics(records);
            }
            else
            {
                records.Skip(PlayerInfo.STATISTICS_PACK_TOTAL_SIZE);
            }
        }
        var lateJoin = MultiPlayerMgr.ins!.LateJoin;
        if (MatchSetup.CurrentMode.HasTeams)
        {
            // Zero points are only news for a client that doesn't know the score yet.
            var minScore = lateJoin.AwaitsSnapshot ? 0 : 1;
            match.team1Score = records.ReadInt32() is var first && first >= minScore ? first : match.team1Score;
            match.team2Score = records.ReadInt32() is var second && second >= minScore ? second : match.team2Score;
        }
        foreach (var fighter in all)
        {
            // Deaths decide between players with equal points; this client needs them if it becomes the host.
            if (records.Readable(sizeof(int)) && records.ReadInt32() is var deaths && fighter is not null)
            {
                fighter.info.death_num = deaths;
            }
        }
        lateJoin.AwaitsAdditionalSpawns = lateJoin.AwaitsSnapshot && records.Readable(1);
        if (lateJoin.AwaitsAdditionalSpawns)
        {
            lateJoin.AwaitsSnapshot = false;
            // The scene's extension adds the rules that read a part of the snapshot.
            match.ext.Alive()?.AddRules();
            foreach (var part in GetParts(match))
            {
                part.ReadFrom(records);
            }
            // Fighters stay frozen while they still fly to the level, or while the results are shown.
            if (match is { GameHasStartForMap: true, has_run_game_round_over: false })
            {
                match.Levels.ContinueLevel();
            }
        }
        match.ScoreNotifier.NotifyAll();
        if (match.has_run_game_round_over)
        {
            match.Reports.ReportResult();
            match.Reports.ReportDailyTasks();
        }
    }

    private static ISnapshotPart[] GetParts(GameMgr match) => [match.Players, match.BlackHoles, match.Rules, MultiPlayerMgr.ins!.Spawns];
}
