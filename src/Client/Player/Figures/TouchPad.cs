using EngineApi.EventSystems;

namespace Client.Player;

/// <summary>An area of the screen that reports in each frame in which direction a finger drags on it.</summary>
public sealed class TouchPad : ScriptBehaviour, IPointerDownHandler, IPointerUpHandler, IDragHandler
{
    private Vector2 _direction;
    private int _lastMoveFrame = -1;

    /// <summary>From -1 to 1; 0 while the finger rests.</summary>
    public float XValue => IsMoving ? _direction.x : 0;

    public float YValue => IsMoving ? _direction.y : 0;

    private bool IsMoving => Time.frameCount - _lastMoveFrame <= 1;

    public void OnPointerDown(PointerEventData eventData) { }

    public void OnDrag(PointerEventData eventData) => (_direction, _lastMoveFrame) = (eventData.delta.normalized, Time.frameCount);

    public void OnPointerUp(PointerEventData eventData) => _lastMoveFrame = -1;
}
