using Server;

namespace Client.Net;

/// <summary>The connection to a room in this process.</summary>
public sealed class InProcessSocket(InProcessRooms rooms) : SocketClient
{
    private readonly InProcessConnection _connection = rooms.Connect();

    public override bool IsConnected => _connection.IsOpen;

    public override void AddSendMsg(MsgStream msg)
    {
        _connection.SendToRoom(msg.Bytes);
        MsgStreamPool.DeAlloc(msg);
    }

    public override MsgStream? PickOneMsg() => _connection.Receive();

    /// <summary>There is no network that could be slow or fail.</summary>
    public override void SendPingMsg() { }

    public override void Run() => rooms.Update();

    public override void Terminal()
    {
        _connection.Close("closed by this client");
        rooms.Update();
    }
}
