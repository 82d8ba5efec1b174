using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Community;

/// <summary>Turns a horizontal scroll view into pages: each drag turns one at most. If the keyboard selects a control, its whole page is shown.</summary>
public sealed class PageView : ScriptBehaviour, IBeginDragHandler, IEndDragHandler
{
    private readonly List<float> _pagePositions = [];
    private ScrollRect _view = null!;
    private float _target;
    private float _dragStart;
    private float _time;
    private bool _isAnimating;
    private GameObject? _lastSelected;

    public int currentPageIndex { get; private set; } = -1;

    /// <summary>Called with the new page.</summary>
    public Action<int>? OnPageChanged { private get; set; }

    /// <summary>A page turns in 1 / this many seconds.</summary>
    public float smooting { get; set; } = 4;

    /// <summary>The game doesn't use it: plug-ins store a value in it.</summary>
    public float sensitivity { get; set; }

    /// <summary>A shorter drag, as a fraction of the scrollable width, turns no page.</summary>
    public float judgment { get; set; } = 0.02f;

    /// <summary>Jumps to a page. This works before the first frame, too, so that a panel can choose where it opens.</summary>
    public void pageTo(int index)
    {
        if (_pagePositions.Count == 0)
        {
            FindPages();
        }
        if (index < 0 || index >= _pagePositions.Count)
        {
            // "There is no such page".
            Debug.LogWarning("页码不存在");
            return;
        }
        (_isAnimating, _view.horizontalNormalizedPosition) = (false, _pagePositions[index]);
        SetPageIndex(index);
    }

    public void OnBeginDrag(PointerEventData? eventData) => (_isAnimating, _dragStart) = (false, _view.horizontalNormalizedPosition);

    public void OnEndDrag(PointerEventData? eventData)
    {
        var moved = _view.horizontalNormalizedPosition - _dragStart;
        var direction = MathF.Abs(moved) < judgment ? 0 : MathF.Sign(moved);
        var index = Math.Clamp(currentPageIndex + direction, 0, Math.Max(0, _pagePositions.Count - 1));
        _view.StopMovement();
        (_target, _time, _isAnimating) = (_pagePositions[index], 0, true);
        SetPageIndex(index);
    }

    protected override void Start()
    {
        FindPages();
        if (currentPageIndex >= 0)
        {
            _view.horizontalNormalizedPosition = _pagePositions[Math.Min(currentPageIndex, _pagePositions.Count - 1)];
        }
    }

    private void FindPages()
    {
        _view = GetComponent<ScrollRect>() ?? throw new InvalidOperationException($"{name} has no scroll view");
        // With inertia or the mouse wheel, the view could stop between two pages.
        (_view.inertia, _view.scrollSensitivity) = (false, 0);
        _pagePositions.Clear();
        var content = _view.content!;
        var pageWidth = ((RectTransform)transform).rect.width;
        var hiddenWidth = content.rect.width - pageWidth;
        _pagePositions.Add(0);
        for (var i = 1; i < content.childCount - 1; i++)
        {
            _pagePositions.Add(hiddenWidth > 0 ? Math.Min(1, pageWidth * i / hiddenWidth) : 0);
        }
        _pagePositions.Add(1);
    }

    protected override void Update()
    {
        FollowSelection();
        if (_isAnimating)
        {
            _time += Time.deltaTime;
            var progress = Math.Min(1, _time * smooting);
            _view.horizontalNormalizedPosition = Mathf.Lerp(_view.horizontalNormalizedPosition, _target, progress);
            _isAnimating = progress < 1;
        }
    }

    private void FollowSelection()
    {
        var selected = EventSystem.current?.currentSelectedGameObject;
        if (ReferenceEquals(selected, _lastSelected))
        {
            return;
        }
        _lastSelected = selected;
        var content = _view.content!;
        for (var i = 0; selected is not null && i < content.childCount; i++)
        {
            if (i != currentPageIndex && selected.transform.IsChildOf(content.GetChild(i)))
            {
                pageTo(i);
            }
        }
    }

    private void SetPageIndex(int index)
    {
        if (index != currentPageIndex)
        {
            currentPageIndex = index;
            OnPageChanged?.Invoke(index);
        }
    }
}

/// <summary>Belongs on a scroll view inside another one, such as a list on a page: drags in the outer view's direction scroll the outer view.</summary>
public sealed class DragEventSyn : ScriptBehaviour, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    /// <summary>The largest angle to the vertical, in degrees, at which a drag counts as vertical.</summary>
    private const float MaxVerticalAngle = 35;

    private ScrollRect? _ownView;

    public ScrollRect? parentScrollRect { get; set; }

    /// <summary>Whether the outer view scrolls sideways.</summary>
    public bool isHorizontal { get; set; } = true;

    private PageView? Pages => parentScrollRect!.GetComponent<PageView>();

    public void OnBeginDrag(PointerEventData eventData)
    {
        if (parentScrollRect != null)
        {
            parentScrollRect.OnBeginDrag(eventData);
            Pages?.OnBeginDrag(eventData);
        }
    }

    public void OnDrag(PointerEventData eventData)
    {
        if (parentScrollRect == null)
        {
            return;
        }
        var angle = Vector2.Angle(eventData.delta, Vector2.up);
        var isSideways = angle is > MaxVerticalAngle and < 180 - MaxVerticalAngle;
        SetDragging(parentScrollRect, isSideways == isHorizontal, eventData);
        SetDragging(_ownView, isSideways != isHorizontal, eventData);
        parentScrollRect.OnDrag(eventData);
    }

    public void OnEndDrag(PointerEventData eventData)
    {
        if (parentScrollRect != null)
        {
            parentScrollRect.OnEndDrag(eventData);
            Pages?.OnEndDrag(eventData);
            parentScrollRect.enabled = true;
        }
        if (_ownView != null)
        {
            _ownView.enabled = true;
        }
    }

    protected override void Start() => _ownView = GetComponent<ScrollRect>();

    /// <summary>Enables or disables dragging for a view. When it is enabled again, the drag continues from the current position.</summary>
    private static void SetDragging(ScrollRect? view, bool isEnabled, PointerEventData eventData)
    {
        if (view != null && view.enabled != isEnabled)
        {
            view.enabled = isEnabled;
            view.OnBeginDrag(eventData);
        }
    }
}
