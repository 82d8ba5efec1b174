namespace Client.Presentation;

/// <summary>
/// Stays where another object is: the source of a fighter's voice stays at the hip. If a range is set, it doesn't follow, but is only kept within the range.
/// </summary>
public sealed class FollowPosition : ScriptBehaviour
{
    public Transform? transformFollowed;

    /// <summary>Uses the target's position as a local one.</summary>
    public bool notUseWorld;

    /// <summary>The lowest z and y.</summary>
    [NotCloned]
    public Vector2 range;

    /// <summary>The highest z and y.</summary>
    [NotCloned]
    public Vector2 rangeLimit;

    protected override void LateUpdate()
    {
        if (transformFollowed != null)
        {
            FollowMover.Apply(transform, transformFollowed, notUseWorld, range, rangeLimit);
        }
    }
}
