/*
 * Builds an AnimatorController from indented text: Read goes through the top-level lines,
 * ReadDeclaration handles parameters, states and transitions from any state, and ReadState,
 * ReadMember and ReadTransition fill in what is nested. RunGuarded wraps the lines at each level,
 * so a faulty one is logged and its siblings are still read. Order matters: a transition can only
 * use parameters declared before it, and the first state added is the one to start with.
 */
using System.Globalization;

namespace EngineApi;

/// <summary>Parses the text of an animator controller's file.</summary>
internal sealed class AnimatorReader(string path)
{
    private readonly AnimatorController _controller = new(path);

    /// <summary>
    /// RunGuarded already handles the errors of single lines, so this catch is for text that can't
    /// be parsed as a whole. The controller is returned in either case, with whatever was read.
    /// </summary>
    public AnimatorController Read(string text)
    {
        try
        {
            foreach (var line in TextTree.Parse(text).children)
            {
                RunGuarded(line, ReadDeclaration);
            }
        }
        catch (TemplateException e)
        {
            Debug.LogError($"{path}, {e.Message}");
        }
        return _controller;
    }

    private void ReadDeclaration(TextTree line)
    {
        // "float speed: 0" gives the kind "float", the name "speed" and the value "0". A state
        // takes the whole rest of its line as its name.
        var (kind, rest) = Split(line.text, ' ');
        var (name, value) = Split(rest, ':');
        switch (kind)
        {
            case "state":
                var state = new AnimatorState(rest);
                foreach (var child in line.children)
                {
                    RunGuarded(child, inner => ReadState(inner, state));
                }
                // Runs after the nested lines, whose errors are caught one by one, so a state with
                // a faulty line is still added.
                _controller.Add(state);
                break;
            case "any":
                foreach (var child in line.children)
                {
                    RunGuarded(child, inner => _controller.anyStateTransitions.Add(ReadTransition(inner)));
                }
                break;
            case "trigger":
                _controller.triggers.Add(name);
                _controller.parameters[name] = 0;
                break;
            case "bool":
                _controller.parameters[name] = value is "yes" or "true" ? 1 : 0;
                break;
            case "int" or "float":
                _controller.parameters[name] = value.Length == 0 ? 0 : ParseNumber(value);
                break;
            default:
                throw CreateSyntaxError(line);
        }
    }

    private void ReadState(TextTree line, AnimatorState state)
    {
        // "event 0.5: PlayStep left" gives the kind "event", the rest "0.5" and the value
        // "PlayStep left", which is split again into method and argument.
        var (key, value) = Split(line.text, ':');
        var (kind, rest) = Split(key, ' ');
        switch (kind)
        {
            case "loop":
                state.clip.isLooping = value is "yes" or "true";
                break;
            case "speed":
                state.speed = ParseNumber(value);
                break;
            case "length":
                // Replaces the length, whereas events and keys only extend it. After a key at 2,
                // "length: 0.4" cuts the clip to 0.4, but a later line with a key at 1 extends it
                // to 1.
                state.clip.length = ParseNumber(value);
                break;
            case "event":
                var (method, argument) = Split(value, ' ');
                var time = ParseNumber(rest);
                state.clip.events.Add(new AnimationEvent(time, method, argument.Length > 0 ? argument : null));
                state.clip.length = Math.Max(state.clip.length, time);
                break;
            case "object":
                foreach (var member in line.children)
                {
                    // Trimming turns "/" into an empty path, which stands for the animator's own
                    // object.
                    RunGuarded(member, inner => ReadMember(inner, rest.Trim('/'), state.clip));
                }
                break;
            case "to":
                state.transitions.Add(ReadTransition(line));
                break;
            default:
                throw CreateSyntaxError(line);
        }
    }

    private void ReadMember(TextTree line, string target, AnimationClip clip)
    {
        var (member, keys) = line.SplitPair();
        // Parsing comes first, so keys that make it throw add no channel.
        clip.length = Math.Max(clip.length, AnimationKeys.Parse(keys).End);
        clip.channels.Add(new AnimationChannel(target, member, keys, $"{path}, line {line.lineNumber}"));
    }

    private AnimatorTransition ReadTransition(TextTree line)
    {
        var (target, conditions) = line.SplitPair();
        // The name isn't checked here, since the state may be declared further down; the animator
        // warns about an unknown one when the transition is made.
        var (to, name) = Split(target, ' ');
        if (to != "to")
        {
            throw CreateSyntaxError(line);
        }
        var transition = new AnimatorTransition(name);
        foreach (var condition in conditions.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            // The keywords are matched before parameter names, so a parameter called "end" can't
            // be used as a bare condition. Comparisons need spaces: "speed > 0.1" has three parts,
            // while "speed>0.1" would be looked up as a parameter name.
            switch (condition.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                case ["end"]:
                    transition.exitTime = 1;
                    break;
                case ["at", var part]:
                    transition.exitTime = ParseNumber(part);
                    break;
                case ["fade", var seconds]:
                    transition.fade = ParseNumber(seconds);
                    break;
                case ["not", var parameter]:
                    transition.conditions.Add(new(ValidateParameter(parameter), '=', 0));
                    break;
                case [var parameter]:
                    // A bare name requires exactly 1, the value that SetBool and SetTrigger store;
                    // an integer parameter at 2 doesn't meet it.
                    transition.conditions.Add(new(ValidateParameter(parameter), '=', 1));
                    break;
                case [var parameter, ">" or "<" or "=", var value]:
                    transition.conditions.Add(new(ValidateParameter(parameter), condition.First(c => c is '>' or '<' or '='), ParseNumber(value)));
                    break;
                default:
                    throw new FormatException($"\"{condition}\" is not a valid condition");
            }
        }
        return transition;
    }

    /// <summary>
    /// The animator looks parameters up without a check when it tests conditions, so undeclared
    /// names must be rejected here.
    /// </summary>
    private string ValidateParameter(string parameter) =>
        _controller.parameters.ContainsKey(parameter) ? parameter : throw new FormatException($"parameter {parameter} isn't declared above");

    private static TemplateException CreateSyntaxError(TextTree line) => new(line.lineNumber, $"unexpected \"{line.text}\"");

    private static float ParseNumber(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    private static (string Before, string After) Split(string text, char separator)
    {
        // Only the first separator counts; without one, the whole text comes before it and the
        // second part is empty.
        var index = text.IndexOf(separator);
        return index < 0 ? (text, "") : (text[..index].TrimEnd(), text[(index + 1)..].Trim());
    }

    // An error only affects its own line and those nested in it.
    private void RunGuarded(TextTree line, Action<TextTree> read)
    {
        try
        {
            read(line);
        }
        catch (Exception e) when (e is TemplateException or FormatException)
        {
            Debug.LogError(e is TemplateException ? $"{path}, {e.Message}" : $"{path}, line {line.lineNumber}: {e.Message}");
        }
    }
}
