using System.Globalization;
using System.Net.NetworkInformation;
using System.Runtime.InteropServices;

namespace Client.Community;

/// <summary>Reports the steps of a plug-in's start to the log server, once the game knows one.</summary>
public static class Report
{
    private const string FirstDay = "is_first_day";
    private const int CommandId = 1100;
    private const int Type = 2;

    private static string? s_earlierRunMark;
    private static Task s_pendingReports = Task.CompletedTask;

    /// <summary>Completed when the server has named its port for reports, or doesn't respond.</summary>
    private static TaskCompletionSource s_portKnown = new();

    /// <summary>Milliseconds on the plug-ins' stopwatch, which the first call starts.</summary>
    /// <param name="start">An earlier result, to get the time since then; 0 for the time since the first call.</param>
    public static long GetMillisecondTime(long start)
    {
        NimbraDebug.StartOnce();
        return NimbraDebug.GetTime() - start;
    }

    /// <summary>Holds back reports until <see cref="ReleaseReports"/>: before, <see cref="PluginNetwork"/> doesn't allow the server's port for them.</summary>
    internal static void HoldReports()
    {
        // First releases the reports of an earlier start: otherwise the program's end would wait for them forever.
        ReleaseReports();
        s_portKnown = new();
        s_pendingReports = Task.WhenAll(s_pendingReports, s_portKnown.Task);
    }

    internal static void ReleaseReports() => s_portKnown.TrySetResult();

    /// <summary>Sends in the background, one after another: else the first report would freeze the game for some frames when the hub appears.</summary>
    internal static void Send(int id, string name, string? key = null, string? value = null)
    {
        if (Config.LogConfig is { Count: > 0 })
        {
            // Read now: until the report is sent, the game's id may be set and the player may log in.
            var (time, gameId, userData) = (DateTime.Now, Config.game_appId, Nimbra.userData);
            s_pendingReports = s_pendingReports.ContinueWith(_ => SendNow(id, name, key, value, time, gameId, userData), TaskScheduler.Default);
        }
    }

    /// <summary>Waits for pending reports, before <see cref="Config.Reset"/> forgets the server's address. No server can delay these datagrams.</summary>
    internal static void WaitForReports()
    {
        ReleaseReports();
        s_pendingReports.Wait();
    }

    private static void SendNow(int id, string name, string? key, string? value, DateTime time, string? gameId, Dictionary<string, object?>? userData)
    {
        try
        {
            var report = CreateReport(time, gameId, userData);
            (report["event_name"], report["event_id"]) = (name, id.ToString(CultureInfo.InvariantCulture));
            if (key is not null)
            {
                report[key] = value;
            }
            Loger.SendMsgToServer(PluginJson.Write(report), CommandId, Type);
        }
        catch (Exception e)
        {
            Loger.showDebugLog(e);
        }
    }

    private static Dictionary<string, object?> CreateReport(DateTime time, string? gameId, Dictionary<string, object?>? userData)
    {
        var report = new Dictionary<string, object?>
        {
            ["os_version"] = RuntimeInformation.OSDescription,
            ["model"] = $"PC {RuntimeInformation.OSArchitecture}",
            ["os"] = DeviceMess.GetPlatform(),
            ["datetime"] = time.ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture),
            ["lib_version"] = Config.version,
            ["network_type"] = DeviceMess.GetInternet(),
            ["screen_width"] = Screen.width,
            ["screen_height"] = Screen.height,
            ["device_id"] = GetDeviceId(),
            [FirstDay] = IsFirstRun(),
            ["game_id"] = gameId,
        };
        if (userData?.GetValueOrDefault("game_version") is string { Length: > 0 } version)
        {
            report["game_vers"] = version;
        }
        if (userData?.GetValueOrDefault("channel") is string { Length: > 0 } channel)
        {
            report["game_channel"] = channel;
        }
        if (PluginJson.Parse(userData?.GetValueOrDefault("login_data") as string) is Dictionary<string, object?> account
            && account.GetValueOrDefault("entity") is Dictionary<string, object?> { Count: > 0 } entity)
        {
            report["userid"] = entity.GetValueOrDefault("openid") as string;
        }
        return report;
    }

    /// <summary>A random id that stays the same, and reveals nothing about the device.</summary>
    private static string GetDeviceId()
    {
        var file = Config.DataPath + "device.txt";
        if (Config.GetFileContent(file) is { Length: > 0 } known)
        {
            return known;
        }
        var deviceId = Guid.NewGuid().ToString("N");
        AtomicFile.Write(file, deviceId);
        return deviceId;
    }

    /// <summary>True during the whole first run. Despite its text, <see cref="FirstDay"/>, the file that this run leaves marks all later ones.</summary>
    private static bool IsFirstRun()
    {
        var file = Config.DataPath + "firstDay.txt";
        s_earlierRunMark ??= Config.GetFileContent(file);
        if (s_earlierRunMark == FirstDay)
        {
            return false;
        }
        if (!File.Exists(file))
        {
            AtomicFile.Write(file, FirstDay);
        }
        return true;
    }
}

/// <summary>Information about the device for plug-ins.</summary>
public sealed class DeviceMess
{
    public static bool IsArch64() => Environment.Is64BitProcess;

    public static string GetPlatform() =>
        OperatingSystem.IsWindows() ? "windows"
        : OperatingSystem.IsMacOS() ? "mac"
        : OperatingSystem.IsLinux() ? "LinuxPlayer"
        : "Unknown";

    /// <summary>The language that the player has chosen, or else the machine's.</summary>
    public static string GetLanguage() => Preferences.GetString("language") switch
    {
        "Chinese" => "ChineseSimplified",
        "" => Application.systemLanguage,
        var chosen => chosen,
    };

    public static string GetInternet() => NetworkInterface.GetIsNetworkAvailable() ? "WIFI" : "NO";
}

/// <summary>The stopwatch for <see cref="Report.GetMillisecondTime"/>. Plug-ins can stop it.</summary>
public sealed class NimbraDebug
{
    private static readonly System.Diagnostics.Stopwatch s_watch = new();
    private static bool s_hasStarted;

    public static void StartTime() => s_watch.Start();

    public static void StopTime() => s_watch.Stop();

    public static long GetTime() => s_watch.ElapsedMilliseconds;

    internal static void StartOnce()
    {
        if (!s_hasStarted)
        {
            s_hasStarted = true;
            s_watch.Start();
        }
    }
}
