using Client.Core;

namespace Client.Community;

/// <summary>
/// Records how the plug-in has behaved on this machine. One that had to be ended is left out for some starts, and so is one that was running when the
/// program ended unexpectedly or froze: what broke one start isn't there at the next. Another version begins with a clean record.
/// </summary>
internal static class PluginCrashHistory
{
    private const string Kind = "plugin";

    // Plug-ins can't change the player's preferences.
    private const string NameKey = "plugin_missed";
    private const string MissesKey = "plugin_misses";
    private const string RestKey = "plugin_rest";

    /// <summary>Seconds that a plug-in must have run before a normal end clears its record.</summary>
    private const float LongEnough = 60;

    private static string s_name = "";
    private static double s_begun;

    /// <summary>The plug-in that this run of the program leaves out.</summary>
    private static string? s_resting;

    /// <summary>Marks on the disk that the plug-in's code runs, or work that it has caused. Null if the disk refuses that.</summary>
    public static CrashMarker? Mark { get; private set; }

    /// <summary>False while it is left out.</summary>
    public static bool MayRun(string name)
    {
        s_name = name = name[..Math.Min(name.Length, CrashMarker.MaxNameLength)];
        if (s_resting == name)
        {
            return false;
        }
        var left = CrashMarker.FindAll(DataFolder.player.path, Kind).FindAll(work => work.IsLeft && work.Name == name);
        var backoff = left.Where(static work => work.HasEnded).Aggregate(Find(name), static (backoff, work) => backoff.Add(work.HasFrozen));
        if (backoff.ShouldSkip)
        {
            Rest(backoff.SkipStart(), left.Count > 0 ? "the program crashed while it was running" : "it has failed before");
            return false;
        }
        if (left.Count > 0)
        {
            // Its miss counts once that window has ended.
            Rest(backoff, "another window is frozen while running it");
            return false;
        }
        Mark ??= CrashMarker.Create(DataFolder.player.path, Kind);
        Mark?.name = name;
        s_begun = Time.unscaledTime;
        return true;
    }

    /// <summary>Records that it had to be ended.</summary>
    public static void RecordFailure(string why) => Rest(Find(s_name).Add(), why);

    /// <summary>Records that it has ended normally.</summary>
    public static void Leave()
    {
        if (s_resting != s_name && Time.unscaledTime - s_begun >= LongEnough && Preferences.HasKey(NameKey))
        {
            Preferences.DeleteKey(NameKey);
            Preferences.Save();
        }
    }

    /// <summary>Marks work, until the result is disposed, that a fault of the plug-in could crash.</summary>
    public static CrashMarker.WorkScope Work() => CrashMarker.StartWork(Mark);

    /// <summary>Called when the system ends the program, because the player logs out or somebody stops it: that isn't the plug-in's fault.</summary>
    public static void Excuse() => Mark?.MarkTerminated();

    /// <summary>Sets the state back to that of a new program. For tests.</summary>
    internal static void Forget() => (Mark, s_resting) = (null, null);

    private static CrashBackoff Find(string name) =>
        Preferences.GetString(NameKey) == name ? new(Preferences.GetInt(MissesKey), Preferences.GetInt(RestKey)) : default;

    private static void Rest(CrashBackoff backoff, string why)
    {
        s_resting = s_name;
        Preferences.SetString(NameKey, s_name);
        Preferences.SetInt(MissesKey, backoff.ConsecutiveCrashes);
        Preferences.SetInt(RestKey, backoff.StartsToSkip);
        Preferences.Save();
        // The plug-in may have written another version there, which would count while its server can't be reached.
        FileHelper.DeleteDir(Config.DataPath + Config.PluginFile);
        Debug.LogWarning(
            $"The plug-in is disabled {(backoff.ShouldSkip ? $"now and for the next starts ({backoff.StartsToSkip})" : "until the next start")}: {why}.");
    }
}
