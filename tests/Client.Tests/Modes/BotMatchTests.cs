/*
 * Plays one level with three bots and the player, lets one fighter kill the rest, and checks his
 * reward and that the next level starts with all four alive at normal speed.
 */
using Client.Match;
using Client.Modes;
using Client.Player;
using Client.Tests.Match;

namespace Client.Tests.Modes;

public sealed class BotMatchTests : GameTest
{
    private static GameMgr Match => GameMgr.ins!;

    [Fact]
    public void The_last_one_standing_is_king_and_the_next_level_comes()
    {
        BotMatchSettings.Next = new(Level: 0, Bots: 3);
        Host.Load("BotMatch");
        Until(() => Match.GameHasStartForMap);
        var first = Match.CurrentLevelIndex;
        Assert.Equal(4, Match.characterWhoIsNotDeath.Count);
        Assert.All(Match.characterAllList, who => Assert.False(who.hipRig.isKinematic));
        Host.Run(1);

        var king = Match.characterAllList[2];
        foreach (var victim in Match.characterAllList.Where(who => who != king).ToArray())
        {
            // The level must go on until the last victim falls.
            Assert.True(Match.GameHasStartForMap);
            victim.health.TakeDamage(king, PlayerHealth.Deadly);
        }

        // No time has passed since the last death, so the level ends within that call.
        Assert.False(Match.GameHasStartForMap);
        // Three kills, and 3 more for winning.
        Assert.Equal(3 + 3, king.info.score);
        Until(() => Match.GameHasStartForMap);
        Assert.NotEqual(first, Match.CurrentLevelIndex);
        Assert.Equal(1, king.info.king_ids_num);
        Assert.Equal(4, Match.characterWhoIsNotDeath.Count);
        Assert.Equal(1, Time.timeScale);
    }
}
