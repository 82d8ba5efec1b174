namespace EngineApi;

/// <summary>A point at which the drawing of the window can be resumed, and a hash of everything that is drawn before it.</summary>
/// <param name="Camera">The index of the camera to resume with.</param>
/// <param name="Part">The index of the depth slice of its view; the farthest is 0.</param>
/// <param name="DrawnRuns">The number of draw calls for sprites, lines and canvases in this slice that are done already.</param>
internal readonly record struct ResumePoint(int Camera, int Part, int DrawnRuns, int Hash);
