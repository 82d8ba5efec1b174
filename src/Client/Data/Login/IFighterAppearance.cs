namespace Client.Data;

/// <summary>Updates players' fighters in the scene at once, after a new choice of color or clothes or a late login.</summary>
public interface IFighterAppearance
{
    static IFighterAppearance? Live { get; set; }

    /// <summary>Whether the player has a fighter.</summary>
    bool HasLocalFighter { get; }

    /// <summary>Whether older scripts may dress the player's fighter: only outside of rooms.</summary>
    bool CanChooseClothes { get; }

    void SetOwnAccount(long id);

    void SetOwnColor(byte color);

    /// <summary>Dresses an account's fighter. Returns a bit for each limb that is still drawn, or null if there is no such fighter here.</summary>
    short? Dress(string account, List<string>?[] outfit);

    /// <summary>The same for a given fighter.</summary>
    short? Dress(Component fighter, List<string>?[] outfit);
}
