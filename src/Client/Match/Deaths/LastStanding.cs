namespace Client.Match;

/// <summary>The rules of a free-for-all: dead fighters are out until the next level, and the last one standing wins the current level.</summary>
internal sealed class LastStanding(GameMgr match) : IModeRules
{
    public void EndLevelIfOver()
    {
        if (match.Players.Alive.Count > match.LeftPlayerToStartNextGame)
        {
            return;
        }
        // A number that a script has set only applies to one level.
        match.LeftPlayerToStartNextGame = 1;
        match.Announcer.OnLevelEnded();
        var king = match.Players.Alive.FirstOrDefault();
        match.KingOfNormalBattle(king);
        IBots.Live?.OnLevelEnded(king);
        match.Levels.RequestNext(king == null ? 0 : king.info.id_in_room);
    }
}
