using Client.Core;

namespace Client.Community;

/// <summary>
/// Records how the plug-in has behaved on this machine. One that had to be terminated is skipped for some starts, and so is one whose code was running when
/// the program ended unexpectedly or froze, so that the next start works. Another version begins with a clean record.
/// </summary>
internal static class PluginCrashHistory
{
    private const string MarkerKind = "plugin";

    // Kept in the player's preferences, since plug-ins can't change those.
    private const string NameKey = "plugin_missed";
    private const string CrashesKey = "plugin_misses";
    private const string SkippedStartsKey = "plugin_rest";

    /// <summary>Seconds that a plug-in must have run before a normal end clears its record.</summary>
    private const float SecondsToClearHistory = 60;

    private static string s_pluginName = "";
    private static double s_startedAt;

    /// <summary>The plug-in that is skipped until the program ends.</summary>
    private static string? s_skippedPlugin;

    /// <summary>Records on the disk whether the plug-in's code, or work that it has caused, is running. Null until there is a file for it.</summary>
    public static CrashMarker? Marker { get; private set; }

    /// <summary>Called before the plug-in starts. False if it is skipped instead.</summary>
    public static bool TryRecordStart(string name)
    {
        s_pluginName = name = name[..Math.Min(name.Length, CrashMarker.MaxNameLength)];
        if (s_skippedPlugin == name)
        {
            return false;
        }
        var unfinished = CrashMarker.FindAll(DataFolder.player.path, MarkerKind).FindAll(status => status.IsUnfinished && status.Name == name);
        var backoff = unfinished.Where(static status => status.HasProcessEnded)
            .Aggregate(LoadBackoff(name), static (backoff, status) => backoff.AddCrash(status.HasFrozen));
        if (backoff.ShouldSkip)
        {
            SkipPlugin(backoff.SkipStart(), unfinished.Count > 0 ? "the program crashed while it was running" : "it has failed before");
            return false;
        }
        if (unfinished.Count > 0)
        {
            // The crash will be counted when the frozen game has ended.
            SkipPlugin(backoff, "another instance of the game is frozen with it");
            return false;
        }
        Marker ??= CrashMarker.Create(DataFolder.player.path, MarkerKind);
        Marker?.name = name;
        s_startedAt = Time.unscaledTime;
        return true;
    }

    /// <summary>Records that the plug-in had to be terminated.</summary>
    public static void RecordFailure(string reason) => SkipPlugin(LoadBackoff(s_pluginName).AddCrash(), reason);

    /// <summary>Records that the plug-in has ended normally.</summary>
    public static void RecordNormalEnd()
    {
        if (s_skippedPlugin != s_pluginName && Time.unscaledTime - s_startedAt >= SecondsToClearHistory && Preferences.HasKey(NameKey))
        {
            Preferences.DeleteKey(NameKey);
            Preferences.Save();
        }
    }

    /// <summary>Marks work that a fault of the plug-in could crash, until the returned scope is disposed.</summary>
    public static CrashMarker.WorkScope MarkRiskyWork() => CrashMarker.StartWork(Marker);

    /// <summary>Called when the system ends the program, for example because the computer shuts down: that isn't the plug-in's fault.</summary>
    public static void MarkProcessTerminated() => Marker?.MarkProcessTerminated();

    /// <summary>Sets the state back to that of a new program. For tests.</summary>
    internal static void Reset() => (Marker, s_skippedPlugin) = (null, null);

    private static CrashBackoff LoadBackoff(string name) =>
        Preferences.GetString(NameKey) == name ? new(Preferences.GetInt(CrashesKey), Preferences.GetInt(SkippedStartsKey)) : default;

    private static void SkipPlugin(CrashBackoff backoff, string reason)
    {
        s_skippedPlugin = s_pluginName;
        Preferences.SetString(NameKey, s_pluginName);
        Preferences.SetInt(CrashesKey, backoff.ConsecutiveCrashes);
        Preferences.SetInt(SkippedStartsKey, backoff.StartsToSkip);
        Preferences.Save();
        // The plug-in may have changed its version in the downloaded record, and would then count as a new one while its server can't be reached.
        FileHelper.DeleteDir(Config.DataPath + Config.PluginFile);
        Debug.LogWarning(
            $"The plug-in is disabled {(backoff.ShouldSkip ? $"now and for the next starts ({backoff.StartsToSkip})" : "until the next start")}: {reason}.");
    }
}
