namespace EngineApi;

/// <summary>Values over time, with calls of methods at certain moments.</summary>
public sealed class AnimationClip
{
    public string name { get; internal init; } = "";

    /// <summary>The duration of one loop, in seconds.</summary>
    public float length { get; internal set; }

    public bool isLooping { get; internal set; }

    internal List<AnimationChannel> channels { get; } = [];

    internal List<AnimationEvent> events { get; } = [];
}

/// <summary>The animation of one member of one object, as text.</summary>
/// <param name="Path">The object's path, relative to the animator's object.</param>
/// <param name="Source">The file and line, for messages in the log.</param>
internal sealed record AnimationChannel(string Path, string Member, string Text, string Source)
{
    private AnimationKeys? _keys;

    /// <summary>Parsed once for all objects that share the clip.</summary>
    public AnimationKeys Keys => _keys ??= AnimationKeys.Parse(Text);
}

/// <summary>Calls a method of the animator's object by name.</summary>
internal sealed record AnimationEvent(float Time, string Method, string? Argument);
