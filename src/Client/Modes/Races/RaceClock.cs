namespace Client.Modes;

/// <summary>How long a round has lasted, in real seconds.</summary>
internal sealed class RaceClock
{
    private double _began;
    private double _runBegan;

    public bool IsSet => _began != 0;

    public float SinceBegin => (float)(Time.preciseUnscaledTime - _began);

    /// <summary>What the runner sees; it begins anew when they get a fresh map.</summary>
    public float SinceRunBegan => (float)(Time.preciseUnscaledTime - _runBegan);

    /// <param name="ago">Seconds that the round has lasted already.</param>
    public void Begin(float ago = 0) => _began = _runBegan = Time.preciseUnscaledTime - ago;

    public void BeginRun() => _runBegan = Time.preciseUnscaledTime;

    /// <summary>This frame doesn't count.</summary>
    public void Wait() => (_began, _runBegan) = (_began + Time.unscaledDeltaTime, _runBegan + Time.unscaledDeltaTime);
}
