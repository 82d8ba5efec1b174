using System.Diagnostics;
using Client.Data;
using Client.Match;
using Client.Modes;
using Client.Net;
using Client.Player;
using Server;
using Wire;

namespace Tournament;

/// <summary>
/// Several processes play one match through a server, in real time, and one of them may leave. All that play to the end have to report the same ranking, and
/// if nobody leaves, also the same hits.
/// </summary>
public static class NetworkMatchTest
{
    private const int FramesPerSecond = 50;
    private const float LingerSeconds = 3;
    private const int RejoinDelayMilliseconds = 2000;
    private const long FirstPlayerId = 1_000_001;

    /// <summary>Returns the report of each process.</summary>
    /// <param name="leaveAfter">The number of seconds after which the first player, who is usually the host, leaves; 0 for never.</param>
    /// <param name="line">The bad connection to simulate, like "100,30,5".</param>
    /// <param name="level">The only level of the match; 0 for as many as there is time for.</param>
    public static IEnumerable<string> Play(BattleEntryMode mode, float leaveAfter, Func<string[], Process> start, string line = "0", int level = 0)
    {
        var table = new ConfigScene();
        TextRecord.Read("Config/ConfigScene.asset", table);
        using var server = GameServer.Start(new ServerOptions
        {
            WebPort = 0, BattlePort = 0, GatewayPort = 0, ChatPort = 0, PluginPort = 0, PluginLogPort = 0, Levels = GameLevels.GetServerLevels(table),
            SimulatedConditions = NetworkConditions.Parse(line),
        });
        var people = mode == BattleEntryMode.T1MeleePK ? 2 : 3;
        var bots = GameModes.Find(mode)!.Seats - people;
        var room = server.Rooms.Reserve(new RoomReservation(mode,
            [.. Enumerable.Range(0, people).Select(static i => new PlannedSeat(FirstPlayerId + i)),
                .. Enumerable.Range(0, bots).Select(static i => new PlannedSeat(1 + i, IsBot: true))])
        {
            TimeLimit = TimeSpan.FromSeconds(75), Levels = level == 0 ? null : [level], MaxLevels = level == 0 ? 0 : 1,
        })!;
        var peers = room.Seats.Where(static seat => !seat.IsBot).Select(seat => Start(seat, seat.Id == 1 ? leaveAfter : 0)).ToList();
        if (leaveAfter > 0)
        {
            yield return WaitForReport(peers[0]);
            peers.RemoveAt(0);
            // In modes that allow it, the first one comes back a moment later.
            Thread.Sleep(RejoinDelayMilliseconds);
            if (server.Rooms.RequestSeat(room.Vid, FirstPlayerId, out var rejoinedRoom) == SeatResult.Granted)
            {
                peers.Add(Start(rejoinedRoom!.Seats.First(static seat => seat.Id == 1), 0));
            }
        }
        foreach (var peer in peers)
        {
            yield return WaitForReport(peer);
        }

        Process Start(ReservedSeat seat, float leaveAfter) => start(
            ["peer", $"{(int)mode}", $"{server.Options.BattlePort}", room.Rid, $"{seat.Token}", $"{seat.Uuid}", $"{people}", $"{bots}", $"{leaveAfter}", line]);
    }

    private static string WaitForReport(Process peer)
    {
        using (peer)
        {
            return peer.StandardOutput.ReadToEnd().Trim();
        }
    }

    /// <summary>Runs one of the players. The fighter is controlled like a bot.</summary>
    public static string RunPlayer(BattleEntryMode mode, int port, string room, int token, long uuid, int people, int bots, float leaveAfter, string line)
    {
        SocketClient.SimulatedConditions = NetworkConditions.Parse(line);
        using var host = new HeadlessHost((int)uuid);
        DevConfig._ParkourRoundNum = 2;
        StaticData.SetUUID($"{uuid}");
        (StaticData.name, StaticData.battle_name) = ($"P{uuid % 10}", $"P{uuid % 10}");
        StaticData.ClearAIData();
        for (var i = 0; i < bots; i++)
        {
            StaticData.SetAIData(people + 1 + i, uuid: 1 + i, base_info_head_type: 0, $"B{i}", $"B{i}", base_info_sex: 0, base_info_lv: 1,
                battle_season_t1_score: 0, base_achieve: "", base_info_color_id: (byte)(i + 1), is_skin_temp: false, skinIdsJson: "", aiIndex: 1);
        }
        PublicData.SetBaseData("127.0.0.1", port, room, vid: "", token);
        MatchSetup.Next = MatchSetup.ForRoom(room: "", GameModes.Find(mode)!);
        host.Load("GameLobby");
        var localBotController = new LocalBotController();
        var (fighters, hits) = (new HashSet<PlayerRootScript>(), new List<string>());
        var clock = Stopwatch.StartNew();
        for (var frame = 0; clock.Elapsed.TotalSeconds < 240 && (leaveAfter == 0 || clock.Elapsed.TotalSeconds < leaveAfter); frame++)
        {
            host.RunFrames(1, 1f / FramesPerSecond);
            if (GameMgr.ins is not { has_run_game_round_over: false })
            {
                break;
            }
            foreach (var fighter in GameMgr.ins.characterAllList.Where(fighters.Add))
            {
                fighter.health.Hurt += _ => hits.Add($"{fighter.info.base_info_name}={fighter.health.hp}");
            }
            localBotController.Move();
            var aheadSeconds = (frame + 1.0) / FramesPerSecond - clock.Elapsed.TotalSeconds;
            Thread.Sleep(TimeSpan.FromSeconds(Math.Max(0, aheadSeconds)));
        }
        if (leaveAfter > 0 || GameMgr.ins is not { } game)
        {
            return "left";
        }
        // Results are shown a moment later: by then, those of the host have arrived. Slower clients still see everybody.
        for (var frame = 0; frame < LingerSeconds * FramesPerSecond; frame++)
        {
            host.RunFrames(1, 1f / FramesPerSecond);
            Thread.Sleep(1000 / FramesPerSecond);
        }
        var order = game.Rules.Ranking ?? game.characterAllList.Select(static fighter => fighter.info).OrderDescending(PlayerInfo.CompareScoreDeathUUID);
        var ranking = string.Join(' ', order.Select(static info =>
            $"{info.luuid}:{info.base_info_name}:{info.score}{(ParkourGameMgr.ins?.GetTotalTime(info.uuid) is { } time ? $":{time:0.0}s" : "")}"));
        return $"{ranking}, hit points after each hit: {string.Join(' ', hits)}";
    }
}
