using Client.Player;

namespace Client.Match;

/// <summary>The souls of dead fighters: a teammate who fetches one revives its owner.</summary>
public interface ISouls
{
    /// <summary>Whether the local player is dead and controls their soul.</summary>
    bool CanSteerLocalSoul { get; }

    /// <summary>The fighter's soul; null if there is none.</summary>
    Transform? GetSoul(PlayerRootScript fighter);

    /// <summary>How many more times the fighter may leave a soul in this level.</summary>
    int GetRemainingSouls(PlayerRootScript fighter);
}
