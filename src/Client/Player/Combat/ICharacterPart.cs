namespace Client.Player;

/// <summary>One body of a character, as something that hits him sees it.</summary>
public interface ICharacterPart
{
    /// <summary>A weapon in his hand: what hits it doesn't hurt him.</summary>
    bool thisIsWeapon { get; }

    /// <summary>On the host: the hit with its sparks.</summary>
    void TakeDamageWithParticle(float damage, Vector3 position, Vector3 direction, PlayerRootScript? damager);

    /// <summary>On the other machines: only the sparks.</summary>
    void TakeDamageWithParticlePreShow(float damage, Vector3 position, Vector3 direction);
}
