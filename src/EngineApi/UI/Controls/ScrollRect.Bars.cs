/*
 * Links a scroll view with its two optional bars in both directions. A bar's value moves the
 * content through SetNormalizedPosition, and LateUpdate passes the content's position and visible
 * fraction back to the bars. Layout passes and size changes run LayOutScrollbars, which decides
 * which bars are needed, fits the viewport beside them and then refreshes them. The property
 * setters mark the layout as dirty, so visibility and viewport follow at a later layout.
 */
namespace EngineApi.UI;

/// <content>The scroll bars and the space that they take.</content>
public partial class ScrollRect
{
    public enum ScrollbarVisibility
    {
        Permanent = 0,
        AutoHide = 1,
        /// <summary>
        /// Needs a viewport that is set; without one, the bar is just hidden as with AutoHide.
        /// </summary>
        AutoHideAndExpandViewport = 2,
    }

    private Scrollbar? _horizontalScrollbar;
    private Scrollbar? _verticalScrollbar;
    private ScrollbarVisibility _horizontalVisibility;
    private ScrollbarVisibility _verticalVisibility;
    /// <summary>
    /// Counts only with AutoHideAndExpandViewport, added to the bar's thickness; a negative value
    /// lets the viewport reach under the bar.
    /// </summary>
    private float _horizontalSpacing;
    private float _verticalSpacing;

    public Scrollbar? horizontalScrollbar
    {
        get => _horizontalScrollbar == null ? null : _horizontalScrollbar;
        set => SetScrollbar(ref _horizontalScrollbar, value, MoveHorizontally);
    }

    public Scrollbar? verticalScrollbar
    {
        get => _verticalScrollbar == null ? null : _verticalScrollbar;
        set => SetScrollbar(ref _verticalScrollbar, value, MoveVertically);
    }

    public ScrollbarVisibility horizontalScrollbarVisibility
    {
        get => _horizontalVisibility;
        set
        {
            _horizontalVisibility = value;
            SetDirty();
        }
    }

    public ScrollbarVisibility verticalScrollbarVisibility
    {
        get => _verticalVisibility;
        set
        {
            _verticalVisibility = value;
            SetDirty();
        }
    }

    public float horizontalScrollbarSpacing
    {
        get => _horizontalSpacing;
        set
        {
            _horizontalSpacing = value;
            SetDirty();
        }
    }

    public float verticalScrollbarSpacing
    {
        get => _verticalSpacing;
        set
        {
            _verticalSpacing = value;
            SetDirty();
        }
    }

    private void MoveHorizontally(float value) => SetNormalizedPosition(value, 0);

    private void MoveVertically(float value) => SetNormalizedPosition(value, 1);

    /// <summary>
    /// While the ScrollRect is inactive, the bar is only stored. OnEnable then passes the field in
    /// as its own new value, which attaches the listener.
    /// </summary>
    private void SetScrollbar(ref Scrollbar? field, Scrollbar? value, Action<float> listener)
    {
        field?.onValueChanged?.RemoveListener(listener);
        field = value;
        if (isActiveAndEnabled)
        {
            field?.onValueChanged?.RemoveListener(listener);
            field?.onValueChanged?.AddListener(listener);
        }
        SetDirty();
    }

    private void UpdateScrollbars(Vector2 offsetToEdges)
    {
        UpdateScrollbar(_horizontalScrollbar, 0, offsetToEdges);
        UpdateScrollbar(_verticalScrollbar, 1, offsetToEdges);
    }

    private void UpdateScrollbar(Scrollbar? bar, int axis, Vector2 offsetToEdges)
    {
        if (bar != null)
        {
            // A view of 200 on content of 800 gives a handle of 0.25; a pull of 40 beyond the edge
            // makes it 0.2. Empty content gives 1 instead of a division by zero.
            var (view, contentSize) = (GetViewBounds().size[axis], GetContentBounds().size[axis]);
            // The offset is 0 unless the content is pulled beyond its edges, which makes the handle shorter.
            bar.ShowPosition(GetNormalizedPosition(axis), contentSize <= 0 ? 1 : (view - MathF.Abs(offsetToEdges[axis])) / contentSize);
        }
    }

    /// <summary>Shows or hides the bars and resizes the viewport, as the visibility modes require.</summary>
    private void LayOutScrollbars()
    {
        var expandsX = _verticalScrollbar != null && _verticalVisibility == ScrollbarVisibility.AutoHideAndExpandViewport && _viewport != null;
        var expandsY = _horizontalScrollbar != null && _horizontalVisibility == ScrollbarVisibility.AutoHideAndExpandViewport && _viewport != null;
        // The viewport's own size is a result of this method when it expands, so the outer
        // rectangle is measured instead.
        var availableSize = (expandsX || expandsY ? (RectTransform)transform : viewRect).rectSize;
        var (needsHorizontal, needsVertical) = (false, false);
        // A bar takes space, which may make the other one necessary.
        for (var i = 0; i < 2; i++)
        {
            // With 100 by 100 available, expanding bars 10 thick without spacing and content of 95
            // by 150, the first pass needs only the vertical bar; the second compares 95 with 90
            // and adds the horizontal one. The 0.01 keeps rounding from showing a bar for content
            // that just fits.
            needsHorizontal = horizontal && GetContentBounds().size.x > availableSize.x - (
                expandsX && needsVertical ? GetThickness(_verticalScrollbar!, 0) + _verticalSpacing : 0) + 0.01f;
            needsVertical = vertical && GetContentBounds().size.y > availableSize.y - (
                expandsY && needsHorizontal ? GetThickness(_horizontalScrollbar!, 1) + _horizontalSpacing : 0) + 0.01f;
        }
        SetScrollbarVisible(_horizontalScrollbar, _horizontalVisibility, needsHorizontal);
        SetScrollbarVisible(_verticalScrollbar, _verticalVisibility, needsVertical);
        if (expandsX || expandsY)
        {
            // The anchors span the viewport's parent, so the sizes measured above hold only if
            // that parent has the ScrollRect's rectangle.
            _viewport!.anchorMin = Vector2.zero;
            _viewport.anchorMax = Vector2.one;
            _viewport.offsetMin = new Vector2(0, expandsY && needsHorizontal ? GetThickness(_horizontalScrollbar!, 1) + _horizontalSpacing : 0);
            _viewport.offsetMax = new Vector2(expandsX && needsVertical ? -GetThickness(_verticalScrollbar!, 0) - _verticalSpacing : 0, 0);
        }
        // LateUpdate follows up with the real offset if the content is pulled too far.
        UpdateScrollbars(Vector2.zero);
    }

    private static float GetThickness(Scrollbar bar, int axis) => ((RectTransform)bar.transform).rectSize[axis];

    private static void SetScrollbarVisible(Scrollbar? bar, ScrollbarVisibility visibility, bool needed)
    {
        if (bar != null && visibility != ScrollbarVisibility.Permanent && bar.gameObject.activeSelf != needed)
        {
            bar.gameObject.SetActive(needed);
        }
    }
}
