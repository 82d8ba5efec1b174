namespace Client.Match;

/// <summary>The events of a race, in which dead runners are revived.</summary>
public interface IRace
{
    /// <summary>Called when a level starts.</summary>
    void GameStart();

    /// <summary>Called when the local player has joined during a level, which they only watch.</summary>
    void OnJoinedRunningRound();

    /// <summary>Called when a runner has died. Returns true if they stay dead until the scripts revive them.</summary>
    bool TryHandleDeath();

    /// <summary>Called when the local player's revival is scheduled, with the real seconds until then.</summary>
    void OnRespawnScheduled(int seconds);

    /// <summary>Called when a runner has been revived.</summary>
    void OnRespawned();
}
