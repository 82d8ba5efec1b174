using System.ComponentModel;
using System.Diagnostics;

namespace EngineApi;

/// <summary>The program itself: its name, its folders, its end.</summary>
public static class Application
{
    public static string productName { get; set; } = "Program";

    public static string version { get; set; } = "1.0";

    /// <summary>The folder for the player's files; it exists.</summary>
    public static string persistentDataPath { get; set; } = Path.GetTempPath();

    /// <summary>The folder of the content that was installed with the game.</summary>
    public static string dataPath => ContentFiles.basePath;

    /// <summary>The language of the system: "ChineseSimplified", "ChineseTraditional", or "English" for all others.</summary>
    public static string systemLanguage { get; set; } = FindLanguage();

    /// <summary>The highest frame rate; 0 for no limit but the screen's. At 60, fast screens may get more (<see cref="ScreenRate"/>).</summary>
    public static int targetFrameRate { get; set; } = 60;

    public static bool runInBackground { get; set; } = true;

    public static bool isFocused { get; private set; } = true;

    /// <summary>Whether the window can't be seen, because it is minimized or hidden.</summary>
    public static bool isPaused => Engine.current.isPaused;

    /// <summary>Raised when the system has hardly any memory left.</summary>
    public static event Action? lowMemory;

    /// <summary>Ends the program after this frame.</summary>
    public static void Quit() => Engine.current.wantsToQuit = true;

    /// <summary>Shows a web page in the player's browser. Any other address is refused: it could start a program.</summary>
    public static void OpenURL(string? url)
    {
        if (!Uri.TryCreate(url, UriKind.Absolute, out var page) || page.Scheme is not ("http" or "https"))
        {
            Debug.LogError("OpenURL: not an http or https address.");
            return;
        }
        try
        {
            Process.Start(new ProcessStartInfo(page.AbsoluteUri) { UseShellExecute = true })?.Dispose();
        }
        catch (Win32Exception)
        {
            Debug.LogWarning("OpenURL: no browser found.");
        }
    }

    /// <summary>The desktop's data folder for a program of this name.</summary>
    public static string DefaultDataPath()
    {
        var dataHome = Environment.GetEnvironmentVariable("XDG_DATA_HOME");
        if (string.IsNullOrEmpty(dataHome))
        {
            // Returned even if it doesn't exist, so that messages can name it.
            var profile = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile, Environment.SpecialFolderOption.DoNotVerify);
            dataHome = Path.Combine(profile, ".local", "share");
        }
        return Path.Combine(dataHome, productName.ToLowerInvariant());
    }

    /// <summary>Called by the owner of the window.</summary>
    public static void SetFocus(bool focused)
    {
        if (isFocused != focused)
        {
            isFocused = focused;
            Engine.current.NotifyBehaviours(focused ? static script => script.OnApplicationFocus(true) : static script => script.OnApplicationFocus(false));
        }
    }

    /// <summary>Called by the owner of the window when it is hidden or shown again.</summary>
    public static void SetPaused(bool paused)
    {
        Engine.current.isPaused = paused;
        Engine.current.NotifyBehaviours(script => script.OnApplicationPause(paused));
    }

    internal static void RaiseLowMemory() => SafeInvoker.CallAll(lowMemory);

    private static string FindLanguage()
    {
        string[] variables = ["LC_ALL", "LC_MESSAGES", "LANG"];
        var name = variables.Select(Environment.GetEnvironmentVariable).FirstOrDefault(static value => !string.IsNullOrEmpty(value)) ?? "";
        return !name.StartsWith("zh", StringComparison.Ordinal) ? "English"
            : name.StartsWith("zh_TW", StringComparison.Ordinal) || name.StartsWith("zh_HK", StringComparison.Ordinal) ? "ChineseTraditional"
            : "ChineseSimplified";
    }
}
