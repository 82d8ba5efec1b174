/*
 * Advances one controller state at a time on the object and its descendants. Each Advance call
 * moves the clip time, applies the state's tracks, sends the events that came due and then follows
 * at most one transition. Play, CrossFade and transitions all lead to Enter, which resets time and
 * fade, lets the tracks note their start values and shows the first frame. Parameters are all
 * stored as floats, and only names declared by the controller have an entry, which the transition
 * checks depend on.
 */
namespace EngineApi;

/// <summary>
/// Animates its object and those below it by the states of a controller. Properties that a state doesn't animate stay as they are; other code can
/// change the animated ones once a clip that doesn't loop has ended.
/// </summary>
public sealed class Animator : Behaviour
{
    private readonly Dictionary<AnimatorState, List<AnimationTrack>> _tracks = [];
    private readonly Dictionary<string, float> _parameters = [];
    private AnimatorController? _controller;
    private AnimatorState? _state;
    private List<AnimationTrack> _playing = [];
    private double _time;
    private float _fadeDuration;
    private float _fadeTime;
    /// <summary>
    /// Makes the next Advance use negative infinity as the previous time, so that an event at time
    /// 0 is still sent on the first step.
    /// </summary>
    private bool _hasJustStarted;
    /// <summary>
    /// Set once a clip that doesn't loop has reached its end at full weight. Advance then no longer
    /// writes the values, but events and transitions go on.
    /// </summary>
    private bool _isAtEnd;
    private bool _stopped;

    public AnimatorController? controller
    {
        get => _controller;
        // Tracks and values belong to the states of the previous controller, so they are dropped.
        // With no state set, the next Advance enters the first one, unless playback is stopped or
        // the controller starts on request.
        set
        {
            _controller = value;
            _tracks.Clear();
            _parameters.Clear();
            _state = null;
            foreach (var (name, start) in value?.parameters ?? [])
            {
                _parameters[name] = start;
            }
        }
    }

    public float speed { get; set; } = 1;

    /// <summary>Whether it runs in real time, also while the game is paused or slowed down.</summary>
    public bool unscaledTime { get; set; }

    /// <summary>The name of the current state; empty before the first one starts.</summary>
    public string currentState => _state?.name ?? "";

    /// <summary>The number of loops since the state began: 1 at the end of the first.</summary>
    public float normalizedTime => _state is null ? 0 : _state.clip.length > 0 ? (float)(_time / _state.clip.length) : 1;

    internal bool isPlaying => _state is not null && !_stopped;

    public bool HasState(string stateName) => _controller?.Find(stateName) is not null;

    /// <summary>Starts a state at once, even if it is playing already. The layer is ignored, since there is only one.</summary>
    public void Play(string stateName, int layer = -1, float normalizedTime = 0) => CrossFade(stateName, 0, normalizedTime);

    /// <summary>Cross-fades to a state in the given number of seconds.</summary>
    public void CrossFade(string stateName, float seconds, float normalizedTime = 0)
    {
        if (_controller == null)
        {
            return;
        }
        if (_controller.Find(stateName) is { } state)
        {
            Enter(state, seconds, normalizedTime);
        }
        else
        {
            Debug.LogWarning($"{_controller.path} has no state {stateName}.", this);
        }
    }

    /// <summary>Stops the animation until a state is played again.</summary>
    public void StopPlayback() => _stopped = true;

    public void SetBool(string parameter, bool value) => Set(parameter, value ? 1 : 0);

    public void SetFloat(string parameter, float value) => Set(parameter, value);

    public void SetInteger(string parameter, int value) => Set(parameter, value);

    /// <summary>Stays set until a transition has used it.</summary>
    public void SetTrigger(string parameter) => Set(parameter, 1);

    public void ResetTrigger(string parameter) => Set(parameter, 0);

    public bool GetBool(string parameter) => GetFloat(parameter) != 0;

    public float GetFloat(string parameter) => _parameters.GetValueOrDefault(parameter);

    /// <summary>
    /// Truncates toward zero: 2.9 gives 2. An unknown parameter gives 0.
    /// </summary>
    public int GetInteger(string parameter) => (int)GetFloat(parameter);

    internal void Advance(float seconds)
    {
        if (_controller?.first is null || _stopped || _state is null && _controller.startsOnRequest)
        {
            return;
        }
        if (_state is null)
        {
            Enter(_controller.first, 0, 0);
        }
        // Kept in a local because an event's method may enter another state; the check after
        // CallEvents then leaves the new state's transitions for the next step.
        var state = _state!;
        var previousTime = _hasJustStarted ? double.NegativeInfinity : _time;
        _hasJustStarted = false;
        // A negative speed can't run past the start: from 0.1, half a second at speed -1 gives 0.
        // The fade below counts plain seconds, whatever the speed.
        _time = Math.Max(0, _time + seconds * speed * state.speed);
        _fadeTime += seconds;
        if (!_isAtEnd)
        {
            ApplyTracks();
        }
        CallEvents(state, previousTime);
        if (ReferenceEquals(_state, state) && this != null)
        {
            FollowTransitions(state);
        }
    }

    private protected override void OnActivated() => Engine.current.Get<AnimationModule>().Add(this);

    private protected override void OnDeactivated()
    {
        Engine.current.Get<AnimationModule>().Remove(this);
        // After its object was inactive it starts again; after only the animator was disabled it continues.
        if (!gameObject.activeInHierarchy)
        {
            _state = null;
            _stopped = false;
        }
    }

    /// <summary>
    /// Unknown names are reported and not added, so a misspelled parameter doesn't create a new
    /// one.
    /// </summary>
    private void Set(string parameter, float value)
    {
        if (_parameters.ContainsKey(parameter))
        {
            _parameters[parameter] = value;
        }
        else if (_controller != null)
        {
            Debug.LogWarning($"{_controller.path} has no parameter {parameter}.", this);
        }
    }

    /// <summary>
    /// The fields must be set before ApplyTracks reads them, and Begin must run before it, since a
    /// fade blends from the values captured there. Without a fade the weight is 1 at once.
    /// </summary>
    private void Enter(AnimatorState state, float fade, float normalizedTime)
    {
        _state = state;
        _stopped = false;
        _time = normalizedTime * state.clip.length;
        (_fadeDuration, _fadeTime) = (fade, 0);
        (_hasJustStarted, _isAtEnd) = (true, false);
        // A single destroyed owner causes the whole list to be rebuilt, so that objects now found
        // at the same paths are animated. Channels for which Make returns null are left out.
        if (!_tracks.TryGetValue(state, out _playing!) || _playing.Exists(static track => track.isOwnerDestroyed))
        {
            _tracks[state] = _playing = [.. state.clip.channels.Select(channel => AnimationTrack.Make(channel, transform)).OfType<AnimationTrack>()];
        }
        foreach (var track in _playing)
        {
            track.Begin();
        }
        ApplyTracks();
    }

    private void ApplyTracks()
    {
        var clip = _state!.clip;
        var weight = _fadeDuration > 0 ? Mathf.Clamp01(_fadeTime / _fadeDuration) : 1;
        // At time 2.5 a looping clip of length 1 is shown at 0.5, while one that doesn't loop
        // stays at 1.
        var time = (float)(clip.isLooping && clip.length > 0 ? _time % clip.length : Math.Min(_time, clip.length));
        foreach (var track in _playing)
        {
            if (!track.isOwnerDestroyed)
            {
                track.Apply(time, weight);
            }
        }
        _isAtEnd = !clip.isLooping && _time >= clip.length && weight >= 1;
    }

    private void CallEvents(AnimatorState state, double previousTime)
    {
        double length = state.clip.length;
        foreach (var animationEvent in state.clip.events)
        {
            // Begins with the loop that contains the previous time. With length 1 and an event at
            // 0.25, a step from 0.9 to 2.3 skips 0.25 and sends at 1.25 and 2.25.
            var loop = state.clip.isLooping && length > 0 && previousTime > 0 ? (int)(previousTime / length) : 0;
            for (var due = animationEvent.Time + loop * length; due <= _time; due += length)
            {
                if (due > previousTime)
                {
                    gameObject.SendMessage(animationEvent.Method, animationEvent.Argument);
                }
                // The called method may have changed the state or destroyed this animator; the
                // remaining events of the old state are then dropped.
                if (!ReferenceEquals(_state, state) || this == null)
                {
                    return;
                }
                // Without a loop the event is due only once, and with a length of 0 the due time
                // would never grow and the loop never end.
                if (!state.clip.isLooping || length <= 0)
                {
                    break;
                }
            }
        }
    }

    private void FollowTransitions(AnimatorState state)
    {
        // Transitions from any state take precedence. They skip the current state, as a condition
        // that stays true would otherwise restart it on every step.
        var next = FindTransition(_controller!.anyStateTransitions, state) ?? FindTransition(state.transitions, null);
        if (next is null)
        {
            return;
        }
        // Only the triggers of the chosen transition are used up; other triggers stay set, and
        // bools and numbers keep their values.
        foreach (var condition in next.conditions)
        {
            if (_controller.triggers.Contains(condition.Parameter))
            {
                _parameters[condition.Parameter] = 0;
            }
        }
        CrossFade(next.to, next.fade);
    }

    private AnimatorTransition? FindTransition(List<AnimatorTransition> transitions, AnimatorState? except)
    {
        foreach (var transition in transitions)
        {
            // The first match in the list wins. An exit time of 0 leaves only the conditions to
            // decide; one of 1 holds from the end of the first loop onward.
            if (normalizedTime >= transition.exitTime && transition.to != except?.name && AreConditionsMet(transition))
            {
                return transition;
            }
        }
        return null;
    }

    private bool AreConditionsMet(AnimatorTransition transition)
    {
        foreach (var condition in transition.conditions)
        {
            if (!condition.IsMet(_parameters[condition.Parameter]))
            {
                return false;
            }
        }
        return true;
    }
}
