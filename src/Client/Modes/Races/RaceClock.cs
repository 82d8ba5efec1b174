namespace Client.Modes;

/// <summary>How long a round has lasted, in real seconds.</summary>
internal sealed class RaceClock
{
    private double _began = Time.unscaledTime;

    public float Seconds => (float)(Time.unscaledTime - _began);

    /// <param name="ago">Seconds that the round has lasted already.</param>
    public void Begin(float ago = 0) => _began = Time.unscaledTime - ago;

    /// <summary>Leaves out the current frame.</summary>
    public void Wait() => _began += Time.unscaledDeltaTime;
}
