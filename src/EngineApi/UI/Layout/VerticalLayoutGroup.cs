/*
 * Runs both passes through the base class's axis methods, with axis 0 for horizontal and 1 for
 * vertical; only the horizontal calculation calls its base version first.
 */
namespace EngineApi.UI;

/// <summary>Arranges children in a column.</summary>
public class VerticalLayoutGroup : HorizontalOrVerticalLayoutGroup
{
    public override void CalculateLayoutInputHorizontal()
    {
        base.CalculateLayoutInputHorizontal();
        CalcAlongAxis(0, true);
    }

    public override void CalculateLayoutInputVertical() => CalcAlongAxis(1, true);

    public override void SetLayoutHorizontal() => SetChildrenAlongAxis(0, true);

    public override void SetLayoutVertical() => SetChildrenAlongAxis(1, true);
}
