namespace EngineApi;

/// <summary>How the window opens.</summary>
public sealed record WindowOptions
{
    public int width { get; init; } = 1280;

    public int height { get; init; } = 720;

    /// <summary>Where the desktop shows everything larger, the window is larger by as much.</summary>
    public bool followsDesktop { get; init; }

    public bool fullScreen { get; init; }

    /// <summary>The PNG file of a picture for taskbars.</summary>
    public string? icon { get; init; }

    public bool verticalSync { get; init; } = true;

    /// <summary>What the game can do on another thread while the system opens the window; done before the engine starts.</summary>
    public Action meanwhile { get; init; } = static () => { };
}
