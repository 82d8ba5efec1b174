namespace EngineApi.EventSystems;

/// <summary>Handles the mouse, fingers, and the arrow keys (or W, A, S and D), Tab, Return, Space and Escape.</summary>
public sealed class DesktopInputModule : BaseInputModule
{
    private const float RepeatDelay = 0.5f;
    private const float RepeatInterval = 0.1f;

    private readonly Dictionary<int, PointerDispatcher> _fingers = [];
    private readonly FocusFrame _focusFrame = new();
    private PointerDispatcher? _leftButton;
    private PointerDispatcher? _rightButton;
    private PointerDispatcher? _middleButton;
    private AxisEventData? _axisEvent;
    private BaseEventData? _baseEvent;
    private MoveDirection _lastDirection = MoveDirection.None;
    private double _nextRepeat;
    private Transform? _lastNavigationRoot;

    /// <summary>Whether navigation by keyboard was disabled since the last call of <see cref="TryStep"/>.</summary>
    private bool _wasDisabled;
    private bool _wasEscapeHandled;

    /// <summary>The color of the frame around the selected control while the keyboard is used.</summary>
    public Color focusColor { get; set; } = new Color32(31, 95, 224, 255);

    /// <summary>See <see cref="EventSystem.isUsingKeys"/>.</summary>
    public bool isUsingKeys { get; private set; }

    internal static bool isReturnDown => Input.GetKeyDown(KeyCode.Return) || Input.GetKeyDown(KeyCode.KeypadEnter);

    public override bool IsPointerOverGameObject(int pointerId) =>
        (pointerId is -1 or 0 ? _leftButton : _fingers.GetValueOrDefault(pointerId))?.data.pointerCurrentRaycast.isValid ?? false;

    public override void Process()
    {
        ProcessKeys();
        ProcessMouse();
        foreach (var touch in Input.touches)
        {
            if (touch.fingerId > 0)
            {
                ProcessFinger(touch);
            }
        }
        _focusFrame.Update(isUsingKeys ? eventSystem.currentSelectedGameObject : null, focusColor);
    }

    private void ProcessMouse()
    {
        _leftButton ??= new PointerDispatcher(eventSystem, 0, PointerEventData.InputButton.Left);
        _rightButton ??= new PointerDispatcher(eventSystem, -2, PointerEventData.InputButton.Right);
        _middleButton ??= new PointerDispatcher(eventSystem, -3, PointerEventData.InputButton.Middle);
        _leftButton.Move(Input.mousePosition);
        isUsingKeys &= !_leftButton.data.IsPointerMoving();
        _leftButton.Hover(_leftButton.data.pointerCurrentRaycast.gameObject);
        ProcessButton(_leftButton, 0);
        _leftButton.Scroll(Input.mouseScrollDelta);
        _rightButton.CopyPosition(_leftButton);
        ProcessButton(_rightButton, 1);
        _middleButton.CopyPosition(_leftButton);
        ProcessButton(_middleButton, 2);
    }

    private void ProcessButton(PointerDispatcher pointer, int button)
    {
        if (Input.GetMouseButtonDown(button))
        {
            isUsingKeys = _wasEscapeHandled = false;
            pointer.Press();
        }
        else
        {
            pointer.Drag();
        }
        if (Input.GetMouseButtonUp(button))
        {
            pointer.Release();
        }
    }

    private void ProcessFinger(in Touch touch)
    {
        if (!_fingers.TryGetValue(touch.fingerId, out var pointer))
        {
            _fingers[touch.fingerId] = pointer = new PointerDispatcher(eventSystem, touch.fingerId, PointerEventData.InputButton.Left);
        }
        pointer.Move(touch.position);
        if (touch.phase == TouchPhase.Began)
        {
            pointer.Hover(pointer.data.pointerCurrentRaycast.gameObject);
            pointer.Press();
        }
        else
        {
            pointer.Drag();
        }
        if (touch.phase is TouchPhase.Ended or TouchPhase.Canceled)
        {
            pointer.Release();
            pointer.Hover(null);
            _fingers.Remove(touch.fingerId);
        }
    }

    private void ProcessKeys()
    {
        if (eventSystem.popUpInputDelay.ignoresKeys && !Input.GetKeyDown(KeyCode.Escape))
        {
            return;
        }
        _wasDisabled |= !eventSystem.sendNavigationEvents;
        _baseEvent ??= new BaseEventData(eventSystem);
        _axisEvent ??= new AxisEventData(eventSystem);
        _baseEvent.Reset();
        var selected = eventSystem.currentSelectedGameObject;
        ExecuteEvents.Execute(selected, _baseEvent, ExecuteEvents.updateSelectedHandler);
        if (eventSystem.sendNavigationEvents && Input.GetKeyDown(KeyCode.Tab) && EventSystem.isGameKey?.Invoke(KeyCode.Tab) != true)
        {
            // Tab also leaves text fields, which have no use for it.
            isUsingKeys = true;
            _axisEvent.isLetterKey = false;
            eventSystem.SetSelectedGameObject(eventSystem.keyboardFocus.FindNext(eventSystem.currentSelectedGameObject), _axisEvent);
        }
        else if (Input.GetKeyDown(KeyCode.Escape))
        {
            HandleEscape(selected);
        }
        else if (_baseEvent.used)
        {
            // The arrow key that led into a text field was released there: the next press is a new one.
            _lastDirection = MoveDirection.None;
        }
        else if (eventSystem.sendNavigationEvents)
        {
            HandleNavigation();
            HandleSubmit();
        }
    }

    /// <summary>Offers Escape to the selected control first. A plug-in's control can't consume Escape twice in a row, or it could trap the player.</summary>
    private void HandleEscape(GameObject? selected)
    {
        if (!_baseEvent!.used)
        {
            ExecuteEvents.Execute(selected, _baseEvent, ExecuteEvents.cancelHandler);
        }
        _wasEscapeHandled = _baseEvent.used && !(_wasEscapeHandled && selected is not null && ScriptSandbox.FindCreatingPlugin(selected) is not null);
        if (_wasEscapeHandled || UI.PopUp.CloseTopmost())
        {
            Input.ConsumeBackKey();
        }
    }

    private void HandleSubmit()
    {
        if (isReturnDown && !isUsingKeys && eventSystem.currentSelectedGameObject is null)
        {
            eventSystem.SetSelectedGameObject(eventSystem.keyboardFocus.FindDefaultButton());
        }
        if (eventSystem.currentSelectedGameObject is { } selected
            && (isReturnDown || Input.GetKeyDown(KeyCode.Space) && !eventSystem.popUpInputDelay.ignoresSpace
                && selected.GetComponent<UI.Selectable>()?.liesOverGame != true))
        {
            isUsingKeys = true;
            if (eventSystem.keyboardFocus.FindReplacementIfHidden(selected) is { } visibleControl)
            {
                eventSystem.SetSelectedGameObject(visibleControl, _axisEvent);
                return;
            }
            // The focus frame is added before the press moves the button's content down: added later, it would only take part in the move back up.
            _focusFrame.Update(selected, focusColor);
            // A panel that opens now accepts keys sooner, since the player expects it.
            eventSystem.SetPanelExpected();
            _baseEvent!.Reset();
            ExecuteEvents.Execute(selected, _baseEvent, ExecuteEvents.submitHandler);
        }
    }

    private void HandleNavigation()
    {
        var arrow = GetHeldDirection(KeyCode.LeftArrow, KeyCode.RightArrow, KeyCode.UpArrow, KeyCode.DownArrow);
        var direction = arrow != MoveDirection.None ? arrow : GetHeldDirection(KeyCode.A, KeyCode.D, KeyCode.W, KeyCode.S);
        if (!TryStep(direction))
        {
            return;
        }
        isUsingKeys = true;
        _axisEvent!.Reset();
        _axisEvent.isLetterKey = arrow == MoveDirection.None;
        var start = eventSystem.keyboardFocus.FindNavigationStart();
        if (start != eventSystem.currentSelectedGameObject)
        {
            eventSystem.SetSelectedGameObject(start, _axisEvent);
            return;
        }
        _axisEvent.moveDir = direction;
        _axisEvent.moveVector = direction switch
        {
            MoveDirection.Left => Vector2.left,
            MoveDirection.Right => Vector2.right,
            MoveDirection.Up => Vector2.up,
            _ => Vector2.down,
        };
        ExecuteEvents.Execute(start, _axisEvent, ExecuteEvents.moveHandler);
    }

    /// <summary>Whether to move the selection one step: when a key is pressed, and repeatedly while it is held.</summary>
    private bool TryStep(MoveDirection direction)
    {
        if (eventSystem.navigationRoot != _lastNavigationRoot || _wasDisabled)
        {
            // A key that was held before a pop-up opened or closed, or while navigation was disabled, was meant for something else.
            _lastNavigationRoot = eventSystem.navigationRoot;
            _wasDisabled = false;
            _lastDirection = direction;
            _nextRepeat = float.PositiveInfinity;
        }
        var isHeld = direction == _lastDirection;
        _lastDirection = direction;
        if (direction == MoveDirection.None || isHeld && Time.unscaledTime < _nextRepeat)
        {
            return false;
        }
        _nextRepeat = Time.unscaledTime + (isHeld ? RepeatInterval : RepeatDelay);
        return true;
    }

    private static MoveDirection GetHeldDirection(KeyCode left, KeyCode right, KeyCode up, KeyCode down) =>
        Input.GetKey(left) ? MoveDirection.Left
        : Input.GetKey(right) ? MoveDirection.Right
        : Input.GetKey(up) ? MoveDirection.Up
        : Input.GetKey(down) ? MoveDirection.Down
        : MoveDirection.None;
}
