using Client.Core;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Player;

/// <summary>The editor for the layout of the on-screen controls: an icon for each can be dragged, scaled and faded. Only saving applies it.</summary>
public sealed class MovementUIMgr : SceneSingleton<MovementUIMgr>
{
    private const string Controls = "UI/Controls/controls.template";
    private const int CancelFire = 4;

    /// <summary>In the order of the layout's entries.</summary>
    public MovementUIAdjustment[] Icons = [];

    /// <summary>Holds the two sliders; it appears with the first touch.</summary>
    public GameObject? Change;

    /// <summary>The area of those sliders. An icon that they cover couldn't be dragged any more.</summary>
    public RectTransform? Sheet;

    public Slider? ChangeSizeSlider;
    public Slider? ChangeAlphaSlider;
    public Button? ResetButton;
    public Button? SaveButton;

    private int _selected = -1;

    internal Camera? UICamera { get; private set; }

    private MovementUIAdjustment? Selected => _selected >= 0 && _selected < Icons.Length ? Icons[_selected] : null;

    /// <summary>Null for none.</summary>
    internal void Select(MovementUIAdjustment? icon)
    {
        _selected = Array.IndexOf(Icons, icon);
        foreach (var each in Icons)
        {
            each.ShowFrame(each == icon);
        }
        if (icon is not null)
        {
            Change.Alive()?.SetActive(true);
            ShowOnSliders(icon.Place);
        }
    }

    public void Reset()
    {
        foreach (var icon in Icons)
        {
            icon.Reset();
        }
        ShowOnSliders(new ControlPlace(default, 1, 1));
    }

    public void Save()
    {
        ControlLayout.Save(Icons.Select(static icon => icon.Place));
        SetMovementUIMgr.ins?.SetPos();
    }

    protected override void Awake()
    {
        base.Awake();
        Select(null);
        if (Icons.Length > CancelFire && Preferences.GetInt("OperationCancelFire", 1) != 1)
        {
            Icons[CancelFire].gameObject.SetActive(false);
        }
        ChangeSizeSlider.Alive()?.onValueChanged?.AddListener(size => Selected?.SetSize(size));
        ChangeAlphaSlider.Alive()?.onValueChanged?.AddListener(alpha => Selected?.SetOpacity(alpha));
        ResetButton.Alive()?.onClick?.AddListener(Reset);
        SaveButton.Alive()?.onClick?.AddListener(Save);
    }

    /// <summary>Not in Awake: until the panel is on its canvas it has no size, and no icon would be within reach.</summary>
    protected override void Start()
    {
        UICamera = Utils.GetUICamera(transform);
        var made = Template.Load(Controls).prototype.GetComponentsInChildren<SetMovementUIPos>(true);
        var places = ControlLayout.Load();
        for (var i = 0; i < Icons.Length; i++)
        {
            if (Array.Find(made, control => control.MyIndex == i) is { } control)
            {
                Icons[i].Begin((RectTransform)control.transform, i < places.Length ? places[i] : null);
            }
        }
    }

    private void ShowOnSliders(ControlPlace place)
    {
        if (ChangeSizeSlider != null && ChangeAlphaSlider != null)
        {
            (ChangeSizeSlider.value, ChangeAlphaSlider.value) = (place.Size, place.Alpha);
        }
    }
}

/// <summary>The icon of one control.</summary>
public sealed class MovementUIAdjustment : ScriptBehaviour, IPointerDownHandler, IDragHandler
{
    /// <summary>The frame that is shown while the icon is selected.</summary>
    public Image? TouchArea;

    /// <summary>How high its upper edge may go above the middle of the screen.</summary>
    public float boundaryY = 100;

    private Vector2 _placeBefore;
    private Vector2 _grip;

    internal ControlPlace Place => new(Area.anchoredPosition, this.FetchComponent<CanvasGroup>().alpha, Area.localScale.x);

    private RectTransform Area => (RectTransform)transform;

    public void OnPointerDown(PointerEventData eventData)
    {
        MovementUIMgr.ins?.Select(this);
        _grip = (Vector2)Area.localPosition - Finger(eventData);
    }

    public void OnDrag(PointerEventData eventData)
    {
        Area.localPosition = Finger(eventData) + _grip;
        StayInReach();
    }

    /// <summary>Puts the icon at the control's original place, or where the player has moved it.</summary>
    internal void Begin(RectTransform control, ControlPlace? place)
    {
        (Area.anchorMin, Area.anchorMax, Area.pivot, Area.sizeDelta) = (control.anchorMin, control.anchorMax, control.pivot, control.sizeDelta);
        _placeBefore = control.anchoredPosition;
        Reset();
        if (place is var (pos, alpha, size))
        {
            Area.anchoredPosition = pos;
            SetOpacity(alpha);
            Area.localScale = new Vector3(size, size, 1);
            StayInReach();
        }
    }

    internal void Reset()
    {
        Area.anchoredPosition = _placeBefore;
        Area.localScale = Vector3.one;
        SetOpacity(1);
    }

    internal void SetSize(float size)
    {
        Area.localScale = new Vector3(size, size, 1);
        StayInReach();
    }

    internal void SetOpacity(float alpha) => this.FetchComponent<CanvasGroup>().alpha = alpha;

    internal void ShowFrame(bool isShown)
    {
        if (TouchArea != null)
        {
            TouchArea.enabled = isShown;
        }
    }

    private Vector2 Finger(PointerEventData pointer) =>
        RectTransformUtility.ScreenPointToLocalPointInRectangle((RectTransform)transform.parent!, pointer.position, MovementUIMgr.ins?.UICamera, out var place)
            ? place : Area.localPosition;

    private void StayInReach()
    {
        var whole = ((RectTransform)transform.parent!).rect;
        whole.yMax = Math.Min(whole.yMax, boundaryY);
        var own = InStrip(Area);
        Area.localPosition += (Vector3)(OverlapResolver.Resolve(own, whole, MovementUIMgr.ins?.Sheet is { } sheet ? [InStrip(sheet)] : []).center - own.center);
    }

    private Rect InStrip(RectTransform thing)
    {
        var strip = transform.parent!;
        var low = (Vector2)strip.InverseTransformPoint(thing.TransformPoint(thing.rect.min));
        return new Rect(low, (Vector2)strip.InverseTransformPoint(thing.TransformPoint(thing.rect.max)) - low);
    }
}

/// <summary>The background of the icons: touching it selects none.</summary>
public sealed class MovementUIBg : ScriptBehaviour, IPointerDownHandler
{
    public void OnPointerDown(PointerEventData eventData) => MovementUIMgr.ins?.Select(null);
}
