namespace Client.Player;

/// <summary>The team of a character, on its root; 0 for none.</summary>
public sealed class TeamKeeper : ScriptBehaviour
{
    [NotCloned] public int id;

    /// <summary>The first two seats are team 1, the others team 2.</summary>
    public static int GetTeamId(int seat) => seat <= 2 ? 1 : 2;

    /// <summary>Characters without a team have no teammates.</summary>
    public bool IsSameTeam(TeamKeeper? other) => other != null && id != 0 && id == other.id;

    /// <summary>Deals no damage: only tells whether this character may hurt the other one. Teammates can't hurt each other.</summary>
    public bool TakeDamage(TeamKeeper? other) => !IsSameTeam(other);
}
