namespace Client.Presentation;

/// <summary>As <see cref="FollowPosition"/>, but before the late part of the frame, and with a range that templates can set.</summary>
public sealed class FollowPositionUpdate : ScriptBehaviour
{
    public Transform? target;

    /// <summary>Takes the place as a local one.</summary>
    public bool local;

    /// <summary>The lowest z and y.</summary>
    public Vector2 cap;

    /// <summary>The highest z and y.</summary>
    public Vector2 capTop;

    protected override void Update()
    {
        if (target != null)
        {
            FollowedPlace.Apply(transform, target, local, cap, capTop);
        }
    }
}
