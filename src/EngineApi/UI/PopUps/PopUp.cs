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
    private Arrival _arrival;

    /// <summary>Called when the player wants to close it. False offers the same to the one below.</summary>
    public Func<bool>? leave { get; set; }

    internal static bool haveChanged { get; private set; }

    /// <summary>The control that had the focus when another pop-up took the keyboard; it gets it back later.</summary>
    internal GameObject? lastChoice { get; set; }

    internal GameObject? firstChoice => GetComponentInChildren<FirstChoice>()?.gameObject;

    /// <summary>Sorts pop-ups by drawing order. Overlays are above everything that a camera shows.</summary>
    private (float Camera, int Order) Place
    {
        get
        {
            var canvas = GetComponent<Canvas>()!;
            return (canvas.eventCamera.Alive()?.depth ?? float.MaxValue, canvas.sortingOrder);
        }
    }

    private bool TakesKeys
    {
        get
        {
            GetComponentsInChildren(false, _controls);
            return _controls.Exists(static control => !control.isOverGame);
        }
    }

    /// <summary>
    /// Opens a part of a screen above everything else; a click beside it closes it. Escape doesn't close those of plug-ins: a plug-in could open
    /// another each time, and the player would never get past them.
    /// </summary>
    public static PopUp Open(GameObject content, int order, Func<bool> leave)
    {
        var made = content.AddComponent<PopUp>();
        made.leave = scriptContext.sandbox is null ? leave : null;
        var canvas = content.GetComponent<Canvas>()!;
        (canvas.overrideSorting, canvas.sortingOrder) = (true, order);
        made._blocker = MakeBlocker(canvas.rootCanvas!, order - 1, leave);
        return made;
    }

    /// <summary>Call it when sorting orders or the controls on a pop-up have changed.</summary>
    public static void SortAnew() => haveChanged = true;

    /// <summary>The pop-up that should have the keyboard now; null if none needs it.</summary>
    internal static PopUp? FindOwnerOfKeys()
    {
        haveChanged = false;
        return FromTheTop().FirstOrDefault(static open => open.TakesKeys);
    }

    /// <summary>False if there is none that can be closed.</summary>
    internal static bool LeaveTopmost() => FromTheTop().ToArray().Any(static open => open.leave?.Invoke() ?? false);

    /// <summary>Called when it gets the keyboard, perhaps long after opening, when those above it have closed. From then on the player knows it.</summary>
    internal Arrival TakeArrival()
    {
        var arrival = _arrival;
        _arrival = Arrival.Known;
        return arrival;
    }

    protected override void OnEnable()
    {
        s_open.Add(this);
        // Menus that Escape opens appear when the key is released.
        _arrival = EventSystem.isAnswering || Input.GetKeyUp(KeyCode.Escape) ? Arrival.Known
            : EventSystem.current?.attention.isExpecting == true ? Arrival.Expected
            : Arrival.Surprise;
        SortAnew();
    }

    protected override void OnDisable()
    {
        s_open.Remove(this);
        SortAnew();
        Destroy(_blocker);
    }

    // Of equal ones, the one that opened later is on top.
    private static IEnumerable<PopUp> FromTheTop() => Enumerable.Reverse(s_open)
        .Where(static open => EventSystem.isClosedTo?.Invoke(open.gameObject) != true).OrderByDescending(static open => open.Place);

    private static GameObject MakeBlocker(Canvas under, int order, Func<bool> leave)
    {
        var made = new GameObject("Blocker", typeof(RectTransform), typeof(Canvas), typeof(GraphicRaycaster), typeof(Image), typeof(Button))
        { layer = under.gameObject.layer };
        made.transform.SetParent(under.transform, false);
        ((RectTransform)made.transform).anchor = RectAnchor.Stretch;
        var canvas = made.GetComponent<Canvas>()!;
        (canvas.overrideSorting, canvas.sortingOrder) = (true, order);
        made.GetComponent<Image>()!.color = Color.clear;
        var button = made.GetComponent<Button>()!;
        button.navigation = default;
        button.onClick!.AddListener(() => leave());
        return made;
    }
}

/// <summary>Marks the control of a pop-up that has the focus at first, so that Return presses it at once.</summary>
public sealed class FirstChoice : UIBehaviour;
