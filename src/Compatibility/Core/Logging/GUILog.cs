/*
 * Keeps the latest lines in a list and rewrites the whole text on each Log call, through a single
 * instance that the static property builds from a template.
 */
using EngineApi.UI;

namespace Client.Core;

/// <summary>Shows the last lines that were written to it, in the upper right corner.</summary>
public sealed class GUILog : ScriptBehaviour
{
    private const int MaxLines = 20;

    private static GUILog? s_instance;

    private readonly List<string> _listLogs = [];
    private Text? _text;

    /// <summary>Created on first use.</summary>
    public static GUILog intsance
    {
        get
        {
            if (s_instance == null)
            {
                s_instance = Template.Load("UI/lines.template").Instantiate().AddComponent<GUILog>();
                s_instance.name = nameof(GUILog);
            }
            return s_instance;
        }
    }

    public void Log(string info)
    {
        _listLogs.Add(info);
        // Each call adds one line, so removing one is enough: the 21st line pushes out the first.
        if (_listLogs.Count > MaxLines)
        {
            _listLogs.RemoveAt(0);
        }
        _text!.text = string.Join('\n', _listLogs);
    }

    protected override void Awake() => _text = GetComponentInChildren<Text>();
}
