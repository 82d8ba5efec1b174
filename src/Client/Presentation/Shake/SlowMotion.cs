namespace Client.Presentation;

/// <summary>
/// Lets the game's time stand nearly still for a moment, so that a hit is felt. Scenes in which that fits have one; where other machines
/// take part, time goes on.
/// </summary>
public sealed class SlowMotion : ScriptBehaviour
{
    private static SlowMotion? s_ins;

    private float _scale = 1;
    private double _end;

    /// <summary>For so many real seconds. The longer of two moments wins.</summary>
    public static void Moment(float timeScale, float seconds)
    {
        if (s_ins != null && !Match.IBattleLink.Live.IsNetwork && Time.timeScale >= s_ins._scale)
        {
            s_ins.Begin(timeScale, seconds);
        }
    }

    protected override void Awake() => s_ins = this;

    protected override void Update()
    {
        if (_scale < 1 && Time.preciseUnscaledTime >= _end)
        {
            End();
        }
    }

    protected override void OnDestroy()
    {
        End();
        if (ReferenceEquals(s_ins, this))
        {
            s_ins = null;
        }
    }

    private void Begin(float timeScale, float seconds)
    {
        var end = Time.preciseUnscaledTime + seconds;
        if (_scale < 1 && end <= _end)
        {
            return;
        }
        (_scale, _end) = (timeScale, end);
        Time.timeScale = timeScale;
    }

    private void End()
    {
        // Somebody else may have changed the speed of time meanwhile; then it is his.
        if (Time.timeScale == _scale)
        {
            Time.timeScale = 1;
        }
        _scale = 1;
    }
}
