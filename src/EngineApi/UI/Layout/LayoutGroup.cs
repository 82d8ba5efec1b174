/*
 * Provides what concrete groups share: the list of children, the padding and alignment arithmetic,
 * and the totals reported to the parent's layout. Per axis, a derived group stores its totals with
 * SetLayoutInputForAxis during measurement and positions its children with SetChildAlongAxis
 * afterwards. The list is filled only in the horizontal calculation and reused by the later steps.
 * Changed properties or dimensions request a new layout through LayoutRebuilder.
 */
using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>The base of groups, which arrange their children.</summary>
[RequireComponent(typeof(RectTransform))]
public abstract class LayoutGroup : UIBehaviour, ILayoutElement, ILayoutGroup
{
    private RectOffset? _padding = new();
    private TextAnchor _childAlignment;
    /// <summary>
    /// In the totals, x belongs to axis 0 and y to axis 1, so they can be indexed by axis. They
    /// include the padding.
    /// </summary>
    private Vector2 _totalMin = Vector2.zero;
    private Vector2 _totalPreferred = Vector2.zero;
    private Vector2 _totalFlexible = Vector2.zero;

    /// <summary>Changing one of its members takes effect at the next layout.</summary>
    public RectOffset? padding
    {
        get => _padding;
        set => SetProperty(ref _padding, value);
    }

    public TextAnchor childAlignment
    {
        get => _childAlignment;
        set => SetProperty(ref _childAlignment, value);
    }

    public virtual float minWidth => _totalMin.x;

    public virtual float preferredWidth => _totalPreferred.x;

    public virtual float flexibleWidth => _totalFlexible.x;

    public virtual float minHeight => _totalMin.y;

    public virtual float preferredHeight => _totalPreferred.y;

    public virtual float flexibleHeight => _totalFlexible.y;

    /// <summary>
    /// The lowest of the defaults here: a LayoutElement on the same object overrides the group's
    /// totals.
    /// </summary>
    public virtual int layoutPriority => 0;

    protected RectTransform rectTransform => (RectTransform)transform;

    /// <summary>The children to arrange, as of the last horizontal calculation.</summary>
    protected List<RectTransform> rectChildren { get; } = [];

    /// <summary>Finds the children; derived groups call it before their own calculations.</summary>
    public virtual void CalculateLayoutInputHorizontal()
    {
        // An override that skips this call would arrange the children of an earlier layout. The
        // list keeps sibling order, which decides the order of placement.
        rectChildren.Clear();
        for (var i = 0; i < transform.childCount; i++)
        {
            if (transform.GetChild(i) is RectTransform child && child.gameObject.activeInHierarchy && !IsIgnored(child))
            {
                rectChildren.Add(child);
            }
        }
    }

    public abstract void CalculateLayoutInputVertical();

    public abstract void SetLayoutHorizontal();

    public abstract void SetLayoutVertical();

    protected override void OnEnable() => SetDirty();

    /// <summary>
    /// The parent's group may have to rearrange, since the totals of a disabled group no longer
    /// count.
    /// </summary>
    protected override void OnDisable() => LayoutRebuilder.MarkLayoutForRebuild(rectTransform);

    /// <summary>
    /// Sizes set by a running layout arrive here too, but MarkLayoutForRebuild drops requests from
    /// within the tree being laid out.
    /// </summary>
    protected internal override void OnRectTransformDimensionsChange() => SetDirty();

    protected void SetDirty() => LayoutRebuilder.MarkLayoutForRebuild(rectTransform);

    protected void SetProperty<T>(ref T field, T value)
    {
        if (!EqualityComparer<T>.Default.Equals(field, value))
        {
            field = value;
            SetDirty();
        }
    }

    protected float GetTotalMinSize(int axis) => _totalMin[axis];

    protected float GetTotalPreferredSize(int axis) => _totalPreferred[axis];

    protected float GetTotalFlexibleSize(int axis) => _totalFlexible[axis];

    /// <summary>
    /// Expects totals with padding. A negative flexible value means that the group has no opinion
    /// on it.
    /// </summary>
    protected void SetLayoutInputForAxis(float totalMin, float totalPreferred, float totalFlexible, int axis)
    {
        _totalMin[axis] = totalMin;
        _totalPreferred[axis] = totalPreferred;
        _totalFlexible[axis] = totalFlexible;
    }

    /// <summary>
    /// The sum of both sides on the axis; without a padding object it's 0.
    /// </summary>
    protected float GetPadding(int axis) => _padding is null ? 0 : axis == 0 ? _padding.horizontal : _padding.vertical;

    /// <summary>0 at the left or top, 1 at the right or bottom.</summary>
    protected float GetAlignmentOnAxis(int axis) => axis == 0 ? (int)_childAlignment % 3 * 0.5f : (int)_childAlignment / 3 * 0.5f;

    /// <summary>Where content of this size, without padding, begins, measured from the left or the top.</summary>
    protected float GetStartOffset(int axis, float requiredSpaceWithoutPadding)
    {
        // In a width of 400 with 10 of padding on each side, content of 300 leaves 80; centered,
        // it begins at 10 + 40 = 50. Content that is too large makes this negative, so centered
        // content overflows on both sides.
        var freeSpace = rectTransform.rectSize[axis] - requiredSpaceWithoutPadding - GetPadding(axis);
        return GetLeadingPadding(axis) + freeSpace * GetAlignmentOnAxis(axis);
    }

    protected float GetLeadingPadding(int axis) => _padding is null ? 0 : axis == 0 ? _padding.left : _padding.top;

    /// <summary>Sets a child's distance from the left or the top, and keeps its size.</summary>
    protected static void SetChildAlongAxis(RectTransform? rect, int axis, float pos)
    {
        if (rect != null)
        {
            SetChildAlongAxis(rect, axis, pos, rect.sizeDelta[axis]);
        }
    }

    protected static void SetChildAlongAxis(RectTransform? rect, int axis, float pos, float size)
    {
        if (rect != null)
        {
            // Axis 1 is measured downwards from the top edge, so larger positions are lower.
            rect.SetInsetAndSizeFromParentEdge(axis == 0 ? RectTransform.Edge.Left : RectTransform.Edge.Top, pos, size);
        }
    }

    private static bool IsIgnored(RectTransform child)
    {
        var components = child.gameObject.components;
        for (var i = 0; i < components.Count; i++)
        {
            // One enabled component that asks for it is enough to exclude the child; disabled ones
            // have no say.
            if (components[i] is ILayoutIgnorer { ignoreLayout: true } and Behaviour { isActiveAndEnabled: true })
            {
                return true;
            }
        }
        return false;
    }
}
