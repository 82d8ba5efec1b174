using EngineApi.EventSystems;

namespace Client.Player;

/// <summary>Where the mouse points in the level, and whether it is meant for the fight at all.</summary>
internal sealed class MouseAim
{
    /// <summary>Seconds for which an attack goes on that an on-screen stick has begun.</summary>
    private const float StickAttack = 0.25f;

    private Vector2? _lastPlace;
    private bool _isOnScreenControl;
    private double _stickAimsUntil;

    /// <summary>The mouse was used last, and not the keys that attack straight ahead.</summary>
    public bool IsInUse { get; private set; }

    /// <summary>The mouse button isn't pressing a control of the user interface.</summary>
    public bool IsFree => !_isOnScreenControl;

    /// <summary>The control that the mouse has just released has its own aim.</summary>
    public bool IsStickAiming => Time.time < _stickAimsUntil;

    public void Look()
    {
        if (Input.GetMouseButtonDown(0))
        {
            _isOnScreenControl = EventSystem.current is { } events && events.IsPointerOverGameObject();
            _stickAimsUntil = 0;
        }
        else if (_isOnScreenControl && !Input.GetMouseButton(0))
        {
            // The mouse is still on the control, and that is no aim.
            (_isOnScreenControl, IsInUse, _stickAimsUntil) = (false, false, Time.time + StickAttack);
        }
        var place = Input.mousePosition;
        // The first position that is read isn't a movement.
        IsInUse |= _lastPlace is { } before && place != before || Input.GetMouseButton(0) || Input.GetMouseButton(1);
        _lastPlace = place;
    }

    public void Leave() => (IsInUse, _stickAimsUntil) = (false, 0);

    /// <summary>The vector from a place in the level to the mouse.</summary>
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
