namespace Server;

/// <summary>All rooms. Its members may be called from any thread and never wait for the network.</summary>
public sealed class BattleRooms
{
    /// <summary>A room is over, with those who were in it at the end. Raised on a thread of the server.</summary>
    public event Action<RoomInfo>? Ended;

    public IReadOnlyList<RoomInfo> All => throw new NotImplementedException();

    /// <summary>Null when there are too many rooms.</summary>
    public ReservedRoom? Reserve(RoomPlan plan) => throw new NotImplementedException();

    /// <summary>A seat in a room that a player has made: for a friend, or for a member who wants to come back. For two minutes after its match it opens a fresh room.</summary>
    public SeatAnswer TakeSeat(string vid, long uuid, out ReservedRoom? room) => throw new NotImplementedException();

    /// <summary>The room that somebody is in or has a seat in.</summary>
    public RoomInfo? RoomOf(long uuid) => throw new NotImplementedException();

    /// <summary>Whether somebody played in that room; known for some minutes after its end.</summary>
    public bool HasPlayed(string rid, long uuid) => throw new NotImplementedException();

    private void End(RoomInfo room) => Ended?.Invoke(room);
}
