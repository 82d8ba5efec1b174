namespace EngineApi;

/// <summary>A state of an animator: a clip, and the transitions to other states.</summary>
internal sealed class AnimatorState(string name)
{
    public string name { get; } = name;

    public AnimationClip clip { get; init; } = new() { name = name };

    public float speed { get; set; } = 1;

    public List<AnimatorTransition> transitions { get; } = [];
}

/// <summary>A transition to another state, made once the exit time (a fraction of the clip) has passed and all conditions hold.</summary>
internal sealed class AnimatorTransition(string to)
{
    public string to { get; } = to;

    public float exitTime { get; set; }

    /// <summary>Seconds in which the new state's clip takes over.</summary>
    public float fade { get; set; }

    public List<AnimatorCondition> conditions { get; } = [];
}

internal readonly record struct AnimatorCondition(string Parameter, char Comparison, float Value)
{
    public bool IsMet(float value) => Comparison switch
    {
        '>' => value > Value,
        '<' => value < Value,
        _ => value == Value,
    };
}
