namespace Client.Core.Older;

/// <summary>Counts steps up to a ceiling.</summary>
public sealed class Counter
{
    private int tick;
    private int max;

    public static Counter Create(int max) => new() { max = max };

    /// <summary>Counts one step; true while the ceiling isn't reached.</summary>
    public bool Tick() => ++tick < max;

    public void TickMax() => tick = max;

    public void Reset() => tick = 0;

    public void SetMax(int max) => this.max = max;

    public bool IsMax() => tick >= max;

    public int GetMax() => max;

    public int GetCurrent() => tick;
}
