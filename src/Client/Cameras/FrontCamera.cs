using Client.Core;

namespace Client.Cameras;

/// <summary>
/// Shows what lies over a level without being in it: scores, big words, the crown at the end. It looks at a place of its own, so that none of it
/// moves or grows with the level's cameras.
/// </summary>
[RequireComponent(typeof(Camera))]
public sealed class FrontCamera : SceneSingleton<FrontCamera>
{
    /// <summary>Where there is none, such things hang before the main camera.</summary>
    public static Camera? Present => ins != null ? ins.GetComponent<Camera>() : Camera.main;
}
