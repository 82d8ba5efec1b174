using EngineApi.EventSystems;

namespace Client.Player;

/// <summary>An area of the screen that reports in each frame in which direction a finger drags on it.</summary>
public sealed class TouchPad : ScriptBehaviour, IPointerDownHandler, IPointerUpHandler, IDragHandler
{
    private Vector2 _way;
    private int _movedIn = -1;

    /// <summary>From -1 to 1; 0 while it rests.</summary>
    public float XValue => IsMoving ? _way.x : 0;

    public float YValue => IsMoving ? _way.y : 0;

    private bool IsMoving => Time.frameCount - _movedIn <= 1;

    public void OnPointerDown(PointerEventData eventData) { }

    public void OnDrag(PointerEventData eventData) => (_way, _movedIn) = (eventData.delta.normalized, Time.frameCount);

    public void OnPointerUp(PointerEventData eventData) => _movedIn = -1;
}
