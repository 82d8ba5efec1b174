using System.Collections;
using Client.Multiplayer;
using Client.Player;

namespace Client.Match;

/// <summary>
/// The rules of one game mode. Its manager sets itself as <see cref="GameMgr.Rules"/>; without one the last one standing wins a level.
/// </summary>
public interface IModeRules : ISnapshotPart
{
    /// <summary>The local player's place, in modes where points don't decide it; null in others.</summary>
    int? OwnRank => null;

    /// <summary>The number of players, in modes where those who have left count, too; null in others.</summary>
    int? PlayerNum => null;

    /// <summary>True while the result can't be shown because the server hasn't answered yet.</summary>
    bool IsWaitingForReward => false;

    /// <summary>Everybody, the best first, in modes where points don't decide it; null in others.</summary>
    IEnumerable<PlayerInfo>? Ranking => null;

    /// <summary>What decides a player's place in the end, in the order of the ranking.</summary>
    RankingScore GetScore(PlayerInfo info) => new(info.score, -info.death_num);

    /// <summary>Why the better of two players with equal points has won.</summary>
    string TieBreakText => "Same score, but fewer falls";

    /// <summary>The points that it takes at least to be the winner.</summary>
    int MinPointsToWin => 0;

    /// <summary>Null in modes that aren't races.</summary>
    IRace? Race => null;

    /// <summary>Null in modes without souls.</summary>
    ISouls? Souls => null;

    /// <summary>How often a player may die, in modes where that decides; null in others.</summary>
    int? Lives => null;

    /// <summary>None of the players has won the match, so that there is nobody to cheer.</summary>
    bool HasMachineWon => false;

    /// <summary>True if a black hole ends levels that would never end.</summary>
    bool HasBlackHole => true;

    /// <summary>Seconds before the end of the match in which there is a black hole; null in modes where it ends levels that last too long.</summary>
    float? BlackHoleTime => null;

    /// <summary>Called when somebody has died in a room, before it is clear who gets the credit.</summary>
    /// <param name="hasLeft">The player has left the match and doesn't come back.</param>
    void OnDeath(PlayerRootScript victim, bool hasLeft)
    {
    }

    /// <summary>Gives the hero what a kill brings in addition to the usual points, and returns it.</summary>
    int AddKillBonus(PlayerRootScript victim, PlayerRootScript hero) => 0;

    /// <summary>Called when somebody has died in a room, after the kill has been counted.</summary>
    /// <param name="hero">Null if nobody gets the credit.</param>
    /// <param name="hasLeft">The player has left the match and doesn't come back.</param>
    void OnKillCounted(PlayerRootScript victim, PlayerRootScript? hero, bool hasLeft)
    {
    }

    /// <summary>Called when all who have died in the same moment are known. Nobody has won the level yet.</summary>
    void DecideLevel()
    {
    }

    /// <summary>True if the dead fighter isn't out, but will be revived.</summary>
    bool WillRevive(PlayerRootScript fighter) => false;

    /// <summary>Called when somebody has joined or left, or more is known about them.</summary>
    void OnPlayersChanged()
    {
    }

    /// <summary>Called when everybody may move, after the scripts have been informed.</summary>
    void OnLevelStarted()
    {
    }

    /// <summary>Called when the server has ended the match.</summary>
    void OnMatchEnding()
    {
    }

    /// <summary>Called after the scripts have been informed about the end, before the results are shown.</summary>
    void OnMatchEnded()
    {
    }

    /// <summary>
    /// A coroutine that informs the scripts about the end of the match and shows the results, in modes that have their own events for this; null in others.
    /// </summary>
    IEnumerator? ShowResults() => null;

    /// <summary>Called when somebody leaves for good, alive or dead, while their character still exists.</summary>
    void OnPlayerLeaving(PlayerRootScript fighter)
    {
    }
}
