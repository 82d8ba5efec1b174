namespace EngineApi;

/// <summary>The graphics quality. Until the player chooses a level, it depends on the frame rate.</summary>
public static class QualitySettings
{
    /// <summary>Samples per pixel, and the width and height of the shadow map.</summary>
    private static readonly (int Samples, int ShadowSide)[] s_levels = [(1, 1024), (4, 2048), (8, 4096)];

    private static readonly SlowRenderingDetector s_slowRendering = new();

    private static int? s_userLevel;
    private static int? s_measuredLevel;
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
    /// The samples per pixel for the window. At 1 its edges are smoothed afterwards, which looks nearly as good: four samples of each pixel are more
    /// than the memory of a weak graphics chip can transfer sixty times a second.
    /// </summary>
    internal static int windowSamples => GetQualityLevel() > 1 ? antiAliasing : 1;

    internal static int shadowMapSize => s_levels[GetQualityLevel()].ShadowSide;

    /// <summary>The level of detail of round shapes. At 0.5 heads have corners, and the outline behind them shows through as dots.</summary>
    internal static float roundness => GetQualityLevel() > 0 ? 1 : 0.7f;

    internal static bool softShadows => GetQualityLevel() > 0;

    /// <summary>The minimum level, which is raised for a screenshot: a single frame may take longer.</summary>
    internal static int minLevel { get; set; }

    /// <summary>
    /// How much of the window a panel has to cover, 0 to 1, for the world below it to become a still picture. Around the panel this picture stays visible.
    /// </summary>
    internal static float minPanelCoverage => GetQualityLevel() > 0 ? 0.999f : 0.5f;

    public static bool isSetByUser => s_userLevel is not null;

    public static int GetQualityLevel() => Math.Max(minLevel, s_userLevel ?? s_measuredLevel ?? DefaultLevel());

    public static void SetQualityLevel(int index) => s_userLevel = Math.Clamp(index, 0, s_levels.Length - 1);

    public static void ResetQualityLevel() => s_userLevel = null;

    /// <summary>Records a frame's duration. If many are too long, the level drops and doesn't rise by itself: changing back and forth would be worse.</summary>
    internal static void RecordFrameTime(float seconds)
    {
        if (!isSetByUser && GetQualityLevel() > 0 && s_slowRendering.RecordFrame(seconds))
        {
            s_measuredLevel = GetQualityLevel() - 1;
        }
    }

    /// <summary>With software rendering, the lowest level is certain to be the right one.</summary>
    private static int DefaultLevel() => Gl.isReady && Gl.isSoftware ? 0 : 1;
}
