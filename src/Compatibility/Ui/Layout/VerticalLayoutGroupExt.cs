using EngineApi.UI;

namespace Client.Ui;

/// <summary>A layout group that can also grow backwards: each child is placed before the previous one.</summary>
public abstract class HorizontalOrVerticalLayoutGroupExt : HorizontalOrVerticalLayoutGroup
{
    public bool VerticalUp { get; set; }

    protected override bool growsBackwards => VerticalUp;

    /// <summary>Lets the children keep their sizes.</summary>
    public void Reset() => childControlWidth = childControlHeight = false;
}

public class VerticalLayoutGroupExt : HorizontalOrVerticalLayoutGroupExt
{
    public override void CalculateLayoutInputHorizontal()
    {
        base.CalculateLayoutInputHorizontal();
        CalcAlongAxis(0, isVertical: true);
    }

    public override void CalculateLayoutInputVertical() => CalcAlongAxis(1, isVertical: true);

    public override void SetLayoutHorizontal() => SetChildrenAlongAxis(0, isVertical: true);

    public override void SetLayoutVertical() => SetChildrenAlongAxis(1, isVertical: true);
}
