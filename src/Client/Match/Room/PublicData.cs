using Client.Core;

namespace Client.Match;

/// <summary>The room that is being entered. Scripts fill it before the battle's scene loads.</summary>
public sealed class PublicData : Singleton<PublicData>
{
    public string ip = "";
    public int port;

    /// <summary>The id by which the server knows the room.</summary>
    public string room_rid = "";

    /// <summary>The number by which players find it.</summary>
    public string room_vid = "";
    public int token;

    /// <summary>The wanted seat; 0 leaves it to the server.</summary>
    public byte id_in_room;
    public string openId = "";
    public string userId = "";

    public static void SetBaseData(string ip, int port, string rid, string vid, int token) =>
        (ins.ip, ins.port, ins.room_rid, ins.room_vid, ins.token) = (ip, port, rid, vid, token);
}
