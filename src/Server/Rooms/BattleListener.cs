/*
 * Gathers what arrives on connections, as datagrams and from a timer, and hands it in batches to
 * BattleRooms.Update on one worker thread. Producers add to a list or set the tick flag under the
 * lock, then signal the worker. The worker swaps the two lists under the same lock and works on
 * its batch outside it, so producers wait only for the swap. Dispose stops the worker before it
 * closes the listeners.
 */
using System.Net.Sockets;

namespace Server;

/// <summary>Accepts the clients' connections to the rooms. All messages are queued for the one thread on which the rooms work.</summary>
internal sealed class BattleListener : IDisposable
{
    private static readonly TimeSpan s_tickInterval = TimeSpan.FromMilliseconds(50);

    /// <summary>While nobody plays, the processor should sleep.</summary>
    private static readonly TimeSpan s_idleTickInterval = TimeSpan.FromSeconds(1);

    private readonly BattleRooms _rooms;
    private readonly ServerOptions _options;
    private readonly ConnectionListener _connectionListener;
    private readonly DatagramListener _datagramListener;
    private readonly ITimer _timer;
    private readonly Thread _worker;
    private readonly AutoResetEvent _hasWork = new(false);
    private readonly Lock _gate = new();
    /// <summary>
    /// Guarded by _gate, like _isTickDue. Producers add here, while the worker owns _currentEvents
    /// between swaps.
    /// </summary>
    private List<ConnectionEvent> _connectionEvents = [];
    private List<ConnectionEvent> _currentEvents = [];
    private TimeSpan _tickInterval = s_tickInterval;
    private bool _isTickDue;
    private volatile bool _isClosed;

    public BattleListener(ServerOptions options, BattleRooms rooms, ServerQuotas quotas)
    {
        (_options, _rooms) = (options, rooms);
        _connectionListener = new ConnectionListener(options, options.BattlePort, quotas.BattleConnections, Accept);
        // Datagrams use the same port number. If no port was requested, another one will do.
        var datagramOptions = options with { HasFixedPorts = options.HasFixedPorts && options.BattlePort != 0 };
        _datagramListener = new DatagramListener(datagramOptions, _connectionListener.Port, connectionEvent => Add(connectionEvent));
        _timer = options.Clock.CreateTimer(_ => Wake(isTick: true), null, s_tickInterval, s_tickInterval);
        _ = Task.Run(BattleMessage.CompileLayouts);
        _worker = new(ProcessEvents) { Name = "Battle rooms", IsBackground = true };
        _worker.Start();
    }

    public int Port => _connectionListener.Port;

    public int DatagramPort => _datagramListener.Port;

    public void Dispose()
    {
        _timer.Dispose();
        // Must be set before the signal: the worker looks at it only after a round, so it handles
        // one last batch and then leaves the loop. Without the signal it could sleep on and Join
        // would not return.
        _isClosed = true;
        _hasWork.Set();
        // The rooms may still write to the connections, so these are closed afterwards.
        _worker.Join();
        _connectionListener.Dispose();
        _datagramListener.Dispose();
    }

    private (FramedSocket Connection, Func<bool> IsLoggedIn) Accept(Socket socket)
    {
        var stream = new FramedSocket(socket, BattleFrameFormat.ForServer, PlayerConnection.MaxQueuedBytes, _options.SimulatedConditions);
        var connection = new PlayerConnection(new SocketStream(stream), _datagramListener, _options.Clock);
        stream.Received += (_, payload) =>
        {
            if (connection.TryAccept(payload.Length, BattleMessage.CountsLessForRateLimit(payload.Span)))
            {
                Add(new ConnectionEvent(connection, payload));
            }
            else
            {
                stream.Close("message rate exceeded");
            }
        };
        stream.Closed += (_, reason) =>
        {
            WireLog.InfoThrottled($"Player connection closed: {reason}.");
            // An event without a message means that the connection has closed. It goes into the
            // same list as the messages, so the rooms get it after those already queued.
            Add(new ConnectionEvent(connection, null));
        };
        return (stream, () => connection.Room is not null);
    }

    private void Add(in ConnectionEvent connectionEvent)
    {
        lock (_gate)
        {
            _connectionEvents.Add(connectionEvent);
        }
        Wake(isTick: false);
    }

    private void Wake(bool isTick)
    {
        lock (_gate)
        {
            // Several ticks during a long update merge into one, and a wake-up for a message
            // doesn't clear a tick that is due.
            _isTickDue |= isTick;
        }
        _hasWork.Set();
    }

    private void ProcessEvents()
    {
        while (!_isClosed)
        {
            // Many signals may end in a single wake-up. Nothing is lost, since events and ticks
            // are stored before the signal and the whole list is taken.
            _hasWork.WaitOne();
            bool isTick;
            lock (_gate)
            {
                (_connectionEvents, _currentEvents) = (_currentEvents, _connectionEvents);
                (isTick, _isTickDue) = (_isTickDue, false);
            }
            try
            {
                _rooms.Update(_currentEvents, isTick);
            }
            catch (Exception e)
            {
                // Keeps the thread alive for the other rooms. The batch is not tried again.
                WireLog.LogException(e, "rooms");
            }
            foreach (var (connection, message, _) in _currentEvents)
            {
                // Only now, since the update may have let in a client that had already disconnected.
                if (message is null)
                {
                    _datagramListener.Remove(connection);
                }
            }
            // The next swap gives this list to the producers, so events left in it would be
            // handled twice.
            _currentEvents.Clear();
            ChooseTickInterval();
        }
    }

    private void ChooseTickInterval()
    {
        // Messages wake the worker at once, so the slow interval doesn't delay a join. Once that
        // update has made a room, ticks come every 50 ms again.
        var interval = _rooms.HasRooms ? s_tickInterval : s_idleTickInterval;
        if (interval != _tickInterval)
        {
            _tickInterval = interval;
            _timer.Change(interval, interval);
        }
    }
}
