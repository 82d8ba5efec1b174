namespace EngineApi;

/// <summary>The result of a recording.</summary>
/// <param name="HasVideo">Whether there is a video, at least up to where the recording ended.</param>
/// <param name="IsDiskFull">Whether it ended because the disk was full.</param>
public readonly record struct RecordingResult(bool HasVideo, bool IsDiskFull);
