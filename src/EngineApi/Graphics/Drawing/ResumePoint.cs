namespace EngineApi;

/// <summary>Where drawing the window can resume, and a hash of what is drawn before. The hash ignores movement below a panel that covers the view.</summary>
/// <param name="CameraIndex">The index of the camera to resume with.</param>
/// <param name="SliceIndex">The index in <see cref="CameraDrawList.Slices"/>; the farthest is 0.</param>
/// <param name="TriangleRunIndex">The index of the draw call to resume with, among those for sprites, lines and canvases in this slice.</param>
internal readonly record struct ResumePoint(int CameraIndex, int SliceIndex, int TriangleRunIndex, int Hash);
