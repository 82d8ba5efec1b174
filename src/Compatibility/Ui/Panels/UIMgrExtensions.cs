namespace Client.Ui;

/// <summary>Functions of <see cref="UIMgr"/> that only other people's scripts call.</summary>
public static class UIMgrExtensions
{
    private static readonly System.Diagnostics.Stopwatch s_stopwatch = new();

    /// <summary>Puts a layer's newest panel below those with a higher sorting order.</summary>
    public static void RefreshPanelSiblingIndex(this UIMgr _, Transform layer) => PanelStack.InsertNewest(layer);

    /// <summary>Starts a stopwatch for scripts.</summary>
    public static void StartCollectionTime(this UIMgr _) => s_stopwatch.Restart();

    /// <summary>Milliseconds since <see cref="StartCollectionTime"/>.</summary>
    public static double StopCollectionTime(this UIMgr _)
    {
        s_stopwatch.Stop();
        return s_stopwatch.Elapsed.TotalMilliseconds;
    }
}
