namespace EngineApi.EventSystems;

/// <summary>
/// Sends the input of pointers and keys to the user interface, and knows which object is selected. A scene needs one.
/// </summary>
[ExecutionOrder(-1000)]
public class EventSystem : UIBehaviour
{
    private static readonly List<EventSystem> s_enabled = [];

    private readonly List<BaseInputModule> _modules = [];
    private readonly List<RaycastResult> _hits = [];
    private BaseEventData? _plainData;
    private GameObject? _selected;
    private int? _pixelDragThreshold;

    public EventSystem() => keyboardFocus = new KeyboardFocus(this);

    /// <summary>The first enabled one; setting an enabled one puts it first.</summary>
    public static EventSystem? current
    {
        get => s_enabled.Count > 0 ? s_enabled[0] : null;
        set
        {
            if (value is not null && s_enabled.Remove(value))
            {
                s_enabled.Insert(0, value);
            }
        }
    }

    /// <summary>Whether the keyboard can select and press controls.</summary>
    public bool sendNavigationEvents { get; set; } = true;

    /// <summary>
    /// How many pixels a pressed pointer moves before a drag begins. Unless set, this grows with the screen's height: a finger that taps a button in a list
    /// rolls over more of smaller pixels.
    /// </summary>
    public int pixelDragThreshold
    {
        get => _pixelDragThreshold ?? Math.Max(10, Screen.height / 72);
        set => _pixelDragThreshold = value;
    }

    public BaseInputModule? currentInputModule => _modules.Count > 0 ? _modules[0] : null;

    /// <summary>The object that an arrow key selects while none is selected.</summary>
    public GameObject? firstSelectedGameObject { get; set; }

    /// <summary>The pop-up that has the keyboard focus, which can't leave it; null if the keyboard can reach all controls.</summary>
    public Transform? navigationRoot => keyboardFocus.owner?.transform;

    /// <summary>Whether a pop-up or a text field has the keyboard: the game behind must ignore keys then.</summary>
    public static bool hasKeyboardFocus => current?.navigationRoot is not null || UI.InputField.focused is not null;

    /// <summary>Whether the player chooses controls by keyboard, not by mouse: the selected control should be easy to see then.</summary>
    public static bool isUsingKeys => current?.currentInputModule is DesktopInputModule { isUsingKeys: true };

    public GameObject? currentSelectedGameObject => _selected == null ? null : _selected;

    /// <summary>Whether the game's window has the focus.</summary>
    public bool isFocused => Application.isFocused;

    /// <summary>Whether the selection is changing; until that is done, it can't be changed again.</summary>
    public bool alreadySelecting { get; private set; }

    /// <summary>Returns whether an object is neither drawn nor gets input; null if none is hidden.</summary>
    public static Func<GameObject, bool>? isObjectHidden { get; set; }

    /// <summary>Returns whether the game uses a key itself at present. While it uses Tab, this key selects no controls.</summary>
    public static Func<KeyCode, bool>? isGameKey { get; set; }

    /// <summary>True while the player's input is handled: the player expects pop-ups that open then.</summary>
    internal static bool isHandlingInput { get; private set; }

    internal KeyboardFocus keyboardFocus { get; }

    internal UI.PopUpInputDelay popUpInputDelay => keyboardFocus.inputDelay;

    internal static List<BaseRaycaster> raycasters { get; } = [];

    /// <summary>The data for selections that no event has caused; reused each time.</summary>
    private BaseEventData PlainData
    {
        get
        {
            _plainData ??= new BaseEventData(this);
            _plainData.Reset();
            return _plainData;
        }
    }

    /// <summary>
    /// Call this when the player does something that may open a panel: an expected panel accepts keys sooner than an unexpected one. False revokes the call.
    /// </summary>
    public void SetPanelExpected(bool isExpected = true) => popUpInputDelay.SetExpected(isExpected);

    /// <summary>Updates the list of active input modules on its object.</summary>
    public void UpdateModules()
    {
        GetComponents(_modules);
        _modules.RemoveAll(static module => !module.isActiveAndEnabled);
    }

    public void SetSelectedGameObject(GameObject? selected) => SetSelectedGameObject(selected, PlainData);

    /// <summary>Null selects nothing. The old object gets its event first.</summary>
    public void SetSelectedGameObject(GameObject? selected, BaseEventData? eventData)
    {
        if (alreadySelecting)
        {
            Debug.LogError($"{selected?.name ?? "Nothing"} can't be selected while the selection is changing.");
            return;
        }
        if (selected == _selected || selected != null && isObjectHidden?.Invoke(selected) == true)
        {
            return;
        }
        alreadySelecting = true;
        try
        {
            var data = eventData ?? PlainData;
            ExecuteEvents.Execute(_selected, data, ExecuteEvents.deselectHandler);
            _selected = selected;
            ExecuteEvents.Execute(_selected, data, ExecuteEvents.selectHandler);
        }
        finally
        {
            alreadySelecting = false;
        }
    }

    /// <summary>Everything under the pointer, the topmost first.</summary>
    public void RaycastAll(PointerEventData eventData, List<RaycastResult> raycastResults)
    {
        raycastResults.Clear();
        for (var i = 0; i < raycasters.Count; i++)
        {
            raycasters[i].Raycast(eventData, raycastResults);
        }
        raycastResults.Sort(static (a, b) => RaycastOrder.Compare(a, b));
    }

    /// <summary>The topmost object at the position, which a click would hit; null for none.</summary>
    public GameObject? FindAt(Vector2 position)
    {
        RaycastAll(new PointerEventData(this) { position = position }, _hits);
        return _hits.Count > 0 ? _hits[0].gameObject : null;
    }

    /// <summary>Whether the mouse is over an element of the user interface; objects of the game don't count.</summary>
    public bool IsPointerOverGameObject() => IsPointerOverGameObject(-1);

    /// <summary>Takes the ID of a finger; -1 and 0 are the mouse.</summary>
    public bool IsPointerOverGameObject(int pointerId) => currentInputModule?.IsPointerOverGameObject(pointerId) ?? false;

    protected override void OnEnable()
    {
        s_enabled.Add(this);
        if (GetComponent<BaseInputModule>() == null)
        {
            gameObject.AddComponent<DesktopInputModule>();
        }
        UpdateModules();
    }

    protected override void OnDisable() => s_enabled.Remove(this);

    protected internal override void Update()
    {
        if (ReferenceEquals(current, this))
        {
            keyboardFocus.Update();
            isHandlingInput = true;
            try
            {
                currentInputModule?.Process();
            }
            finally
            {
                isHandlingInput = false;
            }
        }
    }
}
