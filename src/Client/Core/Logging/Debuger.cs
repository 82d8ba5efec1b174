using Client.Data;

namespace Client.Core;

/// <summary>A crash-report service; a build that has one sets it in <see cref="Debuger"/>.</summary>
public interface ICrashReports
{
    void SetDebugMode(bool on);

    void Start(string appId);

    void EnableExceptionHandler();
}

/// <summary>Starts the crash reports: into the log, or to a service when the build has one.</summary>
public static class Debuger
{
    private static bool _hasInit;

    public static ICrashReports Service { get; set; } = new CrashLog();

    /// <summary>The application's ids at the service, by the kind of build; empty without a service.</summary>
    public static (string iOS, string Android) DevelopmentIds { get; set; } = ("", "");

    public static (string iOS, string Android) ReleaseIds { get; set; } = ("", "");

    public static (string iOS, string Android) TestIds { get; set; } = ("", "");

    /// <summary>The ids that <see cref="InitSDK"/> has chosen.</summary>
    public static string BuglyAppIDForiOS { get; private set; } = "";

    public static string BuglyAppIDForAndroid { get; private set; } = "";

    /// <summary>Chooses the ids again at each call, but starts the service once.</summary>
    public static void InitSDK()
    {
        (BuglyAppIDForiOS, BuglyAppIDForAndroid) = (ServerPlatform)DevConfig._ServerPlatform switch
        {
            ServerPlatform.ServerDev or ServerPlatform.ServerQA or ServerPlatform.ServerTencentDev => DevelopmentIds,
            ServerPlatform.ServerRelease => ReleaseIds,
            _ => TestIds,
        };
        if (_hasInit)
        {
            return;
        }
        _hasInit = true;
        Service.SetDebugMode(false);
        Service.Start(BuglyAppIDForAndroid);
        Service.EnableExceptionHandler();
    }
}
