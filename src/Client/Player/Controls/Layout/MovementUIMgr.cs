using Client.Core;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Player;

/// <summary>The editor for the layout of the on-screen controls: an icon for each can be dragged, scaled and faded. Changes apply once saved.</summary>
public sealed class MovementUIMgr : SceneSingleton<MovementUIMgr>
{
    private const string ControlsTemplate = "UI/Controls/controls.template";
    private const int CancelFireIndex = 4;

    /// <summary>In the order of the layout's entries.</summary>
    public MovementUIAdjustment[] Icons = [];

    /// <summary>Holds the two sliders; it appears when the player first touches an icon.</summary>
    public GameObject? Change;

    /// <summary>The area of the sliders and buttons. An icon that they cover couldn't be dragged any more.</summary>
    public RectTransform? Window;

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
            ShowOnSliders(icon.Placement);
        }
    }

    public void Reset()
    {
        foreach (var icon in Icons)
        {
            icon.Reset();
        }
        ShowOnSliders(new ControlPlacement(default, Opacity: 1, Size: 1));
    }

    public void Save()
    {
        ControlLayout.Save(Icons.Select(static icon => icon.Placement));
        SetMovementUIMgr.ins?.SetPos();
    }

    protected override void Awake()
    {
        base.Awake();
        Select(null);
        if (Icons.Length > CancelFireIndex && Preferences.GetInt("OperationCancelFire", 1) != 1)
        {
            Icons[CancelFireIndex].gameObject.SetActive(false);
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
        var controls = Template.Load(ControlsTemplate).prototype.GetComponentsInChildren<SetMovementUIPos>(true);
        var placements = ControlLayout.Load();
        for (var i = 0; i < Icons.Length; i++)
        {
            if (Array.Find(controls, control => control.MyIndex == i) is { } control)
            {
                Icons[i].Initialize((RectTransform)control.transform, i < placements.Length ? placements[i] : null);
            }
        }
    }

    private void ShowOnSliders(ControlPlacement placement)
    {
        if (ChangeSizeSlider != null && ChangeAlphaSlider != null)
        {
            (ChangeSizeSlider.value, ChangeAlphaSlider.value) = (placement.Size, placement.Opacity);
        }
    }
}

/// <summary>The icon of one control.</summary>
public sealed class MovementUIAdjustment : ScriptBehaviour, IPointerDownHandler, IDragHandler
{
    /// <summary>The frame that is shown while the icon is selected.</summary>
    public Image? TouchArea;

    /// <summary>The highest position of the icon's upper edge, above the middle of the screen.</summary>
    public float boundaryY = 100;

    private Vector2 _originalPosition;
    private Vector2 _dragOffset;

    internal ControlPlacement Placement => new(Area.anchoredPosition, this.FetchComponent<CanvasGroup>().alpha, Area.localScale.x);

    private RectTransform Area => (RectTransform)transform;

    public void OnPointerDown(PointerEventData eventData)
    {
        MovementUIMgr.ins?.Select(this);
        _dragOffset = (Vector2)Area.localPosition - GetPointerPosition(eventData);
    }

    public void OnDrag(PointerEventData eventData)
    {
        Area.localPosition = GetPointerPosition(eventData) + _dragOffset;
        KeepReachable();
    }

    /// <summary>Puts the icon at the control's original position, or where the player has moved it.</summary>
    internal void Initialize(RectTransform control, ControlPlacement? placement)
    {
        Area.anchorMin = control.anchorMin;
        Area.anchorMax = control.anchorMax;
        Area.pivot = control.pivot;
        Area.sizeDelta = control.sizeDelta;
        _originalPosition = control.anchoredPosition;
        Reset();
        if (placement is var (pos, alpha, size))
        {
            Area.anchoredPosition = pos;
            SetOpacity(alpha);
            Area.localScale = new Vector3(size, size, 1);
            KeepReachable();
        }
    }

    internal void Reset()
    {
        Area.anchoredPosition = _originalPosition;
        Area.localScale = Vector3.one;
        SetOpacity(1);
    }

    internal void SetSize(float size)
    {
        Area.localScale = new Vector3(size, size, 1);
        KeepReachable();
    }

    internal void SetOpacity(float alpha) => this.FetchComponent<CanvasGroup>().alpha = alpha;

    internal void ShowFrame(bool isShown)
    {
        if (TouchArea != null)
        {
            TouchArea.enabled = isShown;
        }
    }

    private Vector2 GetPointerPosition(PointerEventData pointer) =>
        RectTransformUtility.ScreenPointToLocalPointInRectangle(
            (RectTransform)transform.parent!, pointer.position, MovementUIMgr.ins?.UICamera, out var position)
            ? position : Area.localPosition;

    private void KeepReachable()
    {
        var limit = ((RectTransform)transform.parent!).rect;
        limit.yMax = Math.Min(limit.yMax, boundaryY);
        var own = GetRect(Area);
        Area.localPosition += (Vector3)(OverlapResolver.Resolve(own, limit, MovementUIMgr.ins?.Window is { } window ? [GetRect(window)] : []).center - own.center);
    }

    private Rect GetRect(RectTransform element)
    {
        var parent = transform.parent!;
        var low = (Vector2)parent.InverseTransformPoint(element.TransformPoint(element.rect.min));
        return new Rect(low, (Vector2)parent.InverseTransformPoint(element.TransformPoint(element.rect.max)) - low);
    }
}

/// <summary>The background of the icons: touching it selects none.</summary>
public sealed class MovementUIBg : ScriptBehaviour, IPointerDownHandler
{
    public void OnPointerDown(PointerEventData eventData) => MovementUIMgr.ins?.Select(null);
}
