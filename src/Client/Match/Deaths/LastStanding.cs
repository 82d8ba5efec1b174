using System.Collections;
using Client.Player;

namespace Client.Match;

/// <summary>Everyone for themselves: the dead are out until the next level, and the last one standing wins this one.</summary>
internal sealed class LastStanding(GameMgr match) : IModeRules
{
    /// <summary>Somebody has fallen, and others may fall in the same moment: where the last two do, nobody has won.</summary>
    private bool _mustJudge;

    public void AfterDeath(PlayerRootScript victim, PlayerRootScript? hero, bool hasLeft)
    {
        _mustJudge = true;
        match.StartCoroutine(JudgeLater());
    }

    // Other machines may hear of the last death and of what comes next at once.
    public void LevelEnds() => Judge();

    public void MatchEnds() => Judge();

    private IEnumerator JudgeLater()
    {
        yield return new WaitForFixedUpdate();
        Judge();
    }

    private void Judge()
    {
        if (_mustJudge && match.IsContested && match.Players.Alive.Count <= match.LeftPlayerToStartNextGame)
        {
            DecideLevel();
        }
        _mustJudge = false;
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
