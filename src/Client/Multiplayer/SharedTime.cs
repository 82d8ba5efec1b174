namespace Client.Multiplayer;

/// <summary>
/// Time for lifetimes and timers that have to agree on all clients: it includes what this client has missed while the game stood still here. Without other
/// clients, nothing counts as missed.
/// </summary>
public static class SharedTime
{
    /// <summary>The duration of this frame in seconds.</summary>
    public static float DeltaTime => Time.deltaTime + MissedTime;

    /// <summary>The part of this frame in which the game stood still on this client.</summary>
    public static float MissedTime => IBattleConnection.Live.IsAlone ? 0 : Time.missedDeltaTime;
}
