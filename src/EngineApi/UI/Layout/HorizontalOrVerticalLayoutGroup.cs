/*
 * Contains the layout shared by rows and columns. CalcAlongAxis adds up the children's needs along
 * the main axis, takes the largest across it, and stores the totals in the base class.
 * SetChildrenAlongAxis later compares those totals with the actual size and gives each child a
 * slot, so the calculation for an axis has to come before its placement. Both read child sizes
 * through GetChildSizes, which keeps measurement and placement consistent.
 */
namespace EngineApi.UI;

/// <summary>Arranges children one after another and divides the space among them.</summary>
public abstract class HorizontalOrVerticalLayoutGroup : LayoutGroup
{
    private float _spacing;
    private bool _childForceExpandWidth = true;
    private bool _childForceExpandHeight = true;
    private bool _childControlWidth = true;
    private bool _childControlHeight = true;

    public float spacing
    {
        get => _spacing;
        set => SetProperty(ref _spacing, value);
    }

    /// <summary>Whether children share remaining space even if they aren't flexible.</summary>
    public bool childForceExpandWidth
    {
        get => _childForceExpandWidth;
        set => SetProperty(ref _childForceExpandWidth, value);
    }

    public bool childForceExpandHeight
    {
        get => _childForceExpandHeight;
        set => SetProperty(ref _childForceExpandHeight, value);
    }

    /// <summary>Whether the group sets the children's widths; otherwise they keep their own.</summary>
    public bool childControlWidth
    {
        get => _childControlWidth;
        set => SetProperty(ref _childControlWidth, value);
    }

    public bool childControlHeight
    {
        get => _childControlHeight;
        set => SetProperty(ref _childControlHeight, value);
    }

    /// <summary>Whether each child is placed before the previous one, not after it.</summary>
    protected virtual bool growsBackwards => false;

    /// <summary>
    /// What one child asks for on one axis, after the control and expand settings are applied.
    /// </summary>
    private readonly record struct Sizes(float Min, float Preferred, float Flexible);

    protected void CalcAlongAxis(int axis, bool isVertical)
    {
        var padding = GetPadding(axis);
        // True when the axis is perpendicular to the direction of the group, such as axis 1 in a
        // row.
        var across = isVertical != (axis == 1);
        var (min, preferred, flexible) = (padding, padding, 0f);
        foreach (var child in rectChildren)
        {
            var sizes = GetChildSizes(child, axis);
            if (across)
            {
                min = Math.Max(min, sizes.Min + padding);
                preferred = Math.Max(preferred, sizes.Preferred + padding);
                flexible = Math.Max(flexible, sizes.Flexible);
            }
            else
            {
                min += sizes.Min + spacing;
                preferred += sizes.Preferred + spacing;
                flexible += sizes.Flexible;
            }
        }
        if (!across && rectChildren.Count > 0)
        {
            // The loop adds a gap after each child, the last one included. Two children with
            // minimum 50, spacing 10 and padding 20 need 20 + 60 + 60 - 10 = 130.
            min -= spacing;
            preferred -= spacing;
        }
        // Preferred is kept at or above min, which LayOutMainAxis relies on when it divides by
        // their difference.
        SetLayoutInputForAxis(min, Math.Max(min, preferred), flexible, axis);
    }

    protected void SetChildrenAlongAxis(int axis, bool isVertical)
    {
        if (isVertical != (axis == 1))
        {
            LayOutCrossAxis(axis);
        }
        else
        {
            LayOutMainAxis(axis);
        }
    }

    private void LayOutCrossAxis(int axis)
    {
        var size = rectTransform.rectSize[axis];
        foreach (var child in rectChildren)
        {
            var sizes = GetChildSizes(child, axis);
            // A flexible child fills the inner space, others stop at their preferred size. With
            // 200 inside, a child preferring 120 gets 200 or 120. The child's minimum holds even
            // if it overflows the group.
            var space = Mathf.Clamp(size - GetPadding(axis), sizes.Min, sizes.Flexible > 0 ? size : sizes.Preferred);
            SetChildRect(child, axis, GetStartOffset(axis, space), space);
        }
    }

    private void LayOutMainAxis(int axis)
    {
        var size = rectTransform.rectSize[axis];
        var (min, preferred, flexible) = (GetTotalMinSize(axis), GetTotalPreferredSize(axis), GetTotalFlexibleSize(axis));
        // Alignment matters only if space is left that no child takes; otherwise the children
        // start at the padding. GetStartOffset expects a size without padding, but the total
        // includes it.
        var position = flexible == 0 && preferred < size ? GetStartOffset(axis, preferred - GetPadding(axis)) : GetLeadingPadding(axis);
        // How far children grow from minimum to preferred. With totals of 130 and 230, a size of
        // 180 gives 0.5, so a child of 50 to 100 gets 75. Below the minimum it stays 0 and the
        // children overflow. Equal totals would divide by zero.
        var preferredFraction = min == preferred ? 0 : Mathf.Clamp01((size - min) / (preferred - min));
        // Space beyond the preferred total is divided by flexible weight: 100 left over and a
        // total weight of 2 add 50 per unit.
        var spacePerFlexible = size > preferred && flexible > 0 ? (size - preferred) / flexible : 0;
        foreach (var child in rectChildren)
        {
            var sizes = GetChildSizes(child, axis);
            var space = Mathf.Lerp(sizes.Min, sizes.Preferred, preferredFraction) + sizes.Flexible * spacePerFlexible;
            SetChildRect(child, axis, position, space);
            position += growsBackwards ? -(space + spacing) : space + spacing;
        }
    }

    private void SetChildRect(RectTransform child, int axis, float position, float space)
    {
        if (axis == 0 ? _childControlWidth : _childControlHeight)
        {
            SetChildAlongAxis(child, axis, position, space);
        }
        else
        {
            // The child keeps its size and is aligned within its slot: 100 wide in a slot of 150,
            // centered, it moves by 25.
            SetChildAlongAxis(child, axis, position + (space - child.sizeDelta[axis]) * GetAlignmentOnAxis(axis));
        }
    }

    /// <summary>
    /// A child whose size isn't controlled reports its current size as both minimum and preferred,
    /// so it's never squeezed. Forced expansion raises its weight to at least 1, which enlarges its
    /// slot but not the child.
    /// </summary>
    private Sizes GetChildSizes(RectTransform child, int axis)
    {
        var (control, expand) = axis == 0 ? (_childControlWidth, _childForceExpandWidth) : (_childControlHeight, _childForceExpandHeight);
        var sizes = control
            ? new Sizes(LayoutUtility.GetMinSize(child, axis), LayoutUtility.GetPreferredSize(child, axis), LayoutUtility.GetFlexibleSize(child, axis))
            : new Sizes(child.sizeDelta[axis], child.sizeDelta[axis], 0);
        return expand ? sizes with { Flexible = Math.Max(sizes.Flexible, 1) } : sizes;
    }
}
