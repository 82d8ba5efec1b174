using Wire.Battle;

namespace Server;

/// <summary>
/// The state of a seat. From <see cref="Waits"/> on its player is here, and knows more of the level with each state: whoever knows most becomes the next
/// host.
/// </summary>
internal enum SeatState
{
    /// <summary>The player is gone, and nobody waits for them.</summary>
    Left,

    /// <summary>The player hasn't come yet or was disconnected, and the others wait, unless <see cref="Seat.IsGivenUp"/>.</summary>
    Expected,

    /// <summary>A bot, played by the host.</summary>
    Bot,

    /// <summary>The player is gone, and the host plays for them.</summary>
    Replaced,

    /// <summary>The player waits for the next level: in the lobby, or after joining too late for the present one.</summary>
    Waits,

    /// <summary>The client is loading the level, and the others wait for it.</summary>
    Builds,

    /// <summary>The player watches the host play for them until the next level.</summary>
    Back,
    Plays,
}

/// <summary>A seat in a room, and its player.</summary>
internal sealed class Seat(int id, long uuid, bool isBot)
{
    public int Id => id;

    public long Uuid => uuid;

    public SeatState State { get; private set; } = isBot ? SeatState.Bot : SeatState.Expected;

    public PlayerConnection? Connection { get; private set; }

    /// <summary>The player is or was here.</summary>
    public bool HasCome { get; private set; }

    /// <summary>The player wants to be elsewhere, so nobody waits for them.</summary>
    public bool IsGivenUp { get; set; }

    /// <summary>The fighter is already in the level, so that others see it without waiting for the next one.</summary>
    public bool HasFighter { get; set; } = isBot;

    /// <summary>This client was the host and went on alone while its connection was interrupted, so its level differs from that of the others.</summary>
    public bool HasErred { get; set; }

    public byte Color { get; private set; }

    /// <summary>What the player's client has sent about them, for those who join after they have left.</summary>
    public PlayerProfile? Profile { get; set; }

    public bool IsBot => State == SeatState.Bot;

    public bool IsHere => Connection is not null;

    /// <summary>The player was here and may come back.</summary>
    public bool IsMissed => State == SeatState.Replaced || State == SeatState.Expected && HasCome;

    public bool IsPlayedByHost => State is SeatState.Bot or SeatState.Replaced or SeatState.Back;

    public void Sit(PlayerConnection connection, byte color)
    {
        (Connection, Color, HasCome, IsGivenUp, HasFighter) = (connection, color, true, false, IsPlayedByHost);
        State = IsPlayedByHost ? SeatState.Back : SeatState.Waits;
        connection.Seat = this;
    }

    public void BeginLevel() => (State, HasErred) = (SeatState.Builds, false);

    /// <summary>The client has loaded the level.</summary>
    public void Play() => (State, HasErred) = (SeatState.Plays, false);

    /// <param name="leaversStay">The fighter stays in the level, played by the host.</param>
    public void Leave(bool leaversStay) => (Connection, State) = (null, leaversStay && State > SeatState.Waits ? SeatState.Replaced : SeatState.Left);

    /// <summary>The match begins without the player.</summary>
    /// <param name="profile">Used if the player's client hasn't sent one.</param>
    public void LeaveToHost(PlayerProfile? profile) =>
        (State, HasFighter, Profile, Color) = (SeatState.Replaced, true, Profile ?? profile, Color > 0 ? Color : profile?.Color ?? 0);

    /// <summary>The match is reset, and nobody is connected.</summary>
    /// <param name="mayComeBack">The player is expected again, like one who hasn't come yet.</param>
    public void Await(bool mayComeBack) =>
        State = State is SeatState.Bot or SeatState.Expected ? State : mayComeBack && !IsGivenUp ? SeatState.Expected : SeatState.Left;
}
