namespace Client.Player;

/// <summary>
/// Why nobody can hurt a fighter. Whoever protects one holds the shelter, each for themselves; blows count again when all have let go.
/// </summary>
public sealed class Shelter
{
    private readonly List<(Object Holder, bool IsWhole)> _holds = [];

    public bool IsHeld => _holds.Exists(static hold => hold.Holder != null);

    /// <param name="isWhole">Even what kills in any case does nothing, like the edges of a level.</param>
    public void Hold(Object holder, bool isWhole = false)
    {
        Release(holder);
        _holds.Add((holder, isWhole));
    }

    /// <summary>Whoever is destroyed has let go.</summary>
    public void Release(Object holder) => _holds.RemoveAll(hold => ReferenceEquals(hold.Holder, holder) || hold.Holder == null);

    public bool Stops(int damage) => damage < PlayerHealth.Deadly ? IsHeld : _holds.Exists(static hold => hold.IsWhole && hold.Holder != null);
}
