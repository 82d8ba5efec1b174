namespace Client.Ui;

public class LoopHorizontalScrollRect : LoopScrollRect
{
    public LoopHorizontalScrollRect() => (horizontal, vertical) = (true, false);
}

/// <summary>Fills the <see cref="LoopScrollRect"/> on the same object at the start.</summary>
public class InitOnStart : ScriptBehaviour
{
    public int totalCount { get; set; } = -1;

    protected override void Start()
    {
        if (GetComponent<LoopScrollRect>() is { } list)
        {
            list.totalCount = totalCount;
            list.RefillCells();
        }
    }
}
