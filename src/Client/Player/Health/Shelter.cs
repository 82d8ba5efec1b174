namespace Client.Player;

/// <summary>Protects a fighter from damage. Several objects can hold the protection at once; it ends when all have released it.</summary>
public sealed class Shelter
{
    private readonly List<(Object Holder, bool IsWhole)> _holds = [];

    public bool IsHeld => _holds.Exists(static hold => hold.Holder != null);

    /// <param name="isWhole">Also protects from what is deadly in any other case, such as the edges of a level.</param>
    public void Hold(Object holder, bool isWhole = false)
    {
        Release(holder);
        _holds.Add((holder, isWhole));
    }

    /// <summary>Destroyed objects no longer hold the protection.</summary>
    public void Release(Object holder) => _holds.RemoveAll(hold => ReferenceEquals(hold.Holder, holder) || hold.Holder == null);

    public bool Stops(int damage) => damage < PlayerHealth.Deadly ? IsHeld : _holds.Exists(static hold => hold.IsWhole && hold.Holder != null);
}
