namespace EngineApi;

/// <summary>
/// A clip that is playing. The game's thread sets its parameters, the audio thread advances it. While it plays, only
/// <see cref="_seekTo"/> is written by both.
/// </summary>
internal sealed class Voice
{
    private readonly LowPass _leftFilter = new();
    private readonly LowPass _rightFilter = new();
    private float _gainLeft;
    private float _gainRight;
    private bool _wasPlaying;
    private double _position;
    private bool _isFinished;
    private long _endAt;
    private double _seekTo;
    private bool _isStopped;
    private bool _isPaused;

    public AudioClip clip { get; private set; } = null!;

    /// <summary>Its volume relative to that of its source.</summary>
    public float scale { get; set; } = 1;

    /// <summary>Where the sound comes from; null for the position of its source.</summary>
    public Vector3? worldPosition { get; set; }

    /// <summary>The volumes that it is fading to, left and right.</summary>
    public float targetLeft { get; set; }

    public float targetRight { get; set; }

    /// <summary>Frames of the clip for each frame of output.</summary>
    public double step { get; set; } = 1;

    public bool isLooping { get; set; }

    /// <summary>Whether it keeps its loudness when many sounds play at once.</summary>
    public bool ignoresLoudnessLimit { get; private set; }

    /// <summary>In hertz; anything above the audible range disables the filter.</summary>
    public float cutoff { get; set; } = float.PositiveInfinity;

    public float resonance { get; set; } = 1;

    /// <summary>The frame of the mixer's clock at which it starts.</summary>
    public long startAt { get; private set; }

    /// <summary>The first frame at which it is silent again.</summary>
    public long endAt
    {
        get => Volatile.Read(ref _endAt);
        set => Volatile.Write(ref _endAt, value);
    }

    public bool isPaused
    {
        get => Volatile.Read(ref _isPaused);
        set => Volatile.Write(ref _isPaused, value);
    }

    /// <summary>Its position in the clip, in frames.</summary>
    public double position => Volatile.Read(ref _seekTo) is var target and >= 0 ? target : Volatile.Read(ref _position);

    public bool isFinished => Volatile.Read(ref _isFinished);

    public void Begin(AudioClip clip, double position, long startAt, bool ignoresLoudnessLimit)
    {
        this.clip = clip;
        this.startAt = startAt;
        this.ignoresLoudnessLimit = ignoresLoudnessLimit;
        _position = Math.Clamp(position, 0, clip.samples);
        _endAt = long.MaxValue;
        _seekTo = -1;
        _wasPlaying = false;
        _isFinished = false;
        _isStopped = false;
        _isPaused = false;
        _leftFilter.Clear();
        _rightFilter.Clear();
    }

    public void Stop() => Volatile.Write(ref _isStopped, true);

    public void Seek(double position) => Volatile.Write(ref _seekTo, Math.Clamp(position, 0, clip.samples));

    /// <summary>Mixes its next frames into the output, which begins at frame <paramref name="now"/>. False when it is finished.</summary>
    public bool Mix(long now, Span<float> output) => Run(now, output.Length / 2, output);

    /// <summary>Advances it without output.</summary>
    public bool Skip(long now, int frames) => Run(now, frames, default);

    private bool Run(long now, int frames, Span<float> output)
    {
        if (Interlocked.Exchange(ref _seekTo, -1) is var target and >= 0)
        {
            Volatile.Write(ref _position, target);
        }
        var stopped = Volatile.Read(ref _isStopped);
        var silent = stopped || isPaused;
        if (silent && !_wasPlaying)
        {
            return !stopped || Finish();
        }
        var first = (int)Math.Clamp(startAt - now, 0, frames);
        var end = (int)Math.Clamp(endAt - now, first, frames);
        var (left, right) = silent ? (0, 0) : (targetLeft, targetRight);
        if (!_wasPlaying)
        {
            (_gainLeft, _gainRight) = (left, right);
        }
        var isAudible = output.Length > 0 && _gainLeft + _gainRight + left + right > 0.00001f;
        var data = isAudible ? clip.playableData : null;
        if (isAudible && data is null)
        {
            return !stopped || Finish();
        }
        var hasMore = data is null
            ? SkipFrames(end - first)
            : AddSamples(data, output[(first * 2)..(end * 2)], (left - _gainLeft) / frames / AudioClip.FullScale,
                (right - _gainRight) / frames / AudioClip.FullScale);
        (_gainLeft, _gainRight) = (left, right);
        // A stopped or paused voice has faded out by now, so that it ends without a click.
        _wasPlaying = !silent && end > first;
        return hasMore && !stopped && endAt > now + frames || Finish();
    }

    private bool Finish()
    {
        Volatile.Write(ref _isFinished, true);
        return false;
    }

    private bool SkipFrames(int frames)
    {
        var at = _position + frames * step;
        var end = clip.samples;
        var isAtEnd = at >= end;
        var startsAgain = isAtEnd && isLooping && end > 0;
        if (isAtEnd)
        {
            at = startsAgain ? at % end : end;
        }
        Volatile.Write(ref _position, at);
        return !isAtEnd || startsAgain;
    }

    private bool AddSamples(short[] data, Span<float> output, float rampLeft, float rampRight)
    {
        var channels = clip.channels;
        var secondChannel = channels > 1 ? 1 : 0;
        var end = clip.samples;
        var at = _position;
        var (left, right) = (_gainLeft / AudioClip.FullScale, _gainRight / AudioClip.FullScale);
        var isFiltered = cutoff < AudioModule.MaxCutoff;
        if (isFiltered)
        {
            _leftFilter.SetCutoff(cutoff, resonance);
            _rightFilter.SetCutoff(cutoff, resonance);
        }
        for (var i = 0; i < output.Length; i += 2)
        {
            if (at >= end)
            {
                if (!isLooping || end == 0)
                {
                    Volatile.Write(ref _position, end);
                    return false;
                }
                at %= end;
            }
            var frame = (int)at;
            var part = (float)(at - frame);
            var here = frame * channels;
            var next = frame + 1 < end ? here + channels : isLooping ? 0 : here;
            var a = data[here] + (data[next] - data[here]) * part;
            var b = secondChannel == 0 ? a : data[here + 1] + (data[next + 1] - data[here + 1]) * part;
            if (isFiltered)
            {
                (a, b) = (_leftFilter.Process(a), _rightFilter.Process(b));
            }
            output[i] += a * left;
            output[i + 1] += b * right;
            left += rampLeft;
            right += rampRight;
            at += step;
        }
        Volatile.Write(ref _position, at >= end && isLooping && end > 0 ? at % end : Math.Min(at, end));
        return at < end || isLooping && end > 0;
    }
}
