using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>
/// Something that opens over the rest: a panel, a dialog, a list. Masks around it don't cut it off. The topmost one with something to press
/// has the keyboard, and Escape leaves the topmost one that can be left.
/// </summary>
[RequireComponent(typeof(Canvas))]
public sealed class PopUp : UIBehaviour
{
    private static readonly List<PopUp> s_open = [];

    private readonly List<Selectable> _controls = [];
    private GameObject? _blocker;
    private Arrival _arrival;

    /// <summary>Called when the player wants to leave it. False lets them leave the one below instead.</summary>
    public Func<bool>? leave { get; set; }

    internal static bool haveChanged { get; private set; }

    /// <summary>The keyboard has been on this control when another pop-up took it, and comes back there.</summary>
    internal GameObject? lastChoice { get; set; }

    internal GameObject? firstChoice => GetComponentInChildren<FirstChoice>()?.gameObject;

    /// <summary>What is drawn later has more. Overlays lie over everything that a camera shows.</summary>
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
    /// Opens a part of a screen over all else; a click beside it leaves it. Escape passes by what scripts of strangers open: they could do so
    /// again each time, and nobody would get past them.
    /// </summary>
    public static PopUp Open(GameObject content, int order, Func<bool> leave)
    {
        var made = content.AddComponent<PopUp>();
        made.leave = scriptsAtWork.stranger is null ? leave : null;
        var canvas = content.GetComponent<Canvas>()!;
        (canvas.overrideSorting, canvas.sortingOrder) = (true, order);
        made._blocker = MakeBlocker(canvas.rootCanvas!, order - 1, leave);
        return made;
    }

    /// <summary>Their orders are new, or what is on them.</summary>
    public static void SortAnew() => haveChanged = true;

    /// <summary>Who has the keyboard now; null when nobody wants it.</summary>
    internal static PopUp? FindOwnerOfKeys()
    {
        haveChanged = false;
        return FromTheTop().FirstOrDefault(static open => open.TakesKeys);
    }

    /// <summary>False when there is none that can be left.</summary>
    internal static bool LeaveTopmost() => FromTheTop().ToArray().Any(static open => open.leave?.Invoke() ?? false);

    /// <summary>It gets the keyboard, perhaps much later than it has opened, after what lay over it. From then on the player knows it.</summary>
    internal Arrival TakeArrival()
    {
        var arrival = _arrival;
        _arrival = Arrival.Known;
        return arrival;
    }

    protected override void OnEnable()
    {
        s_open.Add(this);
        // Menus that Escape opens come when it is let go.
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

    // Of equal ones the later has opened over the earlier.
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

/// <summary>On the control of a pop-up that has the keyboard when it opens: Return presses it at once.</summary>
public sealed class FirstChoice : UIBehaviour;
