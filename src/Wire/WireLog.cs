using Logging;

namespace Wire;

/// <summary>The log of the network code. Each program sets its own functions once, at the start; any thread may call them.</summary>
public static class WireLog
{
    private static readonly ErrorLogThrottle s_errorThrottle = new();
    private static readonly ErrorLogThrottle s_infoThrottle = new();

    public static Action<string> Info { get; set; } = static _ => { };

    public static Action<string> Error { get; set; } = Console.Error.WriteLine;

    /// <summary>For events that anybody can cause as often as they like, like lost connections: each kind is logged once, later with a count.</summary>
    public static void InfoThrottled(string message)
    {
        if (s_infoThrottle.CountAndDescribe(message) is { } text)
        {
            Info(text);
        }
    }

    /// <summary>For errors that shouldn't happen. Each kind is logged once, later with a count.</summary>
    public static void LogException(Exception exception, string where)
    {
        if (s_errorThrottle.CountAndDescribe(exception) is { } text)
        {
            Error($"{where}: {text}{Environment.NewLine}{exception.StackTrace}");
        }
    }

    /// <summary>Runs an action and logs its exception, so that the caller can go on with the rest.</summary>
    public static void SafeInvoke(string where, Action work)
    {
        try
        {
            work();
        }
        catch (Exception e)
        {
            LogException(e, where);
        }
    }
}
