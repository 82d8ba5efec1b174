namespace EngineApi;

/// <summary>How a camera clears the image before it draws.</summary>
public enum CameraClearFlags
{
    /// <summary>Fills it with a sky, from the background color below to the sky color above.</summary>
    Skybox = 1,
    SolidColor = 2,

    /// <summary>Only clears depths: everything that earlier cameras have drawn stays, as a background.</summary>
    Depth = 3,
    Nothing = 4,
}
