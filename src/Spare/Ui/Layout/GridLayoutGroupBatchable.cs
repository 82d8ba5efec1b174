using EngineApi.UI;

namespace Client.Ui;

/// <summary>A grid whose cells' parts may be drawn together.</summary>
public sealed class GridLayoutGroupBatchable : GridLayoutGroup
{
    public int length { get; set; }

    public void Check()
    {
    }
}
