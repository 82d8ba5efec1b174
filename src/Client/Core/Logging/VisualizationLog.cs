using System.Collections.Concurrent;
using EngineApi.UI;

namespace Client.Core;

/// <summary>A console over the game that shows the latest log lines, newest first. To use it, put UI/log.template into a scene.</summary>
public sealed class VisualizationLog : ScriptBehaviour
{
    private const int MaxCharacters = 8192;

    public static VisualizationLog? instance { get => field.Alive(); private set; }

    private readonly ConcurrentQueue<(string Text, string Stack, LogType Type)> _pendingLines = new();

    /// <summary>The value of <see cref="isShowLog"/> that the button's caption stands for; null before the first one.</summary>
    private bool? _captionState;

    /// <summary>Whether the console is there at all.</summary>
    public bool open = true;

    /// <summary>Whether the lines are shown, not just the button.</summary>
    public bool isShowLog;

    /// <summary>The color of an entry, except for the tag with its type, which has one of the colors below.</summary>
    public Color textColor = Color.white;
    public Color logColor = Color.cyan;
    public Color warningColor = Color.yellow;
    public Color errorColor = Color.red;
    public Color exceptionColor = Color.red;
    public Color assertColor = Color.white;

    public Button? toggle;
    public Button? clear;
    public Button? switchPlatform;
    public GameObject? page;
    public Text? label;

    /// <summary>A name that <see cref="switchPlatform"/> changes. The game itself doesn't use it.</summary>
    public string platform { get; private set; } = "";

    public string logs { get; private set; } = "";

    /// <summary>Adds an entry at the top. When the text gets too long, all older entries are removed.</summary>
    public void HandleLog(string logString, string stackTrace, LogType type)
    {
        var stack = stackTrace.Split('\n', 3);
        var entry = $"<color=#{ColorUtility.ToHtmlStringRGB(textColor)}>{Tag(type)}\n{logString}\n{stack[0]}\t\n{(stack.Length > 1 ? stack[1] : "")}\n</color>";
        logs = entry + logs;
        if (logs.Length > MaxCharacters)
        {
            logs = entry;
        }
    }

    protected override void Awake()
    {
        instance = this;
        DontDestroyOnLoad(gameObject);
        toggle.Alive()?.onClick?.AddListener(() => isShowLog = !isShowLog);
        clear.Alive()?.onClick?.AddListener(() => logs = "");
        switchPlatform.Alive()?.onClick?.AddListener(SwitchPlatform);
    }

    protected override void OnEnable() => Debug.logMessageReceived += OnLogMessage;

    protected override void OnDisable() => Debug.logMessageReceived -= OnLogMessage;

    protected override void Update()
    {
        while (_pendingLines.TryDequeue(out var line))
        {
            HandleLog(line.Text, line.Stack, line.Type);
        }
        toggle.Alive()?.gameObject.SetActive(open);
        switchPlatform.Alive()?.gameObject.SetActive(open);
        page.Alive()?.SetActive(open && isShowLog);
        if (label != null)
        {
            label.text = logs;
        }
        var caption = toggle.Alive()?.GetComponentInChildren<Text>();
        if (caption != null && _captionState != isShowLog)
        {
            _captionState = isShowLog;
            caption.text = Language.Translate(isShowLog ? "隐藏日志" : "显示日志");
        }
    }

    // Lines come from any thread.
    private void OnLogMessage(string text, string stack, LogType type) => _pendingLines.Enqueue((text, stack, type));

    private void SwitchPlatform()
    {
        platform = platform == "tencent" ? "byteDance" : "tencent";
        // "Shown platform."
        Debug.Log("显示平台：" + platform);
    }

    private string Tag(LogType type)
    {
        var color = type switch
        {
            LogType.Log => logColor,
            LogType.Warning => warningColor,
            LogType.Error => errorColor,
            LogType.Exception => exceptionColor,
            _ => assertColor,
        };
        return $"<color=#{ColorUtility.ToHtmlStringRGB(color)}>【—{type}—】</color>";
    }
}
