/*
 * Forwards each read to Application without caching, and offers no setters, so plug-ins can't
 * change values through it.
 */
namespace Client.Community;

/// <summary>Read-only information about the game, for plug-ins.</summary>
public static class PluginApplication
{
    public static string productName => Application.productName;

    public static string version => Application.version;

    public static string systemLanguage => Application.systemLanguage;

    public static bool isFocused => Application.isFocused;
}
