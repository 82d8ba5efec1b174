namespace Client.Presentation;

/// <summary>Moves a follower to its target, or keeps it within a range.</summary>
internal static class FollowMover
{
    public static void Apply(Transform follower, Transform target, bool isLocal, Vector2 low, Vector2 high)
    {
        if (low != Vector2.zero)
        {
            var own = follower.position;
            own.y = Mathf.Clamp(own.y, low.y, high.y);
            own.z = Mathf.Clamp(own.z, low.x, high.x);
            follower.position = own;
        }
        else if (isLocal)
        {
            follower.localPosition = target.position;
        }
        else
        {
            follower.position = target.position;
        }
    }
}
