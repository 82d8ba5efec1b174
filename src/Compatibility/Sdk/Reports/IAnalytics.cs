namespace Client.Sdk;

/// <summary>An analytics service. The game has none, and reports nothing.</summary>
public interface IAnalytics
{
    static IAnalytics? Live { get; set; }

    void Start(string appKey, string channel);

    /// <summary>Reports <c>event</c>, <c>level</c>, <c>use</c>, <c>start</c>, <c>finish</c> or <c>fail</c>, with the values of this event.</summary>
    void Report(string eventName, params object[] values);
}

/// <summary>Starts the analytics service, if there is one.</summary>
public sealed class UmengSDKHost : Core.SceneSingleton<UmengSDKHost>
{
    private static bool s_isStarted;

    /// <summary>The game's key at the service; empty while there is none.</summary>
    public static string AppKey { get; set; } = "";

    internal static void Report(string eventName, params object[] values)
    {
        if (s_isStarted && ins is not null)
        {
            IAnalytics.Live?.Report(eventName, values);
        }
    }

    protected override void Awake()
    {
        base.Awake();
        if (!s_isStarted && IAnalytics.Live is { } service)
        {
            s_isStarted = true;
            service.Start(AppKey, "App_Android");
        }
    }
}

/// <summary>Events that the scripts and the tutorial report.</summary>
public static class CustomsEventReporter
{
    public static void ReportEvent(string id, string? label)
    {
        if (string.IsNullOrEmpty(label))
        {
            UmengSDKHost.Report("event", id);
        }
        else
        {
            UmengSDKHost.Report("event", id, label);
        }
    }

    /// <summary>Reports the player's level, and the use of a test item.</summary>
    public static void ReportLv(int lv)
    {
        UmengSDKHost.Report("level", lv);
        UseItem("测试道具", 1, 1);
    }

    public static void UseItem(string itemId, int itemCount, double price) => UmengSDKHost.Report("use", itemId, itemCount, price);

    public static void StartLevel(string levelName) => ReportNamed("start", levelName);

    public static void FinishLevel(string levelName) => ReportNamed("finish", levelName);

    public static void FailLevel(string levelName) => ReportNamed("fail", levelName);

    /// <summary>Logs an error that a script reports.</summary>
    public static void ReportBugly(string str) => Debug.LogError("-->Reporter CS:" + str);

    private static void ReportNamed(string eventName, string levelName)
    {
        if (!string.IsNullOrEmpty(levelName))
        {
            UmengSDKHost.Report(eventName, levelName);
        }
    }
}
