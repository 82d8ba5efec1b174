using System.Collections;
using Client.Links;
using Client.Player;

namespace Client.Match;

/// <summary>
/// The rules of one game mode. Its manager sets itself as <see cref="GameMgr.Rules"/>; without one the last one standing wins a level.
/// </summary>
public interface IModeRules : IPicturePart
{
    /// <summary>The place of the player here where points don't decide it; null otherwise.</summary>
    int? OwnPlace => null;

    /// <summary>How many have played, where those who left count too; null otherwise.</summary>
    int? PlayerNum => null;

    /// <summary>The result isn't shown before the server has answered.</summary>
    bool IsWaitingForReward => false;

    /// <summary>Everybody, the best first, where points don't decide it; null otherwise.</summary>
    IEnumerable<PlayerInfo>? Ranking => null;

    /// <summary>What counts for somebody in the end, in the order of the ranking.</summary>
    Merit MeritOf(PlayerInfo info) => new(info.score, -info.death_num);

    /// <summary>How the better of two with as many points has won.</summary>
    string SecondMerit => "Same score, but fewer falls";

    /// <summary>With fewer points nobody is the winner.</summary>
    int LeastToWin => 0;

    /// <summary>Null where nobody runs for a finish line.</summary>
    IRace? Race => null;

    /// <summary>Null where the fallen leave none.</summary>
    ISouls? Souls => null;

    /// <summary>How often one may die where that decides; null elsewhere.</summary>
    int? Lives => null;

    /// <summary>None of the players has won the match, so that there is nobody to cheer.</summary>
    bool HasMachineWon => false;

    /// <summary>Levels that would never end are ended by it.</summary>
    bool HasBlackHole => true;

    /// <summary>Seconds before the match's end in which the black hole rages; null where it ends levels that last too long.</summary>
    float? BlackHoleTime => null;

    /// <summary>Somebody has died in a room; nobody has the credit for it yet.</summary>
    /// <param name="hasLeft">The player has left the match and doesn't come back.</param>
    void SomeoneFell(PlayerRootScript victim, bool hasLeft)
    {
    }

    /// <summary>What a kill brings beside the usual points. The hero has got them then.</summary>
    int Reward(PlayerRootScript victim, PlayerRootScript hero) => 0;

    /// <summary>Somebody has died in a room, and the kill is counted.</summary>
    /// <param name="hero">Null when it is nobody's merit.</param>
    /// <param name="hasLeft">The player has left the match and doesn't come back.</param>
    void AfterDeath(PlayerRootScript victim, PlayerRootScript? hero, bool hasLeft)
    {
    }

    /// <summary>The same, when all are known who have died in that moment. Nobody has won the level yet.</summary>
    void JudgeLevel()
    {
    }

    /// <summary>The fighter is dead, but not out.</summary>
    bool ComesBack(PlayerRootScript fighter) => false;

    /// <summary>Somebody has come or gone, or is better known now.</summary>
    void PlayersChanged()
    {
    }

    /// <summary>Everybody may move, and the scripts know it.</summary>
    void LevelBegins()
    {
    }

    /// <summary>The server has ended the match.</summary>
    void MatchEnds()
    {
    }

    /// <summary>The scripts know it, and the results are still open.</summary>
    void MatchHasEnded()
    {
    }

    /// <summary>
    /// A task that tells the scripts of the end of the match and shows the results, where they hear of them in their own way; null elsewhere.
    /// </summary>
    IEnumerator? ShowResults() => null;

    /// <summary>Somebody leaves for good, alive or dead; their character is still there.</summary>
    void SomeoneLeaves(PlayerRootScript fighter)
    {
    }
}
