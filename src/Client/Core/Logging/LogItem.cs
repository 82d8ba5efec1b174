/*
 * Carries one log entry to the file writer, which turns it into text only once it is taken from
 * the queue.
 */
using System.Globalization;

namespace Client.Core;

/// <summary>A log entry that waits to be written to the file.</summary>
internal readonly record struct LogItem(string messageString, string stackTrace, LogType logType, DateTime time)
{
    /// <summary>
    /// Exception and Assert fall to ERROR too, so their stack trace is appended.
    /// </summary>
    public LogLevel Level => logType switch
    {
        LogType.Log => LogLevel.LOG,
        LogType.Warning => LogLevel.WARNING,
        _ => LogLevel.ERROR,
    };

    public override string ToString()
    {
        var line = string.Create(CultureInfo.InvariantCulture, $"{time:HH:mm:ss.ff}-[{logType}]{messageString}");
        return Level == LogLevel.ERROR ? line + "==>" + stackTrace : line;
    }
}
