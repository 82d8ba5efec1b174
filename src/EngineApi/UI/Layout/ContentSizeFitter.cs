/*
 * Sets its own rectangle's width, height or both to the minimum or preferred size that
 * LayoutUtility reports. LayoutRebuilder calls it in the horizontal and then the vertical pass,
 * before the groups on the same object, so that they divide the fitted size. Changed settings or
 * dimensions request a new layout.
 */
using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>Resizes a rectangle to fit its content.</summary>
[RequireComponent(typeof(RectTransform))]
public class ContentSizeFitter : UIBehaviour, ILayoutSelfController
{
    public enum FitMode
    {
        Unconstrained = 0,
        MinSize = 1,
        PreferredSize = 2,
    }

    private FitMode _horizontalFit;
    private FitMode _verticalFit;

    public FitMode horizontalFit
    {
        get => _horizontalFit;
        set
        {
            _horizontalFit = value;
            SetDirty();
        }
    }

    public FitMode verticalFit
    {
        get => _verticalFit;
        set
        {
            _verticalFit = value;
            SetDirty();
        }
    }

    public virtual void SetLayoutHorizontal() => Fit(_horizontalFit, RectTransform.Axis.Horizontal);

    public virtual void SetLayoutVertical() => Fit(_verticalFit, RectTransform.Axis.Vertical);

    protected override void OnEnable() => SetDirty();

    protected override void OnDisable() => SetDirty();

    /// <summary>
    /// Fit changes the dimensions itself. MarkLayoutForRebuild ignores requests from below the root
    /// being laid out, which keeps this from scheduling layouts endlessly.
    /// </summary>
    protected internal override void OnRectTransformDimensionsChange() => SetDirty();

    private void SetDirty() => LayoutRebuilder.MarkLayoutForRebuild((RectTransform)transform);

    private void Fit(FitMode mode, RectTransform.Axis axis)
    {
        if (mode != FitMode.Unconstrained)
        {
            var rect = (RectTransform)transform;
            rect.SetSizeWithCurrentAnchors(axis, mode == FitMode.MinSize
                ? LayoutUtility.GetMinSize(rect, (int)axis)
                : LayoutUtility.GetPreferredSize(rect, (int)axis));
        }
    }
}
