using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>
/// Anything that opens above the rest: a panel, a dialog, a list. Masks around it don't clip it. The topmost one with controls has the
/// keyboard, and Escape closes the topmost one that can be closed.
/// </summary>
[RequireComponent(typeof(Canvas))]
public sealed class PopUp : UIBehaviour
{
    private static readonly List<PopUp> s_open = [];

    private readonly List<Selectable> _controls = [];
    private GameObject? _blocker;
    private PopUpExpectation _expectation;

    /// <summary>Called when the player wants to close the pop-up. If the function returns false, the pop-up below is asked instead.</summary>
    public Func<bool>? onCloseRequested { get; set; }

    /// <summary>Whether another pop-up may have to get the keyboard now.</summary>
    internal static bool hasChanged { get; private set; }

    /// <summary>The control that had the focus when another pop-up took the keyboard; the control gets the focus back later.</summary>
    internal GameObject? lastSelected { get; set; }

    internal GameObject? defaultControl => GetComponentInChildren<InitialFocus>()?.gameObject;

    /// <summary>Sorts pop-ups by drawing order. Overlays are above everything that a camera shows.</summary>
    private (float Camera, int Order) DrawOrder
    {
        get
        {
            var canvas = GetComponent<Canvas>()!;
            return (canvas.eventCamera.Alive()?.depth ?? float.MaxValue, canvas.sortingOrder);
        }
    }

    private bool HasControls
    {
        get
        {
            GetComponentsInChildren(false, _controls);
            return _controls.Exists(static control => !control.liesOverGame);
        }
    }

    /// <summary>
    /// Opens a part of a screen above everything else; a click beside it closes it. Escape doesn't close those of plug-ins: a plug-in could open
    /// another each time, and the player would never get past them.
    /// </summary>
    public static PopUp Open(GameObject content, int order, Func<bool> onCloseRequested)
    {
        var created = content.AddComponent<PopUp>();
        created.onCloseRequested = scriptContext.sandbox is null ? onCloseRequested : null;
        var canvas = content.GetComponent<Canvas>()!;
        (canvas.overrideSorting, canvas.sortingOrder) = (true, order);
        created._blocker = CreateBlocker(canvas.rootCanvas!, order - 1, onCloseRequested);
        return created;
    }

    /// <summary>Call this when sorting orders or the controls on a pop-up have changed.</summary>
    public static void InvalidateOrder() => hasChanged = true;

    /// <summary>The pop-up that should have the keyboard now; null if none needs it.</summary>
    internal static PopUp? FindKeyboardOwner()
    {
        hasChanged = false;
        return GetFromTop().FirstOrDefault(static open => open.HasControls);
    }

    /// <summary>False if there is none that can be closed.</summary>
    internal static bool CloseTopmost() => GetFromTop().ToArray().Any(static open => open.onCloseRequested?.Invoke() ?? false);

    /// <summary>
    /// Returns whether the player expects the pop-up. Called when it gets the keyboard, perhaps long after it opened, once those above it have closed.
    /// From then on the player knows it.
    /// </summary>
    internal PopUpExpectation GetPlayerExpectationAndMarkKnown()
    {
        var expectation = _expectation;
        _expectation = PopUpExpectation.Known;
        return expectation;
    }

    protected override void OnEnable()
    {
        s_open.Add(this);
        // Known if the player has just opened it. Menus that Escape opens appear when the key is released.
        _expectation = EventSystem.isHandlingInput || Input.GetKeyUp(KeyCode.Escape) ? PopUpExpectation.Known
            : EventSystem.current?.popUpInputDelay.isPopUpExpected == true ? PopUpExpectation.Expected
            : PopUpExpectation.Unexpected;
        InvalidateOrder();
    }

    protected override void OnDisable()
    {
        s_open.Remove(this);
        InvalidateOrder();
        Destroy(_blocker);
    }

    // Of pop-ups with the same order, the one that opened last is on top.
    private static IEnumerable<PopUp> GetFromTop() => Enumerable.Reverse(s_open)
        .Where(static open => EventSystem.isObjectHidden?.Invoke(open.gameObject) != true).OrderByDescending(static open => open.DrawOrder);

    private static GameObject CreateBlocker(Canvas canvasBelow, int order, Func<bool> onCloseRequested)
    {
        var created = new GameObject("Blocker", typeof(RectTransform), typeof(Canvas), typeof(GraphicRaycaster), typeof(Image), typeof(Button))
        { layer = canvasBelow.gameObject.layer };
        created.transform.SetParent(canvasBelow.transform, false);
        ((RectTransform)created.transform).anchor = RectAnchor.Stretch;
        var canvas = created.GetComponent<Canvas>()!;
        (canvas.overrideSorting, canvas.sortingOrder) = (true, order);
        created.GetComponent<Image>()!.color = Color.clear;
        var button = created.GetComponent<Button>()!;
        button.navigation = default;
        button.onClick!.AddListener(() => onCloseRequested());
        return created;
    }
}

/// <summary>Marks the control of a pop-up that has the focus at first, so that Return presses it at once.</summary>
public sealed class InitialFocus : UIBehaviour;
