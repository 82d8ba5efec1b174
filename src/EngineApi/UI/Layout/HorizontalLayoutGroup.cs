/*
 * Lays out children in a row by passing isVertical: false to the shared base methods, which makes
 * axis 0 the main axis and axis 1 the cross axis. The horizontal calculation collects the children
 * first.
 */
namespace EngineApi.UI;

/// <summary>Arranges children in a row.</summary>
public class HorizontalLayoutGroup : HorizontalOrVerticalLayoutGroup
{
    public override void CalculateLayoutInputHorizontal()
    {
        base.CalculateLayoutInputHorizontal();
        CalcAlongAxis(0, isVertical: false);
    }

    public override void CalculateLayoutInputVertical() => CalcAlongAxis(1, isVertical: false);

    public override void SetLayoutHorizontal() => SetChildrenAlongAxis(0, isVertical: false);

    public override void SetLayoutVertical() => SetChildrenAlongAxis(1, isVertical: false);
}
