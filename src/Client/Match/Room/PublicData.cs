using Client.Data;

namespace Client.Match;

/// <summary>The room that one is in, or else the one that is being entered, as scripts know it: all of it stands on the match's ticket.</summary>
public sealed class PublicData
{
    public string openId = "";
    public string userId = "";

    private static readonly RoomDoor s_none = new();

    private PublicData()
    {
    }

    public static PublicData ins { get; } = new();

    public string ip { get => Room.Ip; set => Change(room => room with { Ip = value }); }

    public int port { get => Room.Port; set => Change(room => room with { Port = value }); }

    public string room_rid { get => Room.Rid; set => Change(room => room with { Rid = value }); }

    public string room_vid { get => Room.Vid; set => Change(room => room with { Vid = value }); }

    public int token { get => Room.Token; set => Change(room => room with { Token = value }); }

    public byte id_in_room { get => Room.Seat; set => Change(room => room with { Seat = value }); }

    private static RoomDoor Room => MatchTicket.Running?.Room ?? MatchTicket.Next.Room ?? s_none;

    public static PublicData GetInstance() => ins;

    /// <summary>The room that was to be entered won't be.</summary>
    public static void DestroyInstance() => MatchTicket.Take();

    private static void Change(Func<RoomDoor, RoomDoor> change) =>
        MatchTicket.Next = MatchTicket.Next with { Room = change(MatchTicket.Next.Room ?? s_none) };
}
