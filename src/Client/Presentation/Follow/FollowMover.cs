namespace Client.Presentation;

/// <summary>Moves a follower to its target. If low isn't zero, it only keeps the follower between low and high; their x applies to z.</summary>
internal static class FollowMover
{
    public static void Apply(Transform follower, Transform target, bool usesLocalPosition, Vector2 low, Vector2 high)
    {
        if (low != Vector2.zero)
        {
            var position = follower.position;
            position.y = Mathf.Clamp(position.y, low.y, high.y);
            position.z = Mathf.Clamp(position.z, low.x, high.x);
            follower.position = position;
        }
        else if (usesLocalPosition)
        {
            follower.localPosition = target.position;
        }
        else
        {
            follower.position = target.position;
        }
    }
}
