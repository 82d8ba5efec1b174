using EngineApi.EventSystems;

namespace Client.Player;

/// <summary>Where the mouse points in the level, and whether it is meant for the fight at all.</summary>
internal sealed class MouseAim
{
    private Vector2? _lastPlace;
    private bool _isOnScreenControl;

    /// <summary>The mouse was used last, and not the keys that attack straight ahead.</summary>
    public bool IsInUse { get; private set; }

    /// <summary>The button isn't pressing something of the user interface.</summary>
    public bool IsFree => !_isOnScreenControl;

    public void Look()
    {
        if (Input.GetMouseButtonDown(0))
        {
            _isOnScreenControl = EventSystem.current is { } events && events.IsPointerOverGameObject();
        }
        else if (!Input.GetMouseButton(0))
        {
            _isOnScreenControl = false;
        }
        var place = Input.mousePosition;
        // Where it is found isn't where it was moved to.
        IsInUse |= _lastPlace is { } before && place != before || Input.GetMouseButton(0) || Input.GetMouseButton(1);
        _lastPlace = place;
    }

    public void Leave() => IsInUse = false;

    /// <summary>The way from a place of the level to the mouse.</summary>
    public static Vector3 From(Vector3 place)
    {
        if (Camera.main is not { } camera)
        {
            return Vector3.zero;
        }
        var way = camera.ScreenPointToRay(Input.mousePosition).origin - place;
        way.x = 0;
        return way;
    }
}
