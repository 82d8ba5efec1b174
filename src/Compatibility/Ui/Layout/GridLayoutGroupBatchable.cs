using EngineApi.UI;

namespace Client.Ui;

/// <summary>An ordinary grid. Its own members have no effect.</summary>
public sealed class GridLayoutGroupBatchable : GridLayoutGroup
{
    public int length { get; set; }

    public void Check()
    {
    }
}
