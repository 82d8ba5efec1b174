namespace EngineApi;

/// <summary>A movement: values over time, and calls on the way.</summary>
public sealed class AnimationClip
{
    public string name { get; internal init; } = "";

    /// <summary>Seconds of one round.</summary>
    public float length { get; internal set; }

    public bool isLooping { get; internal set; }

    internal List<AnimationLine> lines { get; } = [];

    internal List<AnimationEvent> events { get; } = [];
}

/// <summary>What one member of one object does; it is understood when the object is known.</summary>
internal sealed record AnimationLine(string Path, string Member, string Text, string Place)
{
    private AnimationKeys? _keys;

    /// <summary>Read once for all that move by them.</summary>
    public AnimationKeys Keys => _keys ??= AnimationKeys.Parse(Text);
}

/// <summary>Calls a method of the animator's object by name.</summary>
internal sealed record AnimationEvent(float Time, string Method, string? Argument);
