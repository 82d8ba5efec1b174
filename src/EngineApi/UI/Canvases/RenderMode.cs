namespace EngineApi;

/// <summary>Where a canvas is shown.</summary>
public enum RenderMode
{
    /// <summary>Over the whole picture, one unit a pixel.</summary>
    ScreenSpaceOverlay = 0,

    /// <summary>In front of a camera, filling what it sees.</summary>
    ScreenSpaceCamera = 1,

    /// <summary>In the scene like any other object.</summary>
    WorldSpace = 2,
}
