using System.Globalization;

namespace Client.Modes;

/// <summary>The levels that the player has played last, also before the program was started, so that a match alone begins with others.</summary>
public static class RecentLevels
{
    private const string PreferenceKey = "last_levels";

    /// <summary>In matches of all kinds.</summary>
    private const int MaxCount = 20;

    /// <summary>The newest last.</summary>
    internal static int[] All =>
        [.. Preferences.GetString(PreferenceKey).Split(' ').Select(static text => int.TryParse(text, CultureInfo.InvariantCulture, out var level) ? level : 0)];

    /// <summary>For a game that shall be the same as an earlier one.</summary>
    public static void Clear() => Preferences.DeleteKey(PreferenceKey);

    internal static void Add(int level) => Preferences.SetString(PreferenceKey, string.Join(' ', All.Append(level).TakeLast(MaxCount)));
}
