namespace Client.Ui;

/// <summary>
/// Notifies the owners of registered screen areas of taps inside and outside, so that a small pop-up can close when the player taps beside it. It runs
/// before the event system, so that a pop-up doesn't get the click that opens it. It lives as long as its scene.
/// </summary>
[ExecutionOrder(-1500)]
public sealed class AreaClick : ScriptBehaviour
{
    private static AreaClick? _instance;

    private readonly SortedDictionary<int, AreaRect> _areas = [];
    private readonly Queue<int> _freeIds = [];
    private readonly TapDetector _detector = new();
    private int _lastId;

    /// <summary>Panels that come and go without closing the pop-ups.</summary>
    public static List<string> IgnorePanels { get; } = ["UIPanelCommonDetail"];

    /// <summary>Whether it reads touches (the mouse counts as one), or only the mouse.</summary>
    public bool _isMoble
    {
        get => _detector.UsesTouch;
        set => _detector.UsesTouch = value;
    }

    public static AreaClick Ins
    {
        get
        {
            if (_instance == null)
            {
                _instance = new GameObject(nameof(AreaClick)).AddComponent<AreaClick>();
            }
            return _instance;
        }
    }

    /// <summary>The size of the canvas, relative to the one that screens are designed for.</summary>
    private static Vector2 CanvasScale => UIMgr.ins?.GetCanvasSize() is { } canvas
        ? new(canvas.x / UIMgr.DesignSize.x, canvas.y / UIMgr.DesignSize.y)
        : new(Screen.width / UIMgr.DesignSize.x, Screen.height / UIMgr.DesignSize.y);

    /// <summary>Reports a tap in the corner of the screen, so that small pop-ups close.</summary>
    public static void ClearScreen()
    {
        if (_instance != null)
        {
            _instance.OnClickScreen(Vector2.zero);
        }
    }

    /// <summary>The returned id removes the area: <see cref="CancelCheck"/>.</summary>
    public int AddCheck(Transform transform, Action<bool>? callback) => AddCheck(new AreaRect(transform, callback, allNotice: true));

    public int AddCheck(AreaRect area)
    {
        area.id = _freeIds.TryDequeue(out var free) ? free : ++_lastId;
        _areas[area.id] = area;
        return area.id;
    }

    public void CancelCheck(int id)
    {
        if (_areas.Remove(id))
        {
            _freeIds.Enqueue(id);
        }
    }

    public void OnClickScreen(Vector2 point)
    {
        // Callbacks may add and remove areas.
        foreach (var area in _areas.Values.ToArray())
        {
            area.OnClick(point);
        }
    }

    /// <summary>Pushes an element back into the canvas.</summary>
    /// <param name="margin">In units of the design.</param>
    public void ScreenPosCorrect(Transform transform, int margin)
    {
        if (transform is not RectTransform element)
        {
            return;
        }
        var half = (UIMgr.ins?.GetCanvasSize() ?? new Vector2(Screen.width, Screen.height)) / 2 - CanvasScale * margin;
        var (position, size) = (element.anchoredPosition, element.sizeDelta / 2);
        // If it doesn't fit, it is aligned with the right and the lower edge.
        position.x = Math.Min(Math.Max(position.x, size.x - half.x), half.x - size.x);
        if (element.pivot.y == 1)
        {
            position.y = Math.Min(position.y, half.y);
        }
        else if (element.pivot.y == 0.5f)
        {
            position.y = Math.Max(Math.Min(position.y, half.y - size.y), size.y - half.y);
        }
        element.anchoredPosition = position;
    }

    /// <summary>Puts an element beside a position on the screen.</summary>
    /// <param name="offset">In units of the design.</param>
    public static void BuildNewPos(Transform transform, Vector3 targetPos, Vector3 offset)
    {
        if (transform is RectTransform element)
        {
            element.position = targetPos;
            element.anchoredPosition += Vector2.Scale(CanvasScale, offset);
        }
    }

    protected override void Update()
    {
        if (_areas.Count > 0 && _detector.Read(CanvasScale) is { } tap)
        {
            OnClickScreen(tap);
        }
    }
}
