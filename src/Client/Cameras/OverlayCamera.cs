using Client.Core;

namespace Client.Cameras;

/// <summary>
/// Shows what appears over a level without being in it: scores, big letters, the countdown at the end of a race. It looks at a place of its own, so
/// that these don't move or grow with the level's cameras.
/// </summary>
[RequireComponent(typeof(Camera))]
public sealed class OverlayCamera : SceneSingleton<OverlayCamera>
{
    /// <summary>The scene's overlay camera, or the main camera if it has none.</summary>
    public static Camera? Current => ins != null ? ins.GetComponent<Camera>() : Camera.main;
}
