namespace EngineApi;

/// <summary>A place in the window's picture from which drawing can go on later, and what the picture looks like up to there.</summary>
/// <param name="Camera">The camera that goes on.</param>
/// <param name="Part">The slice of its view.</param>
/// <param name="Run">How many runs of loose triangles are there already.</param>
internal readonly record struct Stop(int Camera, int Part, int Run, int Stamp);
