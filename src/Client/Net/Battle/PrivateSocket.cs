using Server;

namespace Client.Net;

/// <summary>The way into a room of this very program.</summary>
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

    /// <summary>There is no line that could be slow or broken.</summary>
    public override void SendPingMsg() { }

    public override void Run() => rooms.Work();

    public override void Terminal()
    {
        _link.Close("closed here");
        rooms.Work();
    }
}
