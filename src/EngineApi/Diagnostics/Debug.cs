using System.Diagnostics;
using Logging;

namespace EngineApi;

/// <summary>The engine's log. Any thread may write to it.</summary>
public static class Debug
{
    private static ErrorLogThrottle s_errorThrottle = new();
    private static int s_errorCount;

    /// <summary>Raised for every line, with message, stack trace and kind, on the thread that logs it.</summary>
    public static event Action<string, string, LogType>? logMessageReceived;

    /// <summary>Whether the terminal only gets warnings and errors. Listeners get all lines anyway.</summary>
    public static bool isTerse { get; set; }

    /// <summary>The number of errors and exceptions so far, including repeated ones that don't get a line each.</summary>
    public static int errorCount => s_errorCount;

    public static void Log(object? message, Object? context = null) => Write(message, context, LogType.Log, "");

    public static void LogWarning(object? message, Object? context = null) => Write(message, context, LogType.Warning, "");

    public static void LogError(object? message, Object? context = null) => Write(message, context, LogType.Error, new StackTrace(1, true).ToString());

    /// <summary>Logs each kind of exception once, and later how often it occurred.</summary>
    public static void LogException(Exception exception, Object? context = null)
    {
        if (s_errorThrottle.CountAndDescribe(exception) is { } text)
        {
            Write(text, context, LogType.Exception, exception.ToString());
        }
        else
        {
            Interlocked.Increment(ref s_errorCount);
        }
    }

    /// <summary>Removes all listeners and forgets earlier errors, so that each headless game begins like a new process.</summary>
    internal static void Reset()
    {
        logMessageReceived = null;
        s_errorCount = 0;
        s_errorThrottle = new ErrorLogThrottle();
    }

    private static void Write(object? message, Object? context, LogType type, string stack)
    {
        var text = message?.ToString() ?? "null";
        if (Object.scriptContext.sandbox?.TryCountLogText(text.Length + stack.Length) == false)
        {
            return;
        }
        if (context != null && context.name.Length > 0)
        {
            text = $"{text} [{context.name}]";
        }
        if (type is LogType.Error or LogType.Exception or LogType.Assert)
        {
            Interlocked.Increment(ref s_errorCount);
            Console.Error.WriteLine($"{type}: {text}{(type == LogType.Exception ? Environment.NewLine + stack : "")}");
        }
        else if (type == LogType.Warning || !isTerse)
        {
            Console.WriteLine(type == LogType.Warning ? $"Warning: {text}" : text);
        }
        logMessageReceived?.Invoke(text, stack, type);
    }
}
