namespace Client.Data;

/// <summary>Changes the fighters in the scene by their accounts, so that a new choice of color or clothes shows at once.</summary>
public interface IAccountFighters
{
    static IAccountFighters? Live { get; set; }

    /// <summary>Whether the player has a fighter.</summary>
    bool HasLocalFighter { get; }

    /// <summary>Whether players choose what they wear. In a battle the room decides.</summary>
    bool CanChooseClothes { get; }

    void SetOwnAccount(long id);

    void SetOwnColor(byte color);

    /// <summary>Dresses another player's fighter. Returns the joints whose lines are drawn, or null if there is no such fighter here.</summary>
    short? Dress(string account, List<string>?[] parts);

    /// <summary>The same for a given fighter.</summary>
    short? Dress(Component fighter, List<string>?[] parts);
}
