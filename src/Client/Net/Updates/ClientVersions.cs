using Client.Data;

namespace Client.Net;

/// <summary>The version that came with the program, and the version of the update in use.</summary>
internal static class ClientVersions
{
    private const string Key = "__client_version__";

    public static string BaseText => DevConfig.__VERSION__;

    public static Version? Base => Version.TryParse(BaseText);

    /// <summary>The version of the files in use.</summary>
    public static Version? Current => UpdateSelection.Current?.Version ?? Base;

    public static string CurrentText => Current?.ToString() ?? BaseText;

    /// <summary>Saves the version in the preferences, where scripts may look for it. The game itself goes by the files that it has.</summary>
    public static void Save()
    {
        if (Preferences.GetString(Key) != CurrentText)
        {
            Preferences.SetString(Key, CurrentText);
            Preferences.Save();
        }
    }
}
