/*
 * Checks how kills turn into scores, crowns and statistics, without a real fight. The constructor
 * sets up a match and two fighters, and the tests set lastTakeDamager by hand before they report a
 * kill to the match's Score. Kills depend on time, so the seconds run between the calls are part
 * of each case.
 */
using Client.Match;
using Client.Player;

namespace Client.Tests.Player;

public sealed class ScoreTests : FighterTest
{
    private readonly GameMgr _match;
    private readonly PlayerRootScript _killer;
    private readonly PlayerRootScript _victim;

    public ScoreTests()
    {
        _match = new GameObject("Match").AddComponent<GameMgr>();
        _killer = CreateFighter(Vector3.zero);
        _victim = CreateFighter(new Vector3(0, 0, 3));
    }

    [Fact]
    public void KillCountsOnlySoonAfterHit()
    {
        // Nobody has hit the victim yet, so there is no kill to credit.
        Assert.Null(_match.Score.RecordKill(_killer.info, _victim));
        _victim.lastTakeDamager = _killer;
        // The victim was hit, but by somebody else than the player who is credited here.
        Assert.Null(_match.Score.RecordKill(_victim.info, _victim));
        // The hit counts for about three seconds: a kill is accepted after 2.9 and refused after
        // 3.1.
        RunSeconds(2.9f);
        Assert.NotNull(_match.Score.RecordKill(_killer.info, _victim));
        RunSeconds(0.2f);
        Assert.Null(_match.Score.RecordKill(_killer.info, _victim));
        // The refused calls must not have changed the numbers.
        Assert.Equal((1, 1), (_killer.info.kill_num, _killer.info.score));
    }

    [Fact]
    public void KillsEarnCrownsAndMultiKillsAreCounted()
    {
        // A second kill after 7 seconds continues the series, but one after 10 seconds starts
        // again at 1, and the series of two then counts as finished.
        foreach (var (seconds, multiKill, finishedMultiKills) in new[] { (1, 1, 0), (7, 2, 0), (10, 1, 1) })
        {
            RunSeconds(seconds);
            // The pauses outlast the earlier hit, so each kill needs a new one.
            _victim.lastTakeDamager = _killer;
            Assert.NotNull(_match.Score.RecordKill(_killer.info, _victim));
            Assert.Equal((multiKill, finishedMultiKills), (_killer.info.continue_kill_num, _killer.info.continue_kill2more_num));
        }
        Assert.Equal(KingType.Red1, _killer.info.king_type);
        _killer.info.king_ids_num = 2;
        _killer.info.SyncKingType();
        Assert.Equal(KingType.Purple3, _killer.info.king_type);

        // Killing a fighter with a crown is worth more.
        _killer.lastTakeDamager = _victim;
        _match.Score.RecordKill(_victim.info, _killer);
        _match.Score.RecordDeath(_killer.info);
        // The kill is worth 3 points here, compared with 1 for a victim without a crown. The death
        // also lowers the crown from Purple3 to Gold2.
        Assert.Equal((3, KingType.Gold2, 1), (_victim.info.score, _killer.info.king_type, _killer.info.death_num));
    }

    [Fact]
    public void StatisticsRoundTripOnlyForSamePlayer()
    {
        (_killer.info.luuid, _killer.info.score, _killer.info.king_ids_num_total) = (77, 5, 3);
        using var msg = new MMStream();
        _killer.info.WriteStatistics(msg);
        Assert.Equal(PlayerInfo.STATISTICS_PACK_TOTAL_SIZE, msg.Length);

        _victim.info.ReadStatistics(msg);
        // Statistics of another player are skipped, not left unread: the reader moves past the
        // whole pack, so whatever follows in the stream stays aligned.
        Assert.Equal((0, PlayerInfo.STATISTICS_PACK_TOTAL_SIZE), (_victim.info.score, msg.read_pos));
        msg.ResetReader();
        _victim.info.luuid = 77;
        _victim.info.ReadStatistics(msg);
        Assert.Equal((5, 3), (_victim.info.score, _victim.info.king_ids_num_total));
    }
}
