/*
 * Holds fixed layout values that LayoutUtility and the parent's group can read in place of
 * measured ones. Nothing is computed here: the setters store a value and, if it changed, ask
 * LayoutRebuilder for a new layout. Enabling and disabling do the same, because only active
 * components count.
 */
using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>Overrides how much space an object needs. Values of -1 are left to its other components.</summary>
[RequireComponent(typeof(RectTransform))]
public class LayoutElement : UIBehaviour, ILayoutElement, ILayoutIgnorer
{
    private bool _ignoreLayout;
    /// <summary>
    /// Negative values are ignored by the layout, so a new element overrides nothing until a value
    /// is set. 0 is a real override.
    /// </summary>
    private float _minWidth = -1;
    private float _minHeight = -1;
    private float _preferredWidth = -1;
    private float _preferredHeight = -1;
    private float _flexibleWidth = -1;
    private float _flexibleHeight = -1;
    /// <summary>
    /// Above the 0 of LayoutGroup, so values set here win over those of a group on the same object.
    /// </summary>
    private int _layoutPriority = 1;

    /// <summary>Whether the layout group above it leaves it where it is.</summary>
    public virtual bool ignoreLayout
    {
        get => _ignoreLayout;
        // The parent's group reads this when it next collects its children. The request still
        // reaches that group, as the rebuilder looks for groups on the parents regardless of this
        // flag.
        set => SetProperty(ref _ignoreLayout, value);
    }

    public virtual float minWidth
    {
        get => _minWidth;
        set => SetProperty(ref _minWidth, value);
    }

    public virtual float minHeight
    {
        get => _minHeight;
        set => SetProperty(ref _minHeight, value);
    }

    public virtual float preferredWidth
    {
        get => _preferredWidth;
        set => SetProperty(ref _preferredWidth, value);
    }

    public virtual float preferredHeight
    {
        get => _preferredHeight;
        set => SetProperty(ref _preferredHeight, value);
    }

    public virtual float flexibleWidth
    {
        get => _flexibleWidth;
        set => SetProperty(ref _flexibleWidth, value);
    }

    public virtual float flexibleHeight
    {
        get => _flexibleHeight;
        set => SetProperty(ref _flexibleHeight, value);
    }

    public virtual int layoutPriority
    {
        get => _layoutPriority;
        set => SetProperty(ref _layoutPriority, value);
    }

    public virtual void CalculateLayoutInputHorizontal()
    {
    }

    public virtual void CalculateLayoutInputVertical()
    {
    }

    protected override void OnEnable() => SetDirty();

    protected override void OnDisable() => SetDirty();

    /// <summary>
    /// Schedules nothing if neither a group directly above nor a controller on this object is
    /// active.
    /// </summary>
    private void SetDirty() => LayoutRebuilder.MarkLayoutForRebuild((RectTransform)transform);

    private void SetProperty<T>(ref T field, T value)
    {
        if (!EqualityComparer<T>.Default.Equals(field, value))
        {
            field = value;
            SetDirty();
        }
    }
}
