namespace Client.Community;

/// <summary>What plug-ins may know of the program. They can't change it.</summary>
public static class PluginApplication
{
    public static string productName => Application.productName;

    public static string version => Application.version;

    public static string systemLanguage => Application.systemLanguage;

    public static bool isFocused => Application.isFocused;
}
