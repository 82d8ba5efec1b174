using System.Collections.Concurrent;

namespace Client.Core;

/// <summary>
/// Copies the engine's log into a file, once <see cref="Init"/> was called. Lines are written in every frame, errors at once, and
/// the rest when the program ends.
/// </summary>
public sealed class DebugHelper : ScriptBehaviour
{
    private const int MaxEarlyLines = 1000;

    /// <summary>What was logged before there was a file.</summary>
    private static readonly ConcurrentQueue<LogItem> s_earlyLines = [];

    private static DebugHelper? s_instance;

    /// <summary>True while this thread logs an error of the log file itself, which mustn't go into the file.</summary>
    [ThreadStatic]
    private static bool s_isReporting;

    private LogFile? _file;
    private bool _isInitialized;

    /// <summary>The only instance, created on first use.</summary>
    public static DebugHelper instance
    {
        get
        {
            if (s_instance == null)
            {
                s_instance = new GameObject(nameof(DebugHelper)).AddComponent<DebugHelper>();
            }
            return s_instance;
        }
    }

    /// <summary>Lines below this level are left out.</summary>
    public LogLevel SaveLogLevel { get; set; } = LogLevel.LOG;

    /// <summary>From now on, lines are kept until the file is started. Until then, they would only be on the terminal.</summary>
    public static void KeepEarlyLines() => Debug.logMessageReceived += OnEarlyLine;

    /// <summary>Starts the file; further calls do nothing. Throws if the file can't be created: then there is none in this run.</summary>
    public void Init()
    {
        if (_isInitialized)
        {
            return;
        }
        _isInitialized = true;
        DontDestroyOnLoad(gameObject);
        Debug.logMessageReceived -= OnEarlyLine;
        _file = new LogFile(Application.persistentDataPath, Application.productName, DateTime.Now);
        // "The log file has been created."
        Debug.Log("日志文件已创建：" + _file.Path);
        Debug.logMessageReceived += OnLogMessageThread;
        AppDomain.CurrentDomain.ProcessExit += OnProcessExit;
        // "Logging has started."
        Debug.Log("日志系统已启动");
        while (s_earlyLines.TryDequeue(out var line))
        {
            _file.Add(line);
        }
    }

    /// <summary>Starts the file. If it has been started already, destroys this object instead, and the file ends.</summary>
    public void SetState()
    {
        if (!_isInitialized)
        {
            Init();
            return;
        }
        Debug.Log("existed logfile object，break");
        Destroy(gameObject);
    }

    /// <summary>Receives the engine's log, on any thread.</summary>
    public void OnLogMessageThread(string condition, string stackTrace, LogType type)
    {
        var item = new LogItem(condition, stackTrace, type, DateTime.Now);
        if (s_isReporting || _file == null || item.Level < SaveLogLevel)
        {
            return;
        }
        _file.Add(item);
        if (item.Level == LogLevel.ERROR)
        {
            Write();
        }
    }

    // Not in FixedUpdate, since the log has to be written while the game is paused, too.
    protected override void Update() => Write();

    protected override void OnDestroy()
    {
        Debug.logMessageReceived -= OnLogMessageThread;
        AppDomain.CurrentDomain.ProcessExit -= OnProcessExit;
        Write();
    }

    private static void OnEarlyLine(string condition, string stackTrace, LogType type)
    {
        if (s_earlyLines.Count < MaxEarlyLines)
        {
            s_earlyLines.Enqueue(new(condition, stackTrace, type, DateTime.Now));
        }
    }

    private void OnProcessExit(object? sender, EventArgs e) => Write();

    private void Write()
    {
        if (_file?.Write() is not { } trouble)
        {
            return;
        }
        s_isReporting = true;
        Debug.LogError("The log file can't be written: " + trouble);
        s_isReporting = false;
    }
}
