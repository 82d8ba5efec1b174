namespace EngineApi;

/// <summary>Runs several tweens and calls on one timeline.</summary>
public sealed class TweenSequence() : Tween(Ease.Linear)
{
    private readonly List<Part> _parts = [];
    private float _lastStart;
    private float _length;
    private float _shownTime = -1;

    private readonly record struct Part(float Start, Tween? Tween, Action? Call);

    public override float duration => _length;

    /// <summary>Adds a tween after everything so far.</summary>
    public TweenSequence Append(Tween tween) => Insert(_length, tween);

    /// <summary>Adds a tween that begins together with the last one.</summary>
    public TweenSequence Join(Tween tween) => Insert(_lastStart, tween);

    public TweenSequence Insert(float time, Tween tween)
    {
        var length = tween.fullDuration;
        if (float.IsInfinity(length))
        {
            throw new ArgumentException("An endless tween can't be part of a sequence.", nameof(tween));
        }
        tween.isInSequence = true;
        _parts.Add(new Part(time, tween, null));
        _lastStart = time;
        _length = Math.Max(_length, time + length);
        return this;
    }

    public TweenSequence AppendInterval(float seconds)
    {
        _length += seconds;
        return this;
    }

    /// <summary>Adds a call, made whenever the sequence passes this point forwards.</summary>
    public TweenSequence AppendCallback(Action action)
    {
        _parts.Add(new Part(_length, null, action));
        return this;
    }

    private protected override void Begin()
    {
    }

    private protected override void FinishLoop(bool atEnd, bool jumpsBack)
    {
        Apply(atEnd ? 1 : 0);
        if (jumpsBack)
        {
            Apply(0);
        }
    }

    private protected override void End()
    {
        foreach (var part in _parts)
        {
            part.Tween?.Kill();
        }
    }

    private protected override void Apply(float progress)
    {
        var time = Mathf.Clamp01(progress) * _length;
        var before = _shownTime;
        _shownTime = time;
        if (time < before)
        {
            for (var i = _parts.Count - 1; i >= 0; i--)
            {
                if (_parts[i] is { Tween: { } tween } part && part.Start < before)
                {
                    GoTo(tween, time - part.Start);
                }
            }
            // Running backwards makes no calls. A call at exactly this time counts as made, except at the start, where the next loop makes it again.
            _shownTime = time <= 0 ? -1 : time;
            return;
        }
        foreach (var part in _parts)
        {
            if (part.Start > time)
            {
                continue;
            }
            if (part.Tween is { } tween)
            {
                if (part.Start + tween.fullDuration >= before)
                {
                    GoTo(tween, time - part.Start);
                }
            }
            else if (part.Start > before)
            {
                part.Call!();
            }
        }
    }

    private static void GoTo(Tween tween, float time)
    {
        if (tween.isActive && !tween.HasLostTarget)
        {
            tween.GoTo(Math.Clamp(time, 0, tween.fullDuration));
        }
    }
}
