namespace PhysicsMisc;

/// <summary>When a walking character last set a foot down.</summary>
[Serializable]
public sealed class PlayerStep : PhysicsBase
{
    [NotCopied]
    public float timeForTick;

    [NotCopied]
    public float soundsTick;

    /// <summary>A foot came down here.</summary>
    public event Action<Vector3>? Stepped;

    internal void Tell(Vector3 place) => Stepped?.Invoke(place);
}
