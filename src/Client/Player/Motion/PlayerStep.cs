namespace PhysicsMisc;

/// <summary>When a walking character last set a foot down.</summary>
[Serializable]
public sealed class PlayerStep : PhysicsBase
{
    /// <summary>Seconds since the last step.</summary>
    [NotCloned]
    public float timeForTick;

    /// <summary>Seconds since the character appeared.</summary>
    [NotCloned]
    public float soundsTick;

    /// <summary>Raised when a foot comes down.</summary>
    public event Action? FootSetDown;

    internal void RaiseFootSetDown() => SafeInvoker.CallAll(FootSetDown);
}
