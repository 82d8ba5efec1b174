namespace Client.Presentation;

/// <summary>Like <see cref="FollowPosition"/>, but in Update instead of LateUpdate. With limits it doesn't follow, but only stays within them.</summary>
public sealed class FollowPositionUpdate : ScriptBehaviour
{
    public Transform? target;

    /// <summary>Sets the local position instead of the world position.</summary>
    public bool local;

    /// <summary>The lowest z and y; (0, 0) for no limits.</summary>
    public Vector2 cap;

    /// <summary>The highest z and y.</summary>
    public Vector2 capTop;

    protected override void Update()
    {
        if (target != null)
        {
            FollowMover.Apply(transform, target, local, cap, capTop);
        }
    }
}
