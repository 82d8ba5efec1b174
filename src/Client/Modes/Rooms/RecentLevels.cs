using System.Globalization;

namespace Client.Modes;

/// <summary>The levels that the player has played last. They are stored, so that a solo match begins with different levels even after a restart.</summary>
public static class RecentLevels
{
    private const string PreferenceKey = "last_levels";

    /// <summary>The number of stored levels, from matches of all kinds.</summary>
    private const int MaxCount = 20;

    /// <summary>The newest last.</summary>
    internal static int[] All =>
        [.. Preferences.GetString(PreferenceKey).Split(' ').Select(static text => int.TryParse(text, CultureInfo.InvariantCulture, out var level) ? level : 0)];

    /// <summary>Called if the game has to be reproducible, since the choice of levels depends on the last ones.</summary>
    public static void Clear() => Preferences.DeleteKey(PreferenceKey);

    internal static void Add(int level) => Preferences.SetString(PreferenceKey, string.Join(' ', All.Append(level).TakeLast(MaxCount)));
}
