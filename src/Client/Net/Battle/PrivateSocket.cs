using Server;

namespace Client.Net;

/// <summary>The connection to a room in this process.</summary>
public sealed class PrivateSocket(PrivateRooms rooms) : SocketClient
{
    private readonly PrivateLink _link = rooms.Connect();

    public override bool IsConnected => _link.IsOpen;

    public override void AddSendMsg(MsgStream msg)
    {
        _link.Say(msg.Bytes);
        MsgStreamPool.DeAlloc(msg);
    }

    public override MsgStream? PickOneMsg() => _link.Hear();

    /// <summary>There is no network that could be slow or fail.</summary>
    public override void SendPingMsg() { }

    public override void Run() => rooms.Work();

    public override void Terminal()
    {
        _link.Close("closed here");
        rooms.Work();
    }
}
