using Client.Player;

namespace Client.Match;

/// <summary>The souls of the fallen, in modes where they may come back with them.</summary>
public interface ISouls
{
    /// <summary>Null in all other modes.</summary>
    static ISouls? Live { get; set; }

    /// <summary>The local player is dead and steers their soul.</summary>
    bool IsOwnSteered { get; }

    /// <summary>Where a fallen fighter's soul flies: what the player says is seen there. Null when it isn't out.</summary>
    Transform? SoulOf(PlayerRootScript fighter);

    /// <summary>How many more the fighter may leave in this level.</summary>
    int LeftOf(PlayerRootScript fighter);
}
