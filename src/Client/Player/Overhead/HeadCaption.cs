using Client.Core;
using Client.Presentation;

namespace Client.Player;

/// <summary>A text above a fighter's head, or below their feet where there is no room above.</summary>
public abstract class HeadCaption : Caption
{
    /// <summary>The extra room that a text needs before it returns to its usual position, since fighters never stand quite still.</summary>
    private const float ReturnMargin = 0.3f;

    /// <summary>The distances from the middle of the head to the top and the bottom of a standing fighter.</summary>
    private const float HeightAboveHead = 0.4f;
    private const float HeightBelowHead = 2.2f;
    private const float BodyWidth = 1;

    /// <summary>Seconds after which a text returns from below the feet: some fighters jump again and again to where there is no room above.</summary>
    private const float ReturnDelay = 1;

    /// <summary>A text returns at once if the fighter has moved down by more than a jump, for example on arrival in a level.</summary>
    private const float MaxJumpHeight = 5;

    /// <summary>Seconds. Without gliding, the names of two fighters who jump past each other would hop.</summary>
    private const float GlideTime = 0.1f;

    private bool _isDisplaced;
    private bool _isBelow;
    private double _lastBlockedTime;
    private float _blockedHeight;
    private float? _currentRise;
    private float _speed;

    protected abstract Transform? Head { get; }

    protected override void OnEnable()
    {
        base.OnEnable();
        _isDisplaced = false;
        _isBelow = false;
        _currentRise = null;
        _speed = 0;
    }

    protected sealed override Rect AvoidOverlaps(Rect preferredArea, List<Rect> occupied)
    {
        if (Head.Alive() is not { } head)
        {
            return preferredArea;
        }
        var body = GetBodyArea(head);
        // Names leave the screen with their fighters, but what a fighter says stays visible.
        if (CaptionKind == Kind.Name && !VisibleArea.Overlaps(body))
        {
            if (body.yMax < VisibleArea.yMin)
            {
                // Fighters who have fallen lie just below the screen, and their names would stay at its edge until the next level.
                Move(new Vector2(0, Math.Min(0, VisibleArea.yMin - preferredArea.yMax - ReturnMargin)));
            }
            return preferredArea;
        }
        var inside = OverlapResolver.MoveInside(preferredArea, VisibleArea);
        var (above, below) = OverlapResolver.FindAboveAndBelow(inside, VisibleArea, body, occupied, _isDisplaced ? ReturnMargin : 0);
        var height = preferredArea.y - VisibleArea.yMax;
        if (above is null)
        {
            (_lastBlockedTime, _blockedHeight) = (Time.time, height);
        }
        _isBelow = below is not null && (above is null || (_isBelow && Time.time - _lastBlockedTime < ReturnDelay && height > _blockedHeight - MaxJumpHeight));
        var area = (_isBelow ? below : above) ?? inside;
        _isDisplaced = area.y != preferredArea.y;
        var wantedRise = area.y - preferredArea.y;
        _currentRise = _currentRise is { } before ? Mathf.SmoothDamp(before, wantedRise, ref _speed, GlideTime) : wantedRise;
        Move(new Vector2(area.x - preferredArea.x, _currentRise.Value));
        return area;
    }

    /// <summary>The area of a standing fighter, by the position of the head.</summary>
    protected static Rect GetBodyArea(Transform head) =>
        LevelAreas.GetAreaAround(
            head.position + Vector3.up * ((HeightAboveHead - HeightBelowHead) / 2), new Vector2(BodyWidth, HeightAboveHead + HeightBelowHead));

    /// <summary>Moves the text away from its usual position, in units of the level.</summary>
    protected abstract void Move(Vector2 offset);
}
