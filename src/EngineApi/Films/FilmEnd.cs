namespace EngineApi;

/// <summary>What has come of a film.</summary>
/// <param name="HasFilm">There is one, up to where it ended.</param>
/// <param name="IsDiskFull">It ended for that.</param>
public readonly record struct FilmEnd(bool HasFilm, bool IsDiskFull);
