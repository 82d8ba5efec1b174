using Client.Data;

namespace Client.Net;

/// <summary>The version that came with the program, and the one that updates have made of it.</summary>
internal static class ClientVersions
{
    private const string Key = "__client_version__";

    public static string BaseText => DevConfig.__VERSION__;

    /// <summary>At first the one that came with the program.</summary>
    public static string StoredText
    {
        get
        {
            var stored = Preferences.GetString(Key);
            if (string.IsNullOrEmpty(stored))
            {
                StoredText = stored = BaseText;
            }
            return stored;
        }

        set
        {
            if (Preferences.GetString(Key) != value)
            {
                Preferences.SetString(Key, value);
                Preferences.Save();
            }
        }
    }

    public static Version? Base => Version.TryParse(BaseText);

    public static Version? Stored => Version.TryParse(StoredText);

    /// <summary>The newer one: who installs a new program needs the files of before no more.</summary>
    public static Version? Current => Base is { } own && Stored is { } stored ? own.CompareTo(stored) >= 0 ? own : stored : null;
}
