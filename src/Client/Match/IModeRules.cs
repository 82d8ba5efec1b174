using System.Collections;
using Client.Multiplayer;
using Client.Player;

namespace Client.Match;

/// <summary>
/// The rules of one game mode. Its manager sets itself as <see cref="GameMgr.Rules"/>; by default the last one standing wins a level.
/// </summary>
public interface IModeRules : ISnapshotPart
{
    /// <summary>The local player's rank, in modes where points don't determine it; otherwise null.</summary>
    int? OwnRank => null;

    /// <summary>The number of players, including those who have left, in modes with hearts; otherwise null.</summary>
    int? PlayerNum => null;

    /// <summary>Whether the results have to wait, since the rewards aren't known yet.</summary>
    bool IsWaitingForReward => false;

    /// <summary>All players, the best first, in modes where points don't determine the order; otherwise null.</summary>
    IEnumerable<PlayerInfo>? Ranking => null;

    /// <summary>A player's final score, by which the ranking is ordered.</summary>
    RankingScore GetScore(PlayerInfo info) => new(info.score, -info.death_num);

    /// <summary>The reason why the better of two players with equal points has won.</summary>
    string TieBreakText => "Same score, but fewer falls";

    /// <summary>The minimum points of a winner.</summary>
    int MinPointsToWin => 0;

    /// <summary>Null in modes that aren't races.</summary>
    IRace? Race => null;

    /// <summary>Null in modes without souls.</summary>
    ISouls? Souls => null;

    /// <summary>Each player's lives in duels, where <c>death_num</c> counts the lost ones; null in other modes.</summary>
    int? DuelLives => null;

    /// <summary>Whether a machine boss has won the last level. Players who have won earlier levels can still win the match.</summary>
    bool HasMachineBossWon => false;

    /// <summary>Whether black holes appear; <see cref="FinalHoleDuration"/> says when. Races never have any.</summary>
    bool HasBlackHole => true;

    /// <summary>How many seconds before the end of the match a black hole becomes active; null where black holes end levels that take too long.</summary>
    float? FinalHoleDuration => null;

    /// <summary>Called when a fighter has died, before it is decided who gets the credit.</summary>
    /// <param name="hasLeft">Whether the player has left the match for good.</param>
    void OnDeath(PlayerRootScript victim, bool hasLeft)
    {
    }

    /// <summary>Gives the killer the mode's bonus, and returns it.</summary>
    int AddKillBonus(PlayerRootScript victim, PlayerRootScript killer) => 0;

    /// <summary>Called when a fighter has died, after the death and a kill have been counted.</summary>
    /// <param name="killer">Null if nobody gets the credit.</param>
    /// <param name="hasLeft">Whether the player has left the match for good.</param>
    void OnDeathCounted(PlayerRootScript victim, PlayerRootScript? killer, bool hasLeft)
    {
    }

    /// <summary>Called after one or several deaths at the same time, if the level isn't won yet: decides whether it is over.</summary>
    void EndLevelIfOver()
    {
    }

    /// <summary>Whether the fighter, once dead, can be revived in this level.</summary>
    bool CanBeRevived(PlayerRootScript fighter) => false;

    /// <summary>Called when a player has joined or left, or when their data or scores may have changed.</summary>
    void OnPlayersChanged()
    {
    }

    /// <summary>Called when a level starts, after the scripts have been notified. Not called for players who join it late and only watch.</summary>
    void OnLevelStarted()
    {
    }

    /// <summary>Called when the match ends, before the scripts are notified.</summary>
    void OnMatchEnding()
    {
    }

    /// <summary>Called after the scripts have been notified of the end, before the results are shown.</summary>
    void OnMatchEnded()
    {
    }

    /// <summary>
    /// A coroutine that notifies the scripts of the end of the match and shows the results, in modes that have their own events for this; otherwise null.
    /// </summary>
    IEnumerator? GetResultsCoroutine() => null;

    /// <summary>Called when a player leaves for good, alive or dead, while their character still exists.</summary>
    void OnPlayerLeaving(PlayerRootScript fighter)
    {
    }
}
