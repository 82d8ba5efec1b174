using Client.Player;

namespace Client.Match;

/// <summary>The souls of dead fighters: a teammate who fetches one revives its owner.</summary>
public interface ISouls
{
    /// <summary>The local player is dead and steers their soul.</summary>
    bool IsLocalSoulSteered { get; }

    /// <summary>The fighter's soul; null if there is none.</summary>
    Transform? GetSoul(PlayerRootScript fighter);

    /// <summary>How many souls the fighter may still leave in this level.</summary>
    int GetSoulsLeft(PlayerRootScript fighter);
}
