namespace EngineApi;

/// <summary>The graphics quality. Until the player chooses a level, it depends on the frame rate.</summary>
public static class QualitySettings
{
    private static readonly (int Samples, int ShadowSide)[] s_levels = [(1, 1024), (4, 2048), (8, 4096)];

    private static readonly SlowRenderingDetector s_detector = new();

    private static int? s_chosen;
    private static int? s_measured;
    private static int s_vSyncCount = 1;

    public static string[] names { get; } = ["Fast", "Good", "Beautiful"];

    /// <summary>0 shows each frame as soon as it is ready; otherwise it waits for the screen.</summary>
    public static int vSyncCount
    {
        get => s_vSyncCount;
        set
        {
            s_vSyncCount = Math.Max(0, value);
            Screen.SetVerticalSync(s_vSyncCount > 0);
        }
    }

    /// <summary>The samples per pixel for render textures; 1 for no smoothing of edges.</summary>
    public static int antiAliasing => s_levels[GetQualityLevel()].Samples;

    /// <summary>
    /// The same for the window. At 1 its edges are smoothed afterwards, which looks nearly as good: four samples of each pixel are more than the memory
    /// of a weak graphics chip can transfer sixty times a second.
    /// </summary>
    internal static int windowSamples => GetQualityLevel() > 1 ? antiAliasing : 1;

    internal static int shadowSide => s_levels[GetQualityLevel()].ShadowSide;

    /// <summary>The level of detail of round shapes. At 0.5 heads have corners, and the outline behind them shows through as dots.</summary>
    internal static float roundness => GetQualityLevel() > 0 ? 1 : 0.7f;

    internal static bool softShadows => GetQualityLevel() > 0;

    /// <summary>The lowest level for a single frame that may take longer.</summary>
    internal static int atLeast { get; set; }

    /// <summary>How much of the window a panel has to cover for the world below it to be drawn only once: a little of it may still be visible around.</summary>
    internal static float coverOfPanels => GetQualityLevel() > 0 ? 0.999f : 0.5f;

    public static bool isChosen => s_chosen is not null;

    public static int GetQualityLevel() => Math.Max(atLeast, s_chosen ?? s_measured ?? DefaultLevel());

    public static void SetQualityLevel(int index) => s_chosen = Math.Clamp(index, 0, s_levels.Length - 1);

    public static void ForgetChoice() => s_chosen = null;

    /// <summary>Called with the duration of each frame. If many are too slow, the level drops for good: changing back and forth would be worse.</summary>
    internal static void Measure(float seconds)
    {
        if (!isChosen && GetQualityLevel() > 0 && s_detector.IsTooSlow(seconds))
        {
            s_measured = GetQualityLevel() - 1;
        }
    }

    /// <summary>With software rendering, the lowest level is certain to be the right one.</summary>
    private static int DefaultLevel() => Gl.isReady && Gl.isSoftware ? 0 : 1;
}
