namespace Client.Match;

/// <summary>The address and the login data of the last entered room. Scripts may change them until the match's scene connects.</summary>
public sealed class PublicData
{
    private static PublicData? s_ins;

    public string ip = "";
    public int port;

    /// <summary>The server's id for the room.</summary>
    public string room_rid = "";

    /// <summary>The number with which players find the room.</summary>
    public string room_vid = "";
    public int token;

    /// <summary>The seat that scripts have requested, or 0. Our server ignores it.</summary>
    public byte id_in_room;

    /// <summary>Only scripts use this and <see cref="userId"/>.</summary>
    public string openId = "";
    public string userId = "";

    private PublicData()
    {
    }

    public static PublicData ins => GetInstance();

    public static PublicData GetInstance() => s_ins ??= new();

    public static void DestroyInstance() => s_ins = null;

    public static void SetBaseData(string ip, int port, string rid, string vid, int token)
    {
        ins.ip = ip;
        ins.port = port;
        ins.room_rid = rid;
        ins.room_vid = vid;
        ins.token = token;
    }
}
