using Client.Player;

namespace Client.Match;

/// <summary>The souls of fallen fighters: a mate who fetches one brings its owner back.</summary>
public interface ISouls
{
    /// <summary>The player here is dead and steers their soul.</summary>
    bool IsOwnSteered { get; }

    /// <summary>Where it flies; null when it isn't out.</summary>
    Transform? SoulOf(PlayerRootScript fighter);

    /// <summary>How many more the fighter may leave in this level.</summary>
    int LeftOf(PlayerRootScript fighter);
}
