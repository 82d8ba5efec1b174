namespace Client.Modes;

/// <summary>How long a round has lasted, in real seconds.</summary>
internal sealed class RaceClock
{
    private double _startedAt = Time.unscaledTime;

    public float Seconds => (float)(Time.unscaledTime - _startedAt);

    /// <param name="ago">Seconds that the round has lasted already.</param>
    public void Start(float ago = 0) => _startedAt = Time.unscaledTime - ago;

    /// <summary>Leaves out the current frame.</summary>
    public void SkipFrame() => _startedAt += Time.unscaledDeltaTime;
}
