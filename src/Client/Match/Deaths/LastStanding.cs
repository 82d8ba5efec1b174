using System.Collections;
using Client.Player;

namespace Client.Match;

/// <summary>Everyone for themselves: the dead are out until the next level, and the last one standing wins this one.</summary>
internal sealed class LastStanding(GameMgr match) : IModeRules
{
    public void AfterDeath(PlayerRootScript victim, PlayerRootScript? hero, bool hasLeft) => match.StartCoroutine(Judge());

    private IEnumerator Judge()
    {
        // Where the last two fall at once, nobody has won.
        yield return new WaitForFixedUpdate();
        if (match.IsContested && match.Players.Alive.Count <= match.LeftPlayerToStartNextGame)
        {
            DecideLevel();
        }
    }

    private void DecideLevel()
    {
        match.LeftPlayerToStartNextGame = 1;
        match.Announcer.LevelEnds();
        var king = match.Players.Alive.FirstOrDefault();
        match.KingOfNormalBattle(king);
        IBots.Live?.LevelIsWon(king);
        match.Levels.AskForNext(king == null ? 0 : king.info.id_in_room);
    }
}
