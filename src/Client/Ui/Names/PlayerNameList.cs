using Client.Core;

namespace Client.Ui;

/// <summary>Nicknames for players who haven't thought of one.</summary>
public static class PlayerNameList
{
    /// <summary>Where the player's name is kept.</summary>
    public const string Key = "PlayerName";

    /// <summary>Those of the player's language.</summary>
    public static List<string> GetPlayerNameList() =>
        [.. (ContentFiles.ReadText($"Config/nicknames_{(IScriptHost.Live?.CallTextFunction("Languages.Current", "") ?? "Chinese")}.txt") ?? "")
            .Split('\n', StringSplitOptions.RemoveEmptyEntries)];

    /// <summary>A random one, which becomes the player's name.</summary>
    public static string Draw()
    {
        var names = GetPlayerNameList();
        if (names.Count > 0)
        {
            Preferences.SetString(Key, names[Random.Range(0, names.Count)]);
        }
        return Preferences.GetString(Key);
    }
}
