namespace EngineApi;

/// <summary>Plays clips by name with the animator on the same object, without a controller file.</summary>
[RequireComponent(typeof(Animator))]
public sealed class Animation : Behaviour
{
    private readonly Dictionary<string, AnimationState> _states = [];

    /// <summary>The clip that <see cref="Play"/> plays if no name is given.</summary>
    public AnimationClip? clip { get; set; }

    public bool isPlaying => _states.Values.Any(static state => state.enabled);

    /// <summary>Null for an unknown name.</summary>
    public AnimationState? this[string name] => _states.GetValueOrDefault(name);

    internal Animator animator => GetComponent<Animator>()!;

    public void AddClip(AnimationClip clip, string newName)
    {
        var animator = this.animator;
        if (animator.controller == null)
        {
            animator.controller = new AnimatorController("") { startsOnRequest = true };
        }
        var state = new AnimatorState(newName) { clip = clip };
        animator.controller!.Add(state);
        _states[newName] = new AnimationState(this, state);
    }

    public int GetClipCount() => _states.Count;

    /// <summary>Plays a clip from its start. False if there is none of that name.</summary>
    public bool Play(string? animation = null) => CrossFade(animation, 0);

    /// <summary>Cross-fades to a clip in the given number of seconds. False if there is none of that name.</summary>
    public bool CrossFade(string? animation, float fadeLength = 0.3f)
    {
        var state = _states.Values.FirstOrDefault(state => animation is null ? state.clip == clip : state.name == animation);
        if (state is not null)
        {
            animator.CrossFade(state.name, fadeLength);
        }
        return state is not null;
    }

    public void Stop() => animator.StopPlayback();

    public bool IsPlaying(string name) => this[name]?.enabled == true;
}

/// <summary>A clip of an <see cref="Animation"/>, with its name there.</summary>
public sealed class AnimationState
{
    private readonly Animation _owner;
    private readonly AnimatorState _state;

    internal AnimationState(Animation owner, AnimatorState state) => (_owner, _state) = (owner, state);

    public string name => _state.name;

    public AnimationClip clip => _state.clip;

    public float length => _state.clip.length;

    public float speed
    {
        get => _state.speed;
        set => _state.speed = value;
    }

    /// <summary>Whether the clip is playing.</summary>
    public bool enabled => _owner.animator is var animator && animator.isPlaying && animator.currentState == name && (clip.isLooping || animator.normalizedTime < 1);

    /// <summary>The number of loops since it began; 0 while it isn't playing.</summary>
    public float normalizedTime
    {
        get => enabled ? _owner.animator.normalizedTime : 0;
        set => _owner.animator.Play(name, -1, value);
    }

    public float time
    {
        get => normalizedTime * length;
        set => normalizedTime = length > 0 ? value / length : 0;
    }
}
