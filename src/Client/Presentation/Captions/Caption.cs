namespace Client.Presentation;

/// <summary>
/// A text over the scene. When two overlap, they glide apart: displays stay where they are, names move away from them, and speech bubbles from both.
/// Among equals the higher one moves.
/// </summary>
/// <remarks>All are placed together, after everything has moved in this frame: some fighters fly fast.</remarks>
[ExecutionOrder(1)]
public abstract class Caption : ScriptBehaviour
{
    /// <summary>Heads at about the same height would otherwise swap their order all the time.</summary>
    private const float Tolerance = 0.3f;

    /// <summary>As a share of the view's height. Nothing gets past a display that is higher, so the view ends there.</summary>
    private const float Wall = 0.9f;

    /// <summary>Those that don't move come first.</summary>
    private static readonly List<Caption> s_shown = [];
    private static readonly List<Rect> s_taken = [];
    private static int s_frame;

    private Rect _usual;

    protected enum Kind
    {
        Display,
        Name,
        Words,
    }

    /// <summary>The visible part of the level, in the <see cref="SideView"/>.</summary>
    protected static Rect Picture { get; private set; }

    protected abstract Kind Is { get; }

    protected override void OnEnable() => s_shown.Insert(s_shown.FindLastIndex(other => other.Is <= Is) + 1, this);

    protected override void OnDisable() => s_shown.Remove(this);

    protected override void LateUpdate()
    {
        // Mostly there are only displays, and nothing has to give way.
        if (s_frame == Time.frameCount || s_shown[^1].Is == Kind.Display)
        {
            return;
        }
        s_frame = Time.frameCount;
        s_taken.Clear();
        Picture = SideView.Picture;
        for (var i = 0; i < s_shown.Count; i++)
        {
            s_shown[i]._usual = s_shown[i].TakeUsualPlace();
            if (i > 0 && s_shown[i - 1].Is == s_shown[i].Is && s_shown[i - 1]._usual.y > s_shown[i]._usual.y + Tolerance)
            {
                (s_shown[i - 1], s_shown[i]) = (s_shown[i], s_shown[i - 1]);
            }
        }
        foreach (var caption in s_shown)
        {
            if (caption.Is == Kind.Display && caption._usual.height > Picture.height * Wall)
            {
                EndPictureAt(caption._usual);
            }
            s_taken.Add(caption.GiveWay(caption._usual, s_taken));
        }
    }

    /// <summary>Its area when nothing is in its way, in the <see cref="SideView"/>.</summary>
    protected abstract Rect TakeUsualPlace();

    /// <summary>Moves to where it overlaps nothing that is taken, and returns that area.</summary>
    protected virtual Rect GiveWay(Rect usual, List<Rect> taken) => usual;

    private static void EndPictureAt(Rect wall)
    {
        var isRight = wall.center.x > Picture.center.x;
        var (left, right) = (isRight ? Picture.xMin : wall.xMax, isRight ? wall.xMin : Picture.xMax);
        Picture = Picture with { x = left, width = right - left };
    }
}
