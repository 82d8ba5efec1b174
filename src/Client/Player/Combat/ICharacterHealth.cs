namespace Client.Player;

/// <summary>The hit points of a character, on its root, as weapons and levels see them.</summary>
public interface ICharacterHealth
{
    /// <summary>Only the host takes hit points away. From 1000 on nothing protects from it.</summary>
    void TakeDamage(PlayerRootScript? damager, int how);
}
