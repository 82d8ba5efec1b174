/*
 * Plays scripted input through the same queue that real devices use. Parse turns each line into a
 * time and an action, then sorts them by time. Once a frame the InputModule calls Read, which runs
 * the actions that are due; they only queue events, and the module then applies these in order. A
 * script plays once, since its position only moves forward.
 */
using System.Globalization;

namespace EngineApi;

/// <summary>
/// Plays input from a text file, one event a line, with the time in seconds since the start, whatever the time scale:
/// <code>
/// 1.5 key Space down           # names of KeyCode
/// 1.6 key Space up
/// 2.0 mouse 640 360 down       # down, up or move; pixels from the lower left corner
/// 2.5 type Hello
/// </code>
/// </summary>
public sealed class InputScript : IInputSource
{
    private readonly List<(double Time, Action<InputModule> Act)> _events = [];
    /// <summary>
    /// Index of the first event that hasn't been played yet; Read relies on the events being sorted
    /// by time.
    /// </summary>
    private int _next;

    private InputScript()
    {
    }

    /// <summary>Invalid lines are logged and skipped.</summary>
    public static InputScript Parse(string name, string text)
    {
        var script = new InputScript();
        var number = 0;
        foreach (var line in text.Split('\n'))
        {
            number++;
            // A # cuts the line even within typed text: "type a#b" types only "a". Trim also
            // removes the \r of Windows line ends.
            var content = line.Split('#')[0].Trim();
            if (content.Length == 0)
            {
                continue;
            }
            // Three parts at most, so that text keeps its inner spaces: "2.5 type Hello you" gives
            // "2.5", "type" and "Hello you".
            if (ParseLine(content.Split((char[]?)null, 3, StringSplitOptions.RemoveEmptyEntries)) is { } parsed)
            {
                script._events.Add(parsed);
            }
            else
            {
                Debug.LogError($"{name}, line {number}: invalid input event \"{content}\".");
            }
        }
        // Equal times keep the order of the file.
        var sorted = script._events.OrderBy(static item => item.Time).ToList();
        // OrderBy reads its source only when enumerated, so ToList has to come before this.
        script._events.Clear();
        script._events.AddRange(sorted);
        return script;
    }

    public static InputScript Load(string file)
    {
        try
        {
            return Parse(file, File.ReadAllText(file));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Debug.LogError($"{file}: {e.Message}");
            return new InputScript();
        }
    }

    public void Read(InputModule input)
    {
        // One frame may play several events: if the clock goes from 1.4 to 1.7, those at 1.5 and
        // 1.6 both run.
        for (; _next < _events.Count && _events[_next].Time <= Engine.current.clock.unscaledTime; _next++)
        {
            _events[_next].Act(input);
        }
    }

    private static (double, Action<InputModule>)? ParseLine(string[] words)
    {
        if (words.Length < 3 || !TryNumber(words[0], out var time))
        {
            return null;
        }
        var rest = words[2].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        Action<InputModule>? action = words[1] switch
        {
            "key" => ParseKey(rest),
            "mouse" => ParseMouse(rest),
            "type" => input => input.Type(words[2]),
            _ => null,
        };
        return action is null ? null : (time, action);
    }

    private static Action<InputModule>? ParseKey(string[] words) => words switch
    {
        [var name, "down"] when TryKey(name, out var key) => input => input.Press(key),
        [var name, "up"] when TryKey(name, out var key) => input => input.Release(key),
        _ => null,
    };

    private static Action<InputModule>? ParseMouse(string[] words)
    {
        if (words is not [var x, var y, "down" or "up" or "move"] || !TryNumber(x, out var horizontal) || !TryNumber(y, out var vertical))
        {
            return null;
        }
        var position = new Vector2((float)horizontal, (float)vertical);
        return input =>
        {
            // Queued before the button, so that the press or release happens at the new position.
            input.MoveMouse(position);
            if (words[2] == "down")
            {
                input.Press(KeyCode.Mouse0);
            }
            else if (words[2] == "up")
            {
                input.Release(KeyCode.Mouse0);
            }
        };
    }

    /// <summary>
    /// TryParse also accepts bare numbers; IsDefined rejects those that match no key.
    /// </summary>
    private static bool TryKey(string name, out KeyCode key) => Enum.TryParse(name, true, out key) && Enum.IsDefined(key);

    /// <summary>
    /// NaN must not get through: it would sort first, never be due and so block all later events.
    /// </summary>
    private static bool TryNumber(string text, out double number) =>
        double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out number) && double.IsFinite(number);
}
