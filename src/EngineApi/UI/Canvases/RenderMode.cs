namespace EngineApi;

/// <summary>Where a canvas is shown.</summary>
public enum RenderMode
{
    /// <summary>Above everything that cameras show, with screen pixels as positions.</summary>
    ScreenSpaceOverlay = 0,

    /// <summary>In front of a camera, filling its view.</summary>
    ScreenSpaceCamera = 1,

    /// <summary>In the scene like any other object.</summary>
    WorldSpace = 2,
}
