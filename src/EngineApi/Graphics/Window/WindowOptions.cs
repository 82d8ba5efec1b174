namespace EngineApi;

/// <summary>How the window opens.</summary>
public sealed record WindowOptions
{
    public int width { get; init; } = 1280;

    public int height { get; init; } = 720;

    /// <summary>Whether the window is enlarged by the desktop's scale factor, and made smaller if it wouldn't fit on the screen.</summary>
    public bool fitsDesktop { get; init; }

    public bool fullScreen { get; init; }

    /// <summary>The PNG file of the icon for taskbars.</summary>
    public string? icon { get; init; }

    public bool verticalSync { get; init; } = true;

    /// <summary>Called on another thread while the system opens the window, and completed before the engine starts.</summary>
    public Action startupWork { get; init; } = static () => { };
}
