using Client.Weapons;
using EngineApi.EventSystems;

namespace Client.Player;

/// <summary>Where the mouse points in the level, and whether it is meant for the fight at all.</summary>
internal sealed class MouseAim
{
    /// <summary>Seconds after its release for which an on-screen stick still sets the aim: its attack continues for a moment.</summary>
    private const float StickAimSeconds = 0.25f;

    private Vector2? _lastPosition;
    private bool _isPressingUi;
    private double _stickAimEnd;

    /// <summary>The player has last used the mouse to aim, and not the attack keys or an on-screen control.</summary>
    public bool IsInUse { get; private set; }

    /// <summary>The mouse button isn't pressing a control of the user interface.</summary>
    public bool IsForFight => !_isPressingUi;

    /// <summary>The aim of an on-screen control that a finger or the mouse holds, or has just released, still applies.</summary>
    public bool KeepsStickAim => Time.time < _stickAimEnd;

    public void Refresh()
    {
        if (Input.GetMouseButtonDown(0))
        {
            _isPressingUi = EventSystem.current is { } events && events.IsPointerOverGameObject();
            _stickAimEnd = _isPressingUi ? _stickAimEnd : 0;
        }
        else if (_isPressingUi && !Input.GetMouseButton(0))
        {
            // The mouse still points at the control, not at a target.
            (_isPressingUi, IsInUse, _stickAimEnd) = (false, false, Time.time + StickAimSeconds);
        }
        if (FireJoyStick.ins is { IsDown: true } || ThrowJoyStick.ins is { IsDown: true })
        {
            _stickAimEnd = Time.time + StickAimSeconds;
        }
        var position = Input.mousePosition;
        // The first position that is read isn't a movement.
        IsInUse |= _lastPosition is { } before && position != before || Input.GetMouseButton(0) || Input.GetMouseButton(1);
        _lastPosition = position;
    }

    public void SwitchToKeys() => (IsInUse, _stickAimEnd) = (false, 0);

    /// <summary>The vector from a position in the level to the mouse.</summary>
    public static Vector3 GetOffset(Vector3 position)
    {
        if (Camera.main is not { } camera)
        {
            return Vector3.zero;
        }
        var offset = camera.ScreenPointToRay(Input.mousePosition).origin - position;
        offset.x = 0;
        return offset;
    }
}
