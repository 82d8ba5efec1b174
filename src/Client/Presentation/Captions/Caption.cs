namespace Client.Presentation;

/// <summary>
/// A text over the scene. When two overlap, they glide apart: elements of the user interface (<see cref="CaptionObstacle"/>) stay where they are, names move
/// away from them, and speech bubbles from both. Among equals the higher one moves.
/// </summary>
/// <remarks>All are placed together, after everything has moved in this frame: some fighters fly fast.</remarks>
[ExecutionOrder(1)]
public abstract class Caption : ScriptBehaviour
{
    /// <summary>Captions at about the same height would otherwise swap their order all the time.</summary>
    private const float Tolerance = 0.3f;

    /// <summary>As a share of the view's height. Names can't get past an obstacle that is taller than this, so the area for them ends there.</summary>
    private const float MinBarrierHeight = 0.9f;

    /// <summary>In the order of their kinds: obstacles, which don't move, come first.</summary>
    private static readonly List<Caption> s_shown = [];
    private static readonly List<Rect> s_occupied = [];
    private static int s_frame;

    private Rect _preferredArea;

    protected enum Kind
    {
        Obstacle,
        Name,
        Speech,
    }

    /// <summary>The visible part of the level between tall obstacles, as in <see cref="LevelAreas"/>.</summary>
    protected static Rect VisibleArea { get; private set; }

    protected abstract Kind CaptionKind { get; }

    protected override void OnEnable() => s_shown.Insert(s_shown.FindLastIndex(other => other.CaptionKind <= CaptionKind) + 1, this);

    protected override void OnDisable() => s_shown.Remove(this);

    protected override void LateUpdate()
    {
        // Obstacles don't move, so there is nothing to do if only they are shown, which is usual.
        if (s_frame == Time.frameCount || s_shown[^1].CaptionKind == Kind.Obstacle)
        {
            return;
        }
        s_frame = Time.frameCount;
        s_occupied.Clear();
        VisibleArea = LevelAreas.VisibleArea;
        for (var i = 0; i < s_shown.Count; i++)
        {
            s_shown[i]._preferredArea = s_shown[i].GetPreferredArea();
            if (i > 0 && s_shown[i - 1].CaptionKind == s_shown[i].CaptionKind && s_shown[i - 1]._preferredArea.y > s_shown[i]._preferredArea.y + Tolerance)
            {
                (s_shown[i - 1], s_shown[i]) = (s_shown[i], s_shown[i - 1]);
            }
        }
        foreach (var caption in s_shown)
        {
            if (caption.CaptionKind == Kind.Obstacle && caption._preferredArea.height > VisibleArea.height * MinBarrierHeight)
            {
                LimitVisibleArea(caption._preferredArea);
            }
            s_occupied.Add(caption.AvoidOverlaps(caption._preferredArea, s_occupied));
        }
    }

    /// <summary>Its area when nothing overlaps it, as in <see cref="LevelAreas"/>.</summary>
    protected abstract Rect GetPreferredArea();

    /// <summary>Moves to where it overlaps none of the occupied areas, and returns its new area.</summary>
    protected virtual Rect AvoidOverlaps(Rect preferredArea, List<Rect> occupied) => preferredArea;

    private static void LimitVisibleArea(Rect barrier)
    {
        var isRight = barrier.center.x > VisibleArea.center.x;
        var (left, right) = (isRight ? VisibleArea.xMin : barrier.xMax, isRight ? barrier.xMin : VisibleArea.xMax);
        VisibleArea = VisibleArea with { x = left, width = right - left };
    }
}
