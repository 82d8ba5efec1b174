namespace EngineApi;

/// <summary>What a camera clears before it draws.</summary>
public enum CameraClearFlags
{
    /// <summary>A sky, from the background color below to the sky color above.</summary>
    Skybox = 1,
    SolidColor = 2,

    /// <summary>Only depths: everything that earlier cameras have drawn stays, as a background.</summary>
    Depth = 3,
    Nothing = 4,
}
