namespace EngineApi;

/// <summary>A point at which drawing the window can be resumed, and a hash of what is drawn before it, except below a panel that covers the view.</summary>
/// <param name="CameraIndex">The index of the camera to resume with.</param>
/// <param name="PartIndex">The index of the depth slice of its view; the farthest is 0.</param>
/// <param name="DrawnTriangleRuns">The number of draw calls for sprites, lines and canvases in this slice that are done already.</param>
internal readonly record struct ResumePoint(int CameraIndex, int PartIndex, int DrawnTriangleRuns, int Hash);
