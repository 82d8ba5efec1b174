namespace Client.Multiplayer;

/// <summary>
/// Time for lifetimes and clocks that have to agree on all machines: it includes what this machine has missed while it stood still. If no other machine
/// takes part, nothing was missed.
/// </summary>
public static class SharedTime
{
    /// <summary>The seconds of this frame.</summary>
    public static float DeltaTime => Time.deltaTime + MissedTime;

    /// <summary>Those of them in which the game stood still here.</summary>
    public static float MissedTime => IBattleConnection.Live.IsAlone ? 0 : Time.missedDeltaTime;
}
