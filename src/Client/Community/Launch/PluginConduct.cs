using Client.Core;

namespace Client.Community;

/// <summary>
/// How the plug-in has behaved on this machine. One that had to be ended has a rest, and so has one that was at work when the program ended or stood
/// still: what broke one start isn't there at the next. Another version begins anew.
/// </summary>
internal static class PluginConduct
{
    private const string Kind = "plugin";

    // Plug-ins can't change the player's preferences.
    private const string NameKey = "plugin_missed";
    private const string MissesKey = "plugin_misses";
    private const string RestKey = "plugin_rest";

    /// <summary>Seconds after which one that ends in good order has come through well.</summary>
    private const float LongEnough = 60;

    private static string s_name = "";
    private static double s_begun;

    /// <summary>The one that this run of the program goes without.</summary>
    private static string? s_resting;

    /// <summary>Set while its code runs, or work that it has ordered. Null when the disk refuses.</summary>
    public static WorkMark? Mark { get; private set; }

    /// <summary>False while it has a rest.</summary>
    public static bool MayRun(string name)
    {
        s_name = name = name[..Math.Min(name.Length, WorkMark.LongestName)];
        if (s_resting == name)
        {
            return false;
        }
        var left = WorkMark.FindAll(DataFolder.player.path, Kind).FindAll(work => work.IsLeft && work.Name == name);
        var misses = left.Where(static work => work.HasEnded).Aggregate(Find(name), static (misses, work) => misses.Add(work.HasFrozen));
        if (misses.IsResting)
        {
            Rest(misses.Wait(), left.Count > 0 ? "the program ended while it was at work" : "it has failed before");
            return false;
        }
        if (left.Count > 0)
        {
            // Its miss counts once that window has ended.
            Rest(misses, "another window stands still with it");
            return false;
        }
        Mark ??= WorkMark.Take(DataFolder.player.path, Kind);
        Mark?.name = name;
        s_begun = Time.unscaledTime;
        return true;
    }

    /// <summary>It had to be ended.</summary>
    public static void Miss(string why) => Rest(Find(s_name).Add(), why);

    /// <summary>It has ended in good order.</summary>
    public static void Leave()
    {
        if (s_resting != s_name && Time.unscaledTime - s_begun >= LongEnough && Preferences.HasKey(NameKey))
        {
            Preferences.DeleteKey(NameKey);
            Preferences.Save();
        }
    }

    /// <summary>What is done until its end could be brought down by a fault of the plug-in's.</summary>
    public static WorkMark.Shift Work() => WorkMark.Work(Mark);

    /// <summary>The system ends the program: the player logs out, or somebody stops it.</summary>
    public static void Excuse() => Mark?.Excuse();

    /// <summary>As if the program began anew. For tests.</summary>
    internal static void Forget() => (Mark, s_resting) = (null, null);

    private static Misses Find(string name) =>
        Preferences.GetString(NameKey) == name ? new(Preferences.GetInt(MissesKey), Preferences.GetInt(RestKey)) : default;

    private static void Rest(Misses misses, string why)
    {
        s_resting = s_name;
        Preferences.SetString(NameKey, s_name);
        Preferences.SetInt(MissesKey, misses.InARow);
        Preferences.SetInt(RestKey, misses.Rest);
        Preferences.Save();
        // It could have written another version there, for a time without its server.
        FileHelper.DeleteDir(Config.DataPath + Config.PluginFile);
        Debug.LogWarning($"The game goes on without the plug-in, {(misses.IsResting ? $"also at the next starts ({misses.Rest})" : "until the next start")}: {why}.");
    }
}
