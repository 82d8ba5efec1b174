/*
 * Builds teams by hand in a solo match, by adding TeamKeeper components with ids, and checks team
 * lookup and revival through AGameMgr.
 */
using Client.Data;
using Client.Match;
using Client.Modes;
using Client.Player;

namespace Client.Tests.Modes;

public sealed class TeamTests : GameTest
{
    [Fact]
    public void RevivedTeammateDropsInAndIsListedOnce()
    {
        MatchSetup.Next = new(Level: 1, Bots: 3);
        Game.Load("GameLobby");
        RunUntil(() => GameMgr.ins is { GameHasStartForMap: true });
        Game.Run(1);
        var match = GameMgr.ins!;
        var (first, second, rival) = (match.characterAllList[0], match.characterAllList[2], match.characterAllList[1]);
        first.gameObject.AddComponent<TeamKeeper>();
        second.gameObject.AddComponent<TeamKeeper>();
        // Two fighters whose keepers have no id yet don't count as a team.
        Assert.False(first.IsSameTeam(second));
        first.teamHolder!.id = second.teamHolder!.id = 1;
        rival.gameObject.AddComponent<TeamKeeper>().id = 2;
        Assert.Equal(second, AGameMgr.GetTeamMember(first));
        Assert.Null(AGameMgr.GetTeamMember(rival));

        var teamRules = match.gameObject.AddComponent<TeamRules>();
        second.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        teamRules.RelivePlayerHelper(second, new Vector3(0, 2, 1));
        // A repeated revival mustn't list the fighter twice.
        teamRules.RelivePlayerHelper(second, new Vector3(0, 2, 1));
        Assert.Single(match.characterWhoIsNotDeath, second);
        // The fighter starts three units above the requested height of 2.
        Assert.InRange((second.hipRig.position - new Vector3(0, 5, 1)).magnitude, 0, 0.01f);

        second.info.isNotAlive = true;
        teamRules.RelivePlayerHelper(second, new Vector3(0, float.NaN, 0));
        // An invalid position is refused, so the fighter stays dead and its body remains under
        // physics.
        Assert.True(second.info.isNotAlive);
        Assert.False(second.hipRig.isKinematic);
    }

    /// <summary>
    /// Adds nothing, and only makes the inherited revival usable as a component.
    /// </summary>
    private sealed class TeamRules : AGameMgr;
}
