/*
 * Holds fixed defaults as compile-time constants, plus two screen ratios that are computed at run
 * time. Code that uses a constant gets its value copied in when compiled, so such code must be
 * rebuilt after a change here.
 */
namespace Client.Data;

/// <summary>Camera modes for <see cref="Config.VIEW_MODE"/>.</summary>
public enum ViewMode
{
    M2D = 0,
    M25D = 1,
    M3D = 2,
    M3D_LOCK = 3,
}

/// <summary>Old defaults for the display, the network and a debug window. Nothing in the game reads them.</summary>
public static class Config
{
    public const string SERVER_IP = "127.0.0.1";
    public const string LOGIC_SERVER_IP = "127.0.0.1";
    public const int LOGIC_SERVER_PORT = 8002;
    public const int SERVER_PORT = 8111;

    /// <summary>Seconds.</summary>
    public const float fps_delay = 0.025f;

    public const int MAX_NETSOCKET_BUFFER_SIZE = 500;
    public const int MAX_FRAME_COUNT = 60000;
    /// <summary>
    /// Agrees with fps_delay, as 1 / 40 = 0.025 seconds, but neither is derived from the other.
    /// </summary>
    public const int MAX_FPS = 40;
    public const ViewMode VIEW_MODE = ViewMode.M25D;
    public const float DESIGNED_XF = 1136;
    public const float DESIGNED_YF = 640;
    public const bool NETWORK_SYNC_OPTIMA_ENABLE = true;
    public const int NETWORK_SYNC_OPTIMA_FPS = 20;
    public const bool DEBUG_LoadDebugWindow = true;
    public const bool DEBUG_EnableDebugWindow = false;
    public const bool DEBUG_EnableAutoClean = true;
    public const int DEBUG_MaxCount = 100;
    public const bool DEBUG_EnableAutoShowStackTrace = true;

    /// <summary>
    /// Computed once, when the class is initialised, so a later resize doesn't change it: a width
    /// of 2272 gives 2272 / 1136 = 2.
    /// </summary>
    public static readonly float SCREEN_SCALE_X = Screen.width / DESIGNED_XF;
    public static readonly float SCREEN_SCALE_Y = Screen.height / DESIGNED_YF;
}
