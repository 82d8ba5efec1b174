using Client.Core;
using Client.Presentation;

namespace Client.Player;

/// <summary>What is written above a head. Where there is no room, it is below the feet.</summary>
public abstract class HeadCaption : Caption
{
    /// <summary>Whatever has given way only comes back to where it has more room than it needs: nobody stands quite still.</summary>
    private const float Spare = 0.3f;

    /// <summary>From the middle of the head to where a standing fighter ends.</summary>
    private const float Up = 0.4f;
    private const float Down = 2.2f;
    private const float Width = 1;

    private bool _hasGivenWay;

    protected abstract Transform? Head { get; }

    protected sealed override Rect GiveWay(Rect usual, List<Rect> taken)
    {
        if (Head.Alive() is not { } head)
        {
            return usual;
        }
        var body = SideView.Around(head.position + Vector3.up * ((Up - Down) / 2), new Vector2(Width, Up + Down));
        // Names leave the picture with their fighters, but whoever has fallen out of it has something to say too.
        if (Is == Kind.Name && !Picture.Overlaps(body))
        {
            return usual;
        }
        var place = FreePlace.AboveOrBelow(usual, Picture, body, taken, _hasGivenWay ? Spare : 0);
        _hasGivenWay = place.y != usual.y;
        Move(place.position - usual.position);
        return place;
    }

    /// <summary>From the usual place, in units of the level.</summary>
    protected abstract void Move(Vector2 way);
}
