namespace EngineApi;

/// <summary>
/// Changes a value over time, or runs a sequence of tweens. Starts by itself, and ends when its target is destroyed. A coroutine can yield a tween to wait
/// for its end.
/// <code>Tween.To(() => group.alpha, a => group.alpha = a, 0, 0.3f).SetTarget(group).SetDelay(1).OnComplete(Close);</code>
/// </summary>
public abstract class Tween : YieldInstruction
{
    private double _time;
    private float _delay;
    private int _loopCount = 1;
    private bool _yoyo;
    private int _loopIndex;
    private Ease _ease;
    private AnimationCurve? _curve;
    private bool _started;
    private bool _completed;
    private Action? _onStart;
    private Action? _onUpdate;
    private Action? _onComplete;
    private Action? _onKill;

    private protected Tween(Ease ease)
    {
        _ease = ease;
        Engine.current.Get<AnimationModule>().tweens.Add(this);
    }

    /// <summary>A name or number by which to find it again.</summary>
    public object? id { get; private set; }

    /// <summary>The object that the tween animates. When the object is destroyed, the tween ends without being completed.</summary>
    public object? target { get; private set; }

    /// <summary>The duration of one loop in seconds, without the delay.</summary>
    public abstract float duration { get; }

    public bool isPaused { get; private set; }

    /// <summary>False once it is complete or killed.</summary>
    public bool isActive { get; private set; } = true;

    internal bool isUnscaled { get; private set; }

    /// <summary>The plug-in that started it, if any; the time for its frames is charged to that plug-in.</summary>
    internal ScriptSandbox? chargedSandbox { get; } = Object.scriptContext.sandbox;

    /// <summary>Whether a sequence updates it.</summary>
    internal bool isInSequence { get; set; }

    /// <summary>From the start of the delay to the end of the last loop.</summary>
    internal float fullDuration => _delay + (_loopCount < 0 ? float.PositiveInfinity : duration * _loopCount);

    public static ValueTween<float> To(Func<float> getter, Action<float> setter, float end, float duration) =>
        new(getter, setter, end, duration, Mathf.LerpUnclamped);

    public static ValueTween<Vector2> To(Func<Vector2> getter, Action<Vector2> setter, Vector2 end, float duration) =>
        new(getter, setter, end, duration, Vector2.LerpUnclamped);

    public static ValueTween<Vector3> To(Func<Vector3> getter, Action<Vector3> setter, Vector3 end, float duration) =>
        new(getter, setter, end, duration, Vector3.LerpUnclamped);

    public static ValueTween<Color> To(Func<Color> getter, Action<Color> setter, Color end, float duration) =>
        new(getter, setter, end, duration, Color.LerpUnclamped);

    public static ValueTween<Quaternion> To(Func<Quaternion> getter, Action<Quaternion> setter, Quaternion end, float duration) =>
        new(getter, setter, end, duration, Quaternion.SlerpUnclamped);

    /// <summary>Swings around the current value and comes to rest there. With an elasticity of 0 it only swings in the direction of the punch.</summary>
    /// <param name="vibrato">Swings per second, each to one side.</param>
    public static ValueTween<Vector3> Punch(Func<Vector3> getter, Action<Vector3> setter, Vector3 punch, float duration, int vibrato = 10, float elasticity = 1) =>
        new(getter, setter, punch, duration, (start, by, t) => start + by * Wobble.Punch(t, Math.Max(1, vibrato * duration), elasticity), Ease.Linear);

    /// <summary>Jitters around the current value; each axis by its own strength.</summary>
    public static ValueTween<Vector3> Shake(Func<Vector3> getter, Action<Vector3> setter, Vector3 strength, float duration, int vibrato = 10, bool fadeOut = true)
    {
        var seed = Engine.current.Get<AnimationModule>().tweens.NextSeed();
        return new(getter, setter, strength, duration,
            (start, by, t) => start + Vector3.Scale(by, Wobble.Shake(t, Math.Max(1, vibrato * duration), seed, fadeOut)), Ease.Linear);
    }

    /// <summary>Moves to the end value in several jumps of the same height.</summary>
    public static ValueTween<Vector3> Jump(Func<Vector3> getter, Action<Vector3> setter, Vector3 end, float height, int jumps, float duration) =>
        new(getter, setter, end, duration, (from, to, t) =>
        {
            var hop = t * Math.Max(1, jumps) % 1;
            return Vector3.LerpUnclamped(from, to, t) + Vector3.up * (height * 4 * hop * (1 - hop));
        }, Ease.Linear);

    public static TweenSequence Sequence() => new();

    /// <summary>Ends all tweens with this id or target, optionally at their end value; returns their number.</summary>
    public static int Kill(object idOrTarget, bool complete = false) =>
        Engine.current.Get<AnimationModule>().tweens.ForEach(idOrTarget, complete ? static tween => tween.Kill(true) : static tween => tween.Kill());

    public static int KillAll(bool complete = false) =>
        Engine.current.Get<AnimationModule>().tweens.ForEach(null, tween => tween.Kill(complete));

    /// <summary>Resumes all paused tweens with this id or target; returns their number.</summary>
    public static int Play(object idOrTarget)
    {
        var count = 0;
        Engine.current.Get<AnimationModule>().tweens.ForEach(idOrTarget, tween =>
        {
            count += tween.isPaused ? 1 : 0;
            tween.Play();
        });
        return count;
    }

    public Tween Pause()
    {
        isPaused = true;
        return this;
    }

    public Tween Play()
    {
        isPaused = false;
        return this;
    }

    public void Kill(bool complete = false)
    {
        if (!isActive)
        {
            return;
        }
        if (complete && !HasLostTarget)
        {
            if (_loopCount < 0)
            {
                _loopCount = _loopIndex + 1;
            }
            GoTo(fullDuration);
        }
        isActive = false;
        End();
        _onKill?.Invoke();
    }

    /// <summary>An id that is null or empty counts as none.</summary>
    public Tween SetId(object? id)
    {
        this.id = id is "" ? null : id;
        return this;
    }

    public Tween SetTarget(object? target)
    {
        this.target = target;
        return this;
    }

    public Tween SetDelay(float seconds)
    {
        _delay = Math.Max(0, seconds);
        return this;
    }

    /// <summary>Sets the number of loops, -1 for endless; with yoyo every second one runs backwards.</summary>
    public Tween SetLoops(int count, bool yoyo = false)
    {
        _loopCount = count < 0 ? -1 : Math.Max(1, count);
        _yoyo = yoyo;
        return this;
    }

    /// <summary>Runs in real time, also while the game is paused.</summary>
    public Tween SetUnscaled(bool unscaled = true)
    {
        isUnscaled = unscaled;
        return this;
    }

    public Tween SetEase(Ease ease)
    {
        (_ease, _curve) = (ease, null);
        return this;
    }

    /// <summary>Sets the progress as a curve over the time from 0 to 1.</summary>
    public Tween SetEase(AnimationCurve curve)
    {
        _curve = curve;
        return this;
    }

    public Tween OnStart(Action action)
    {
        _onStart += action;
        return this;
    }

    public Tween OnUpdate(Action action)
    {
        _onUpdate += action;
        return this;
    }

    public Tween OnComplete(Action action)
    {
        _onComplete += action;
        return this;
    }

    /// <summary>Adds a callback for its end, for whatever reason it ends.</summary>
    public Tween OnKill(Action action)
    {
        _onKill += action;
        return this;
    }

    internal override bool IsOver(double deadline) => !isActive;

    internal bool HasLostTarget => target is Object obj && obj == null;

    internal void Advance(float seconds)
    {
        _time += seconds;
        GoTo(_time);
        if (_completed)
        {
            Kill();
        }
    }

    /// <summary>Shows the state at a time, counted from the start of the delay. The time may go back, since sequences can run backwards.</summary>
    internal void GoTo(double time)
    {
        time -= _delay;
        if (!_started)
        {
            if (time < 0)
            {
                return;
            }
            _started = true;
            Begin();
            _onStart?.Invoke();
        }
        var length = duration;
        var passedLoops = length > 0 ? Math.Max(0, time / length) : 1;
        var complete = _loopCount > 0 && passedLoops >= _loopCount || length <= 0;
        var loopIndex = complete ? Math.Max(1, _loopCount) - 1 : (int)passedLoops;
        for (; _loopIndex < loopIndex; _loopIndex++)
        {
            FinishLoop(!IsBackwards(_loopIndex), !_yoyo);
        }
        _loopIndex = loopIndex;
        var progress = complete ? 1 : (float)(passedLoops - loopIndex);
        progress = IsBackwards(loopIndex) ? 1 - progress : progress;
        Apply(_curve?.Evaluate(progress) ?? Easing.Evaluate(_ease, progress));
        _onUpdate?.Invoke();
        if (complete && !_completed)
        {
            _completed = true;
            _onComplete?.Invoke();
        }
        _completed = complete;
    }

    /// <summary>Called once, when the delay is over.</summary>
    private protected abstract void Begin();

    /// <summary>Applies the value at this progress; eases may go beyond 0 and 1.</summary>
    private protected abstract void Apply(float progress);

    /// <summary>Called between two loops. Sequences then apply what is due at the end of the first, which may fall between two frames.</summary>
    /// <param name="atEnd">Whether the loop ended at the end value; false after one that ran backwards.</param>
    /// <param name="jumpsBack">Whether the next loop jumps back to the start value.</param>
    private protected virtual void FinishLoop(bool atEnd, bool jumpsBack)
    {
    }

    private protected virtual void End()
    {
    }

    private bool IsBackwards(int loopIndex) => _yoyo && loopIndex % 2 == 1;
}
