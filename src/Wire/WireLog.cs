using Faults;

namespace Wire;

/// <summary>Where the transport's lines go: each program that stands on it sets its own log once, at the start. Called from any thread.</summary>
public static class WireLog
{
    private static readonly FaultLog s_faults = new();
    private static readonly FaultLog s_news = new();

    public static Action<string> Info { get; set; } = static _ => { };

    public static Action<string> Error { get; set; } = Console.Error.WriteLine;

    /// <summary>What anybody can make happen as often as they like, like links that end; each kind is told once, and later how often it came.</summary>
    public static void Note(string what)
    {
        if (s_news.Describe(what) is { } text)
        {
            Info(text);
        }
    }

    /// <summary>Something failed that mustn't; each kind is told once.</summary>
    public static void Fault(Exception fault, string where)
    {
        if (s_faults.Describe(fault) is { } text)
        {
            Error($"{where}: {text}{Environment.NewLine}{fault.StackTrace}");
        }
    }

    /// <summary>For work that comes again and again, or for one of many: whatever fails in it, the rest goes on.</summary>
    public static void Guard(string where, Action work)
    {
        try
        {
            work();
        }
        catch (Exception e)
        {
            Fault(e, where);
        }
    }
}
