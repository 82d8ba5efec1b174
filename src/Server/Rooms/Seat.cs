using Wire.Battle;

namespace Server;

/// <summary>
/// The state of a seat. In <see cref="Waiting"/> and all later states, its player is here. The states are ordered by how much the client knows of the
/// level: a client in the highest state becomes the next host.
/// </summary>
internal enum SeatState
{
    /// <summary>The player is gone, and nobody waits for them.</summary>
    Left,

    /// <summary>The player hasn't come yet or was disconnected, and the others wait a while, unless <see cref="Seat.IsAbandoned"/>.</summary>
    Expected,

    /// <summary>A bot, played by the host.</summary>
    Bot,

    /// <summary>The player has left or missed the start, and the host plays for them.</summary>
    ReplacedByHost,

    /// <summary>The player waits for the next level: in the lobby, or after joining too late for the current one.</summary>
    Waiting,

    /// <summary>The client is loading the level, and the others wait for it a while.</summary>
    Loading,

    /// <summary>The player watches the host play for them until the next level.</summary>
    Spectating,
    Playing,
}

/// <summary>A seat in a room, and its player.</summary>
internal sealed class Seat(int id, long uuid, bool isBot)
{
    public int Id => id;

    public long Uuid => uuid;

    public SeatState State { get; private set; } = isBot ? SeatState.Bot : SeatState.Expected;

    public PlayerConnection? Connection { get; private set; }

    /// <summary>The player is or was here.</summary>
    public bool HasJoined { get; private set; }

    /// <summary>The player has gone elsewhere or was removed, so nobody waits for them.</summary>
    public bool IsAbandoned { get; set; }

    /// <summary>The fighter is already in the level, so clients that join create it at once.</summary>
    public bool HasFighter { get; set; } = isBot;

    /// <summary>This client was the host and went on alone while its connection was interrupted, so its level differs from that of the others.</summary>
    public bool HasDiverged { get; set; }

    public byte Color { get; private set; }

    /// <summary>The player's profile, for clients that join while the player is away.</summary>
    public PlayerProfile? Profile { get; set; }

    public bool IsBot => State == SeatState.Bot;

    public bool IsConnected => Connection is not null;

    /// <summary>The player has left or missed the start, and may still come.</summary>
    public bool CanRejoin => State == SeatState.ReplacedByHost || State == SeatState.Expected && HasJoined;

    public bool IsControlledByHost => State is SeatState.Bot or SeatState.ReplacedByHost or SeatState.Spectating;

    public void Occupy(PlayerConnection connection, byte color)
    {
        Connection = connection;
        Color = color;
        HasJoined = true;
        IsAbandoned = false;
        HasFighter = IsControlledByHost;
        State = IsControlledByHost ? SeatState.Spectating : SeatState.Waiting;
        connection.Seat = this;
    }

    public void StartLoading() => (State, HasDiverged) = (SeatState.Loading, false);

    /// <summary>The client has loaded the level.</summary>
    public void StartPlaying() => (State, HasDiverged) = (SeatState.Playing, false);

    /// <param name="botsReplaceLeavers">Whether the host plays on for a player who leaves the level.</param>
    public void Leave(bool botsReplaceLeavers) =>
        (Connection, State) = (null, botsReplaceLeavers && State > SeatState.Waiting ? SeatState.ReplacedByHost : SeatState.Left);

    /// <summary>The match begins without the player.</summary>
    /// <param name="profile">Used if the player's client hasn't sent one.</param>
    public void HandOverToHost(PlayerProfile? profile)
    {
        State = SeatState.ReplacedByHost;
        HasFighter = true;
        Profile ??= profile;
        Color = Color > 0 ? Color : profile?.Color ?? 0;
    }

    /// <summary>Called when the match is reset because nobody is connected any more.</summary>
    /// <param name="mayRejoin">The player is expected again, like one who hasn't come yet.</param>
    public void Reset(bool mayRejoin)
    {
        if (State is not (SeatState.Bot or SeatState.Expected))
        {
            State = mayRejoin && !IsAbandoned ? SeatState.Expected : SeatState.Left;
        }
    }
}
