/*
 * Brings a player who joins late up to date with a running race. WriteTo and ReadFrom must handle
 * the same fields in the same order, since nothing in the stream labels them. Round number, clock
 * and standings apply at once, while checkpoints and finishers wait for the level to load.
 */
using Client.Match;
using Client.Multiplayer;

namespace Client.Modes;

/// <summary>The part of a snapshot for latecomers that describes a race.</summary>
internal static class RaceSnapshot
{
    /// <summary>No round lasts longer.</summary>
    private const float MaxSeconds = 3600;

    public static void WriteTo(MMStream to, RaceRounds rounds)
    {
        // Once a round is closed, RoundNumber is already that of the next one, though the level still runs.
        to.WriteByte((byte)(rounds.IsClosed && GameMgr.ins is { GameHasStartForMap: true } ? rounds.RoundNumber - 1 : rounds.RoundNumber));
        to.WriteFloat(rounds.Clock.Seconds);
        rounds.Standings.WriteTo(to);
        var runnersWithCheckpoint = GameMgr.ins!.characterAllList.FindAll(static fighter => fighter != null && fighter.info.parkour_revive_point_id > 0);
        to.WriteByte((byte)runnersWithCheckpoint.Count);
        foreach (var fighter in runnersWithCheckpoint)
        {
            to.WriteByte((byte)fighter.info.id_in_room);
            to.WriteInt32(fighter.info.parkour_revive_point_id);
        }
    }

    public static void ReadFrom(MMStream from, RaceRounds rounds, RunnersAtFinish runnersAtFinish)
    {
        rounds.RoundNumber = Math.Max(1, (int)from.ReadByte());
        // NaN fails this test too; the clock then keeps its own time.
        if (from.ReadFloat() is var time and >= 0 and < MaxSeconds)
        {
            rounds.Clock.Start(time);
        }
        rounds.Standings.ReadFrom(from, GameMgr.ins!.characterAllList);
        for (var count = from.ReadByte(); count > 0; count--)
        {
            // Read here rather than in the callback, so that the stream moves on to the next
            // entry.
            var (seat, checkpoint) = (from.ReadByte(), from.ReadInt32());
            MultiPlayerMgr.ins!.LateJoin.RunWhenLoaded(_ => GameMgr.ins?.Players.GetBySeat(seat)?.info.parkour_revive_point_id = checkpoint);
        }
        MultiPlayerMgr.ins!.LateJoin.RunWhenLoaded(_ =>
        {
            var rank = 0;
            // Missing runners have time 0, so ranks count arrivals alone, fastest first.
            foreach (var result in rounds.Standings.RoundResults.Where(static result => result.time > 0))
            {
                result.who.info.num_final_point = ++rank;
                runnersAtFinish.Add(result.who, rank);
                // Repeated calls change nothing. The countdown starts at full length, as the
                // snapshot doesn't hold the remaining seconds.
                rounds.StartFinalCountdown();
            }
        });
    }
}
