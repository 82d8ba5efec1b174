namespace Client.Player;

/// <summary>The shield of a character, on its root.</summary>
public interface ICharacterShield
{
    /// <summary>It is up, and takes the hits.</summary>
    bool isDefence { get; }

    /// <summary>Lets it sound.</summary>
    void Run();

    void TakeDamage(int how);

    /// <summary>Shows a hit that did no harm.</summary>
    void PlayHit();
}
