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

    /// <summary>The button isn't pressing something of the user interface.</summary>
    public bool IsFree => !_isOnScreenControl;

    /// <summary>What it has just pressed there has its own aim.</summary>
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
            // It lies where the control is, and that is nobody's aim.
            (_isOnScreenControl, IsInUse, _stickAimsUntil) = (false, false, Time.time + StickAttack);
        }
        var place = Input.mousePosition;
        // Where it is found isn't where it was moved to.
        IsInUse |= _lastPlace is { } before && place != before || Input.GetMouseButton(0) || Input.GetMouseButton(1);
        _lastPlace = place;
    }

    public void Leave() => (IsInUse, _stickAimsUntil) = (false, 0);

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
