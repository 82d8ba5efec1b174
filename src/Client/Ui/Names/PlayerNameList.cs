using Client.Core;

namespace Client.Ui;

/// <summary>Random nicknames, for players who don't want to invent one.</summary>
public static class PlayerNameList
{
    /// <summary>The preference that stores the player's name.</summary>
    public const string Key = "PlayerName";

    /// <summary>The nicknames in the player's language.</summary>
    public static List<string> GetPlayerNameList() =>
        [.. (ContentFiles.ReadText($"Config/nicknames_{(IScriptHost.Live?.CallTextFunction("Languages.current", "") ?? "Chinese")}.txt") ?? "")
            .Split('\n', StringSplitOptions.RemoveEmptyEntries)];

    /// <summary>Saves a random nickname as the player's name, and returns it.</summary>
    public static string SaveRandomName()
    {
        var names = GetPlayerNameList();
        if (names.Count > 0)
        {
            Preferences.SetString(Key, names[Random.Range(0, names.Count)]);
        }
        return Preferences.GetString(Key);
    }
}
