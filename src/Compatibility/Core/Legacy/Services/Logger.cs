namespace ViviZoz.Framework;

/// <summary>Where a service's log should go: to the console, to a file, or to both.</summary>
public enum LogType
{
    DISABLE = 0,
    CONSOLE = 1,
    FILE = 2,
    MIXED = 3,
}

/// <summary>How detailed a service's log should be.</summary>
public enum LogLevel
{
    EXCEPTION = 0,
    ERROR = 1,
    WARNING = 2,
    VERBOSE = 3,
}

/// <summary>Collects a service's log, and writes it to a file when the service ends, if the log is enabled and its type includes files.</summary>
public sealed class Logger(string name, LogType type, bool enabled)
{
    private static readonly string s_separator = new('=', 64);

    public List<string> fileMessages { get; } = [];

    private bool IsFileEnabled => enabled && (type & LogType.FILE) != 0;

    internal void _Dispose()
    {
        if (IsFileEnabled && fileMessages.Count > 0)
        {
            File.AppendAllLines(PathUtility.ComposeDataPath(name + ".log"), [s_separator, .. fileMessages]);
            fileMessages.Clear();
        }
    }
}

public static class PathUtility
{
    public static string DataFolder => Application.persistentDataPath + "/";

    public static string ComposeDataPath(string relativePath) => DataFolder + relativePath;
}
