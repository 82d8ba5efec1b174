using EngineApi.UI;

namespace Client.Ui;

/// <summary>A grid whose cells may be drawn in batches.</summary>
public sealed class GridLayoutGroupBatchable : GridLayoutGroup
{
    public int length { get; set; }

    public void Check()
    {
    }
}
