namespace Client.Core.Legacy;

/// <summary>Counts steps up to a maximum.</summary>
public sealed class Counter
{
    private int _tick;
    private int _max;

    public static Counter Create(int max) => new() { _max = max };

    /// <summary>Counts one step; true while the maximum isn't reached.</summary>
    public bool Tick() => ++_tick < _max;

    /// <summary>Jumps to the maximum.</summary>
    public void TickMax() => _tick = _max;

    public void Reset() => _tick = 0;

    public void SetMax(int max) => this._max = max;

    public bool IsMax() => _tick >= _max;

    public int GetMax() => _max;

    public int GetCurrent() => _tick;
}
