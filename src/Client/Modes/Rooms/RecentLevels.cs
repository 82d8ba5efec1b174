using System.Globalization;

namespace Client.Modes;

/// <summary>The levels that the player has played last, also before the program was started, so that a match alone begins with others.</summary>
public static class RecentLevels
{
    private const string Preference = "last_levels";

    /// <summary>In matches of all kinds.</summary>
    private const int Most = 20;

    /// <summary>The newest last.</summary>
    internal static int[] All =>
        [.. Preferences.GetString(Preference).Split(' ').Select(static text => int.TryParse(text, CultureInfo.InvariantCulture, out var level) ? level : 0)];

    /// <summary>For a game that shall be the same as an earlier one.</summary>
    public static void Forget() => Preferences.DeleteKey(Preference);

    internal static void Add(int level) => Preferences.SetString(Preference, string.Join(' ', All.Append(level).TakeLast(Most)));
}
