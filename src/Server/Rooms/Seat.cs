using Wire.Battle;

namespace Server;

/// <summary>
/// What has become of a seat. From <see cref="Waits"/> on its player is here, and knows more of the level with each state: whoever knows most is the next
/// host.
/// </summary>
internal enum SeatState
{
    /// <summary>The player is gone, and nobody waits for them.</summary>
    Left,

    /// <summary>The player hasn't come yet or has lost the line, and the others wait, unless <see cref="Seat.IsGivenUp"/>.</summary>
    Expected,

    /// <summary>There is no player. The host plays.</summary>
    Bot,

    /// <summary>The player is gone, and the host plays for them.</summary>
    Replaced,

    /// <summary>For the next level: in the lobby, or after coming too late for the present one.</summary>
    Waits,

    /// <summary>The others wait until the level stands on this machine.</summary>
    Builds,

    /// <summary>The player watches the host play for them until the next level.</summary>
    Back,
    Plays,
}

/// <summary>A place in a room, and who has it.</summary>
internal sealed class Seat(int id, long uuid, bool isBot)
{
    public int Id => id;

    public long Uuid => uuid;

    public SeatState State { get; private set; } = isBot ? SeatState.Bot : SeatState.Expected;

    public PlayerLink? Link { get; private set; }

    /// <summary>The player is or was here.</summary>
    public bool HasCome { get; private set; }

    /// <summary>The player wants to be elsewhere, so nobody waits for them.</summary>
    public bool IsGivenUp { get; set; }

    /// <summary>Others needn't wait for a level to see this fighter.</summary>
    public bool HasFighter { get; set; } = isBot;

    /// <summary>As the host this machine has gone on alone while its line stood still. What it has seen of the level is so nowhere else.</summary>
    public bool HasErred { get; set; }

    public byte Color { get; private set; }

    /// <summary>What the player has told of themselves, for those who come when they are gone.</summary>
    public PlayerProfile? Profile { get; set; }

    public bool IsBot => State == SeatState.Bot;

    public bool IsHere => Link is not null;

    /// <summary>The player was here and may come back.</summary>
    public bool IsMissed => State == SeatState.Replaced || State == SeatState.Expected && HasCome;

    public bool IsPlayedByHost => State is SeatState.Bot or SeatState.Replaced or SeatState.Back;

    public void Sit(PlayerLink link, byte color)
    {
        (Link, Color, HasCome, IsGivenUp, HasFighter) = (link, color, true, false, IsPlayedByHost);
        State = IsPlayedByHost ? SeatState.Back : SeatState.Waits;
        link.Seat = this;
    }

    public void BeginLevel() => (State, HasErred) = (SeatState.Builds, false);

    /// <summary>The level stands on this machine.</summary>
    public void Play() => (State, HasErred) = (SeatState.Plays, false);

    /// <param name="leaversStay">Whoever leaves a level has a fighter there all the same.</param>
    public void Leave(bool leaversStay) => (Link, State) = (null, leaversStay && State > SeatState.Waits ? SeatState.Replaced : SeatState.Left);

    /// <summary>The match begins without the player.</summary>
    /// <param name="profile">Who they are, if they haven't told it themselves.</param>
    public void LeaveToHost(PlayerProfile? profile) =>
        (State, HasFighter, Profile, Color) = (SeatState.Replaced, true, Profile ?? profile, Color > 0 ? Color : profile?.Color ?? 0);

    /// <summary>All begins anew, and nobody is here.</summary>
    /// <param name="mayComeBack">Like whoever hasn't come yet.</param>
    public void Await(bool mayComeBack) =>
        State = State is SeatState.Bot or SeatState.Expected ? State : mayComeBack && !IsGivenUp ? SeatState.Expected : SeatState.Left;
}
