using Client.Core;
using Client.Presentation;

namespace Client.Player;

/// <summary>A text above a fighter's head, or below their feet where there is no room above.</summary>
public abstract class HeadCaption : Caption
{
    /// <summary>The extra room that a text needs before it returns to its usual place, since nobody stands quite still.</summary>
    private const float Spare = 0.3f;

    /// <summary>From the middle of the head to the top and the bottom of a standing fighter.</summary>
    private const float Up = 0.4f;
    private const float Down = 2.2f;
    private const float Width = 1;

    /// <summary>Seconds after which a text returns from below the feet: some fighters jump again and again to where there is no room above.</summary>
    private const float Patience = 1;

    /// <summary>A text returns at once if the fighter is farther below that place than a jump, as on arrival.</summary>
    private const float Jump = 5;

    /// <summary>Seconds. Without gliding, the names of two fighters who jump past each other would hop.</summary>
    private const float GlideTime = 0.1f;

    private bool _hasGivenWay;
    private bool _isBelow;
    private double _lastFull;
    private float _ceiling;
    private float? _rise;
    private float _speed;

    protected abstract Transform? Head { get; }

    protected override void OnEnable()
    {
        base.OnEnable();
        (_hasGivenWay, _isBelow, _rise, _speed) = (false, false, null, 0);
    }

    protected sealed override Rect GiveWay(Rect usual, List<Rect> taken)
    {
        if (Head.Alive() is not { } head)
        {
            return usual;
        }
        var body = BodyBelow(head);
        // Names leave the screen with their fighters, but what a fighter says stays visible.
        if (Is == Kind.Name && !Picture.Overlaps(body))
        {
            if (body.yMax < Picture.yMin)
            {
                // Fighters who have fallen lie just below the screen, and their names would stay at its edge until the next level.
                Move(new Vector2(0, Math.Min(0, Picture.yMin - usual.yMax - Spare)));
            }
            return usual;
        }
        var inside = OverlapResolver.MoveInside(usual, Picture);
        var (above, below) = OverlapResolver.FindAboveAndBelow(inside, Picture, body, taken, _hasGivenWay ? Spare : 0);
        var height = usual.y - Picture.yMax;
        if (above is null)
        {
            (_lastFull, _ceiling) = (Time.time, height);
        }
        _isBelow = below is not null && (above is null || (_isBelow && Time.time - _lastFull < Patience && height > _ceiling - Jump));
        var place = (_isBelow ? below : above) ?? inside;
        _hasGivenWay = place.y != usual.y;
        var rise = place.y - usual.y;
        _rise = _rise is { } before ? Mathf.SmoothDamp(before, rise, ref _speed, GlideTime) : rise;
        Move(new Vector2(place.x - usual.x, _rise.Value));
        return place;
    }

    /// <summary>The area of a standing fighter, by the position of the head.</summary>
    protected static Rect BodyBelow(Transform head) => SideView.Around(head.position + Vector3.up * ((Up - Down) / 2), new Vector2(Width, Up + Down));

    /// <summary>Moves the text away from its usual place, in units of the level.</summary>
    protected abstract void Move(Vector2 way);
}
