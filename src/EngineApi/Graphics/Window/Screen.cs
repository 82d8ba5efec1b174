/*
 * Gives scripts static access to the window's size, mode and full-screen state. Calls go to the
 * attached DesktopWindow; while there is none, the properties fall back to fixed or stored values
 * and most setters do nothing. The width and height are stored apart from the window: attaching or
 * resizing it doesn't change them, so SetSize has to be called with the new size.
 */
namespace EngineApi;

/// <summary>The drawing area of the window. Without a window it is an imaginary one, whose size tests may set.</summary>
public sealed class Screen
{
    private static DesktopWindow? s_window;
    private static int s_width = 1136;
    private static int s_height = 640;

    public static int width => s_width;

    public static int height => s_height;

    public static float dpi => s_window?.dpi ?? 96;

    /// <summary>The window as a whole: a desktop hides no part of it.</summary>
    public static Rect safeArea => new(0, 0, width, height);

    public static Resolution currentResolution => s_window?.monitorResolution ?? new(width, height, 60);

    public static Resolution[] resolutions => [currentResolution];

    public static bool fullScreen
    {
        get => s_window?.isFullScreen ?? false;
        set => s_window?.SetFullScreen(value);
    }

    public static FullScreenMode fullScreenMode
    {
        // Exclusive full screen isn't kept apart: after setting ExclusiveFullScreen, this reads
        // FullScreenWindow once the window fills the screen.
        get => fullScreen ? FullScreenMode.FullScreenWindow : FullScreenMode.Windowed;
        set => fullScreen = value is FullScreenMode.FullScreenWindow or FullScreenMode.ExclusiveFullScreen;
    }

    // These have no effect on a desktop; scripts can still set and read them.
    public static int orientation { get; set; } = 3;
    public static int sleepTimeout { get; set; } = -1;
    public static bool autorotateToPortrait { get; set; }
    public static bool autorotateToPortraitUpsideDown { get; set; }
    public static bool autorotateToLandscapeLeft { get; set; } = true;
    public static bool autorotateToLandscapeRight { get; set; } = true;

    public static void SetResolution(int width, int height, bool fullscreen) => SetResolution(width, height, fullscreen, 0);

    public static void SetResolution(int width, int height, FullScreenMode fullscreenMode) => SetResolution(width, height, fullscreenMode, 0);

    public static void SetResolution(int width, int height, FullScreenMode fullscreenMode, int preferredRefreshRate) =>
        SetResolution(width, height, fullscreenMode is FullScreenMode.FullScreenWindow or FullScreenMode.ExclusiveFullScreen, preferredRefreshRate);

    public static void SetResolution(int width, int height, bool fullscreen, int preferredRefreshRate)
    {
        // Checked before anything changes, so a size such as 0 x 600 throws with or without a
        // window and leaves the mode as it was.
        if (width <= 0 || height <= 0)
        {
            throw new ArgumentException($"Invalid window size: {width} x {height}.");
        }
        if (s_window is null)
        {
            SetSize(width, height);
        }
        else
        {
            // Full screen has to end first: leaving it may put the window back at its earlier
            // size, which would undo a Resize made before. In full screen, width and height are
            // ignored.
            s_window.SetFullScreen(fullscreen);
            if (!fullscreen)
            {
                s_window.Resize(width, height);
            }
        }
    }

    internal static void SetVerticalSync(bool isEnabled) => s_window?.SetVerticalSync(isEnabled);

    internal static bool hasWindow => s_window is not null;

    /// <summary>
    /// Null detaches the window; the stored size stays as it was.
    /// </summary>
    internal static void Attach(DesktopWindow? window) => s_window = window;

    internal static void SetSize(int width, int height) => (s_width, s_height) = (width, height);
}
