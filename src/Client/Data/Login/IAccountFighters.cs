namespace Client.Data;

/// <summary>The fighters in the scene, by their accounts: a new choice of colour or clothes shows on them at once.</summary>
public interface IAccountFighters
{
    static IAccountFighters? Live { get; set; }

    /// <summary>The player has one of their own.</summary>
    bool HasOwn { get; }

    /// <summary>In a battle it is the room that tells who wears what.</summary>
    bool MayChooseClothes { get; }

    void SetOwnAccount(long id);

    void SetOwnColor(byte color);

    /// <summary>Dresses another player's fighter; null when there is none here, else the joints whose lines are drawn.</summary>
    short? Dress(string account, List<string>?[] parts);

    /// <summary>The same for one that is at hand.</summary>
    short? Dress(Component fighter, List<string>?[] parts);
}
