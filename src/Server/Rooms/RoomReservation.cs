using System.Net;

namespace Server;

/// <summary>A room to be reserved: what is played, and by whom. Except in custom rooms, seats count from 1 in the order of the list.</summary>
public sealed record RoomReservation(BattleEntryMode Mode, IReadOnlyList<PlannedSeat> Seats)
{
    public const int MaxSeats = 4;

    /// <summary>The number by which players find the room; null lets the server choose one.</summary>
    public string? Vid { get; init; }

    public string Name { get; init; } = "";

    /// <summary>The player whose quota of rooms it counts towards.</summary>
    internal Requester Opener { get; init; } = new(IPAddress.Loopback);

    public TimeSpan TimeLimit { get; init; } = TimeSpan.FromMinutes(3);

    /// <summary>The number of levels before the match ends, or before its boss level; 0 if only the time limits it.</summary>
    public int MaxLevels { get; init; }

    /// <summary>The levels in their order; null lets the server choose among those that suit the mode.</summary>
    public IReadOnlyList<int>? Levels { get; init; }

    /// <summary>Levels that the players have played on other servers, the newest last.</summary>
    public IReadOnlyList<int> RecentLevels { get; init; } = [];

    public BossLevelKind Boss { get; init; }

    /// <summary>Shuffles the levels; null if their order needn't be reproducible.</summary>
    public Random? Random { get; init; }
}

/// <summary>The kind of a match's last level. The numbers are sent over the network.</summary>
public enum BossLevelKind : short
{
    None = 0,

    /// <summary>One of the players becomes the boss.</summary>
    Player = 1,
    Machine = 2,
}

public readonly record struct PlannedSeat(long Uuid, bool IsBot = false)
{
    /// <summary>The seat's player if their absence counts as a missed match; otherwise null.</summary>
    internal Requester? Requester { get; init; }
}

/// <summary>The data that players need to join.</summary>
/// <param name="Rid">The id by which clients join the room.</param>
/// <param name="Vid">The number by which players find the room.</param>
public sealed record ReservedRoom(string Rid, string Vid, BattleEntryMode Mode, IReadOnlyList<ReservedSeat> Seats);

/// <param name="Id">0 for a player without a seat: custom rooms assign seats when players come.</param>
/// <param name="Token">Admits the player to the room once, within a minute; 0 for a bot.</param>
public readonly record struct ReservedSeat(int Id, long Uuid, int Token, bool IsBot);

public enum SeatResult
{
    Granted,
    Full,

    /// <summary>There is no such room, or the player can't join it now.</summary>
    Unavailable,
    Banned,
}

/// <summary>The state of a room at one moment, for the rest of the server.</summary>
/// <param name="Players">The people in it, without bots.</param>
/// <param name="IsOpen">Everybody sees it in the list, and can join without asking.</param>
public sealed record RoomInfo(string Rid, string Vid, string Name, BattleEntryMode Mode, IReadOnlyList<long> Players, bool IsOpen, bool IsPlaying)
{
    /// <summary>The number of seats that aren't free, including those of absent players.</summary>
    public int TakenSeats { get; init; } = Players.Count;

    /// <summary>Players have created it.</summary>
    public bool IsCustom => Mode == BattleEntryMode.CreateRoom;

    /// <summary>Players have created it, and others can still join to play or watch, if a seat is free.</summary>
    public bool IsJoinable { get; init; }

    /// <summary>Players who have left the room or missed the start of the match, and can still come.</summary>
    public IReadOnlyList<long> RejoinablePlayers { get; init; } = [];

    /// <summary>Players who have left the running match, and can't come back.</summary>
    public IReadOnlyList<long> NonRejoinablePlayers { get; init; } = [];
}
