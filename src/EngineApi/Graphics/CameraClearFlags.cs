namespace EngineApi;

/// <summary>What a camera finds in the picture before it draws.</summary>
public enum CameraClearFlags
{
    /// <summary>A sky, from the background colour below to the sky colour above.</summary>
    Skybox = 1,
    SolidColor = 2,

    /// <summary>The pictures of the cameras before it, all of them behind.</summary>
    Depth = 3,
    Nothing = 4,
}
