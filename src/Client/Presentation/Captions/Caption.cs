namespace Client.Presentation;

/// <summary>
/// Something written over the picture. Two of them cover each other no longer than it takes to glide apart: displays stay where they are, names
/// give way to them, and what somebody says gives way to both. Among equals the higher one does.
/// </summary>
/// <remarks>All are placed together, when everybody is where they are in this frame: some fly fast.</remarks>
[ExecutionOrder(1)]
public abstract class Caption : ScriptBehaviour
{
    /// <summary>Heads that are about as high as each other would change places all the time.</summary>
    private const float Tolerance = 0.3f;

    /// <summary>Of the picture's height. Nobody gets past a display so high, so the picture ends there.</summary>
    private const float Wall = 0.9f;

    /// <summary>Those that stay come first.</summary>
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

    /// <summary>What one sees of the level, in the <see cref="SideView"/>.</summary>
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

    /// <summary>Where it is when nothing is in its way, in the <see cref="SideView"/>.</summary>
    protected abstract Rect TakeUsualPlace();

    /// <summary>Moves to where it covers nothing that is taken, and tells where that is.</summary>
    protected virtual Rect GiveWay(Rect usual, List<Rect> taken) => usual;

    private static void EndPictureAt(Rect wall)
    {
        var isRight = wall.center.x > Picture.center.x;
        var (left, right) = (isRight ? Picture.xMin : wall.xMax, isRight ? wall.xMin : Picture.xMax);
        Picture = Picture with { x = left, width = right - left };
    }
}
