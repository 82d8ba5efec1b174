namespace Client.Ai;

/// <summary>Keeps a bot from walking off the ground.</summary>
/// <param name="care">The chance that the bot watches its step, from 0 to 1.</param>
public sealed class LedgeAvoidance(MotionState motion, float care)
{
    private const float AttentionInterval = 0.5f;

    /// <summary>The minimum distance from an edge at which bots stand.</summary>
    private const float MinEdgeDistance = 0.8f;

    /// <summary>Extra ground in front of an edge, on which bots come to rest. Without it they would have to turn back again and again, and jitter.</summary>
    private const float StopMargin = 0.5f;

    /// <summary>The deepest step that bots take down without following a route.</summary>
    private const float MaxStepDown = 2.5f;

    /// <summary>Seconds for which the bot slides on after it has released the stick.</summary>
    private const float StopTime = 0.2f;
    private const float StopTimeOnIce = 1;

    private double _attentionEnd;
    private bool _isAttentive;

    private static LevelNavigation Navigation => LevelNavigation.Current;

    /// <summary>Whether the bot watches its step at present.</summary>
    private bool IsAttentive
    {
        get
        {
            if (Time.time > _attentionEnd)
            {
                _attentionEnd = Time.time + AttentionInterval;
                _isAttentive = Random.value < care;
            }
            return _isAttentive;
        }
    }

    public bool CanGo(int direction) => direction == 0 || !IsAttentive || IsSafe(direction);

    /// <summary>Whether there is enough ground ahead for the bot to stop on.</summary>
    /// <param name="speed">The speed that the bot is about to have.</param>
    /// <param name="extraGround">The length of additional ground that is required.</param>
    public bool IsSafe(int direction, float speed = 0, float extraGround = 0)
    {
        var height = motion.Feet;
        speed = Math.Max(speed, motion.Speed * direction);
        var last = Navigation.Grid.ColumnAt(motion.Z + direction * (0.6f + extraGround + (motion.IsOnIce ? StopTimeOnIce : StopTime) * speed));
        for (var column = motion.Column; column != last + direction; column += direction)
        {
            if (FindGround(column, height) is not { } ground)
            {
                return false;
            }
            height = ground.Height;
        }
        return true;
    }

    /// <summary>
    /// The direction to the edge that the bot hangs on, or to safe ground nearby if the bot can't stand here, for example under a deadly beam; otherwise 0.
    /// </summary>
    public int GetDirectionToSafety()
    {
        // Ground above the feet in the bot's own column is no edge that the bot hangs on: the bot lies on it.
        if (Navigation.Routes.FindFoothold(motion.Z, motion.Feet) is { } hold && hold.Height > motion.Feet + 0.5f && hold.Column != motion.Column)
        {
            return Math.Sign(hold.Column - motion.Column);
        }
        for (var offset = 0f; offset < 3; offset += NavigationGrid.ColumnWidth)
        {
            if (HasGround(-offset) || HasGround(offset))
            {
                return offset == 0 ? 0 : HasGround(offset) ? 1 : -1;
            }
        }
        return 0;
    }

    /// <summary>Stops a bot at an edge, and makes it step back if it slides towards one or stands right at it.</summary>
    /// <param name="hasRoute">Whether the bot follows a route, which may lead right up to the edge.</param>
    public int KeepOffEdge(int stick, bool hasRoute)
    {
        if (!IsAttentive)
        {
            return stick;
        }
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var isSlidingOrAtEdge = motion.Speed * side > (motion.IsOnIce ? 0.3f : 1.5f) || !HasGround(side * MinEdgeDistance);
            if (isSlidingOrAtEdge && !IsSafe(side) && IsSafe(-side))
            {
                stick = -side;
            }
            else if (stick == side && !IsSafe(side, extraGround: hasRoute ? 0 : StopMargin) && IsSafe(-side))
            {
                stick = 0;
            }
        }
        return stick;
    }

    private bool HasGround(float offset) => FindGround(Navigation.Grid.ColumnAt(motion.Z + offset), motion.Feet) is not null;

    private static Foothold? FindGround(int column, float feet) =>
        Navigation.Grid.FindGroundBelow(column, feet + MotionState.HipHeight) is { } ground && ground.Height > feet - MaxStepDown ? ground : null;
}
