using System.Net.Sockets;

namespace Server;

/// <summary>Accepts the clients' connections to the rooms. All messages are queued for the one thread on which the rooms work.</summary>
internal sealed class BattleListener : IDisposable
{
    private static readonly TimeSpan Tick = TimeSpan.FromMilliseconds(50);

    private readonly BattleRooms _rooms;
    private readonly ServerOptions _options;
    private readonly ConnectionListener _streams;
    private readonly DatagramListener _datagrams;
    private readonly ITimer _timer;
    private readonly Thread _worker;
    private readonly AutoResetEvent _hasWork = new(false);
    private readonly Lock _gate = new();
    private List<Arrival> _arrivals = [];
    private List<Arrival> _working = [];
    private bool _isTickDue;
    private volatile bool _isClosed;

    public BattleListener(ServerOptions options, BattleRooms rooms, ServerQuotas quotas)
    {
        (_options, _rooms) = (options, rooms);
        _streams = new ConnectionListener(options, options.BattlePort, quotas.BattleConnections, Accept);
        // The same port for datagrams, but if none was requested, any other will do.
        var beside = options with { HasFixedPorts = options.HasFixedPorts && options.BattlePort != 0 };
        _datagrams = new DatagramListener(beside, _streams.Port, arrival => Add(arrival));
        _timer = options.Clock.CreateTimer(_ => Wake(isTick: true), null, Tick, Tick);
        _ = Task.Run(BattleMessage.CompileLayouts);
        _worker = new(Work) { Name = "Battle rooms", IsBackground = true };
        _worker.Start();
    }

    public int Port => _streams.Port;

    public int DatagramPort => _datagrams.Port;

    public void Dispose()
    {
        _timer.Dispose();
        _isClosed = true;
        _hasWork.Set();
        // The rooms may still write to the connections, so these are closed afterwards.
        _worker.Join();
        _streams.Dispose();
        _datagrams.Dispose();
    }

    private (FramedSocket Connection, Func<bool> IsLoggedIn) Accept(Socket socket)
    {
        var stream = new FramedSocket(socket, BattleFrames.ForServer, PlayerConnection.MostWaiting, _options.Conditions);
        var connection = new PlayerConnection(new SocketStream(stream), _datagrams, _options.Clock);
        stream.Received += (_, payload) =>
        {
            if (connection.Accepts(payload.Length, BattleMessage.IsCheap(payload.Span)))
            {
                Add(new Arrival(connection, payload));
            }
            else
            {
                stream.Close("message rate exceeded");
            }
        };
        stream.Closed += (_, why) =>
        {
            WireLog.InfoThrottled($"Player connection closed: {why}.");
            Add(new Arrival(connection, null));
        };
        return (stream, () => connection.Room is not null);
    }

    private void Add(in Arrival arrival)
    {
        lock (_gate)
        {
            _arrivals.Add(arrival);
        }
        Wake(isTick: false);
    }

    private void Wake(bool isTick)
    {
        lock (_gate)
        {
            _isTickDue |= isTick;
        }
        _hasWork.Set();
    }

    private void Work()
    {
        while (!_isClosed)
        {
            _hasWork.WaitOne();
            bool isTick;
            lock (_gate)
            {
                (_arrivals, _working) = (_working, _arrivals);
                (isTick, _isTickDue) = (_isTickDue, false);
            }
            try
            {
                _rooms.Work(_working, isTick);
            }
            catch (Exception e)
            {
                WireLog.LogException(e, "rooms");
            }
            foreach (var (connection, message, _) in _working)
            {
                // Only now, since the rooms may just have let in a client that has disconnected since.
                if (message is null)
                {
                    _datagrams.Forget(connection);
                }
            }
            _working.Clear();
        }
    }
}
