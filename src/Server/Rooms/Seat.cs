using Wire.Battle;

namespace Server;

/// <summary>A place in a room, and who has it.</summary>
internal sealed class Seat(int id, long uuid, bool isBot)
{
    public int Id => id;

    public long Uuid => uuid;

    public bool IsBot { get; } = isBot;

    /// <summary>This player hasn't shown up yet, or again, and the others wait.</summary>
    public bool IsExpected { get; private set; } = !isBot;

    /// <summary>The player is or was here.</summary>
    public bool HasCome { get; private set; }

    /// <summary>The player has said, while they were here, that they want to be elsewhere.</summary>
    public bool IsGivenUp { get; set; }

    /// <summary>The player was here and may come back.</summary>
    public bool IsMissed => !IsHere && (IsAbandoned || IsExpected && HasCome);

    public PlayerLink? Link { get; set; }

    /// <summary>The player was here and is gone, and the host plays their fighter.</summary>
    public bool IsAbandoned { get; set; }

    /// <summary>Others needn't wait for a level to see this fighter.</summary>
    public bool HasFighter { get; set; } = isBot;

    public byte Color { get; private set; }

    /// <summary>What the player has told of themselves, for those who come when they are gone.</summary>
    public PlayerProfile? Profile { get; set; }

    /// <summary>Plays the level that runs, so the others wait for this machine. Latecomers only watch.</summary>
    public bool IsInLevel { get; set; }

    public bool HasLoaded { get; set; }

    /// <summary>As the host this machine has gone on alone while its line stood still. What it has seen of the level is so nowhere else.</summary>
    public bool HasErred { get; set; }

    /// <summary>A player who is back watches the host play for them until the next level.</summary>
    public bool Plays => HasLoaded && !IsAbandoned;

    public bool IsHere => Link is not null;

    public bool IsPlayedByHost => IsBot || IsAbandoned;

    public void Sit(PlayerLink link, byte color)
    {
        (Link, Color, IsExpected, HasFighter, IsGivenUp, HasCome) = (link, color, false, IsAbandoned, false, true);
        link.Seat = this;
    }

    /// <summary>The match begins without the player.</summary>
    /// <param name="profile">Who they are, if they haven't told it themselves.</param>
    public void LeaveToHost(PlayerProfile? profile) =>
        (IsAbandoned, IsExpected, HasFighter, Profile, Color) = (true, false, true, Profile ?? profile, Color > 0 ? Color : profile?.Color ?? 0);

    /// <summary>All begins anew.</summary>
    /// <param name="mayComeBack">Like whoever hasn't come yet.</param>
    public void Await(bool mayComeBack) => (IsAbandoned, IsExpected) = (false, IsExpected || mayComeBack && !IsBot && !IsGivenUp);
}
