namespace Client.Links;

/// <summary>
/// For lives and clocks that go alike on all machines: one that stood still for a moment has missed some of their time. Where nobody else takes part,
/// time has waited.
/// </summary>
public static class SharedTime
{
    /// <summary>The seconds of this frame.</summary>
    public static float DeltaTime => Time.deltaTime + Missed;

    /// <summary>Those of them in which nothing moved here.</summary>
    public static float Missed => IBattleLink.Live.IsAlone ? 0 : Time.missedDeltaTime;
}
