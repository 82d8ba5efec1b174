namespace Client.Core;

/// <summary>Crash reports without a service: exceptions that nobody has caught are logged.</summary>
internal sealed class CrashLog : ICrashReports
{
    public void SetDebugMode(bool on) { }

    public void Start(string appId) { }

    public void EnableExceptionHandler()
    {
        AppDomain.CurrentDomain.UnhandledException += static (_, e) => Log(e.ExceptionObject as Exception);
        TaskScheduler.UnobservedTaskException += static (_, e) => Log(e.Exception);
    }

    private static void Log(Exception? e)
    {
        if (e != null)
        {
            Debug.LogException(e);
        }
    }
}
