namespace EngineApi;

/// <summary>How the window opens.</summary>
public sealed record WindowOptions
{
    public int width { get; init; } = 1280;

    public int height { get; init; } = 720;

    public bool fullScreen { get; init; }

    public bool verticalSync { get; init; } = true;
}
