namespace EngineApi.EventSystems;

/// <summary>The state of one pointer: a mouse button or a finger.</summary>
public class PointerEventData(EventSystem? eventSystem) : BaseEventData(eventSystem)
{
    public enum InputButton
    {
        Left = 0,
        Right = 1,
        Middle = 2,
    }

    /// <summary>The number of the finger; 0 is also the left mouse button, -2 the right and -3 the middle one.</summary>
    public int pointerId { get; set; }

    public InputButton button { get; set; }

    /// <summary>In pixels from the lower left corner.</summary>
    public Vector2 position { get; set; }

    /// <summary>The movement since the last frame.</summary>
    public Vector2 delta { get; set; }

    public Vector2 pressPosition { get; set; }

    public Vector2 scrollDelta { get; set; }

    /// <summary>The real time of the last press.</summary>
    public double clickTime { get; set; }

    /// <summary>2 for a double click.</summary>
    public int clickCount { get; set; }

    /// <summary>The object that was under the pointer when enter and exit events were last sent.</summary>
    public GameObject? pointerEnter { get; set; }

    /// <summary>The object that handles the press, or else the click.</summary>
    public GameObject? pointerPress
    {
        get => _pointerPress;
        set
        {
            if (!ReferenceEquals(_pointerPress, value))
            {
                lastPress = _pointerPress;
                _pointerPress = value;
            }
        }
    }

    /// <summary>The previous value of <see cref="pointerPress"/>: after a release, the object that was pressed.</summary>
    public GameObject? lastPress { get; private set; }

    /// <summary>The object that was pressed, even if it handles no presses.</summary>
    public GameObject? rawPointerPress { get; set; }

    /// <summary>The object that handles the drag, even before the pointer has moved far enough for one.</summary>
    public GameObject? pointerDrag { get; set; }

    public RaycastResult pointerCurrentRaycast { get; set; }

    public RaycastResult pointerPressRaycast { get; set; }

    /// <summary>All objects that got an enter event and no exit event since.</summary>
    public List<GameObject> hovered { get; } = [];

    /// <summary>Whether the press still counts as a click when it ends.</summary>
    public bool eligibleForClick { get; set; }

    /// <summary>If false, a drag begins with the first pixel.</summary>
    public bool useDragThreshold { get; set; } = true;

    public bool dragging { get; set; }

    public Camera? enterEventCamera => pointerCurrentRaycast.module?.eventCamera;

    public Camera? pressEventCamera => pointerPressRaycast.module?.eventCamera;

    public bool IsPointerMoving() => delta.sqrMagnitude > 0;

    public bool IsScrolling() => scrollDelta.sqrMagnitude > 0;

    private GameObject? _pointerPress;
}
