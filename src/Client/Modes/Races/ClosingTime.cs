using Client.Links;

namespace Client.Modes;

/// <summary>After the first has arrived, or when a round gets too long, the others have so much time left.</summary>
internal sealed class ClosingTime
{
    public const float Seconds = 10;

    /// <summary>Below 0 until it runs.</summary>
    private float _passed = -1;
    private ParkourCountDown10? _numbers;

    public bool IsRunning => _passed >= 0;

    public void Begin(bool isSeen)
    {
        if (!IsRunning)
        {
            _passed = 0;
            _numbers = isSeen ? ParkourCountDown10.Show() : null;
        }
    }

    /// <summary>Nobody is left to wait for.</summary>
    public void Finish() => _passed = Seconds;

    /// <summary>A frame has passed. True when the time is over, and the patience too.</summary>
    public bool GoOn(float patience)
    {
        _passed += SharedTime.DeltaTime;
        return _passed >= Seconds + patience;
    }

    public void Reset() => _passed = -1;

    public void HideNumbers()
    {
        Object.Destroy(_numbers == null ? null : _numbers.gameObject);
        _numbers = null;
    }
}
