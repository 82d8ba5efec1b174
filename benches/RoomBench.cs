/*
 * Measures the battle server under load, and the cost of packing and unpacking one player status.
 * The load comes from a LoadGenerator, which runs the server in this process, fills its rooms with
 * Player clients over loopback and brings them all into play. Its Step then sends everyone's
 * traffic at a fixed pace, while MeasureGrowthPerSecond compares a running total before and after.
 * Each Player joins over TCP, learns from the server where to send datagrams, and from then on
 * exchanges statuses over UDP.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Server;
using Wire.Battle;

internal static class RoomBench
{
    private const int Iterations = 200_000;

    private static readonly LocalPlayerStatus s_status =
        new(new PlayerStatus(new(new(0, 1, 2)), 0.5f, 3, new(new(0, 1, 0)), AttackState.None, default, default));

    /// <summary>
    /// Created on first use and then shared by the three server benchmarks, so a run that filters
    /// them out starts no server. Its 128 players stay connected between measurements.
    /// </summary>
    private static readonly Lazy<LoadGenerator> s_generator = new(static () => new LoadGenerator(rooms: 32));

    [Bench("player status: serialize, validate", 140, "ns")]
    private static double StatusRoundTrip() => Measure.Nanoseconds(SerializeAndValidate);

    [Bench("player status: allocation", 0, "bytes")]
    private static double StatusRoundTripBytes() => Measure.Bytes(Iterations, SerializeAndValidate);

    /// <summary>
    /// Growth of processor time per second, as a percentage: 0.5 s of work in 2 s of play gives 25.
    /// </summary>
    [Bench("server, 32 rooms of 4 players: CPU load", 25, "% of a core", Runs = 3)]
    private static double ServerCpuLoad() => s_generator.Value.MeasureGrowthPerSecond(static loadGenerator => loadGenerator.ServerCpuTime.TotalSeconds) * 100;

    /// <summary>
    /// Counts the allocations of all threads in the process. The clients run in it too, so their
    /// share is included.
    /// </summary>
    [Bench("server, 32 rooms of 4 players: allocation, clients included", 10, "KB a second", Runs = 3)]
    private static double AllocationRate() => s_generator.Value.MeasureGrowthPerSecond(static _ => GC.GetTotalAllocatedBytes() / 1024.0);

    [Bench("client in a room of 4 players: download rate", 8, "KB a second", Runs = 3)]
    private static double ReceivedPerPlayer() =>
        s_generator.Value.MeasureGrowthPerSecond(static loadGenerator => loadGenerator.BytesReceived / 1024.0 / loadGenerator.PlayerCount);

    /// <summary>
    /// Both messages have to go back to the pool, or later calls would need new ones and the
    /// allocation figure would rise. The received one is made from the buffer of the packed one, so
    /// the packed one is returned last.
    /// </summary>
    private static void SerializeAndValidate()
    {
        var message = BattleMessage.Pack(s_status);
        var received = MsgStream.Create(message.stream!.buffer, message.Bytes.Length);
        if (!BattleMessage.TryUnpack<LocalPlayerStatus>(received, out _))
        {
            throw new InvalidOperationException("The player status can't be read back.");
        }
        MsgStreamPool.DeAlloc(received);
        MsgStreamPool.DeAlloc(message);
    }

    /// <summary>Full rooms whose players send their status thirty times a second; hosts also send the positions of objects.</summary>
    private sealed class LoadGenerator
    {
        private const int SeatsPerRoom = 4;
        private const int MovingObjects = 8;

        private static readonly TimeSpan s_stepInterval = TimeSpan.FromSeconds(1 / 30.0);
        private static readonly TimeSpan s_measuringTime = TimeSpan.FromSeconds(2);

        /// <summary>
        /// Port 0 lets the system choose a free port; the players get the port from the server's
        /// options.
        /// </summary>
        private readonly GameServer _server = GameServer.Start(new ServerOptions { BattlePort = 0, Levels = [new ServerLevel(1)] });
        private readonly List<Player> _players = [];
        private readonly Poses _poses = new([.. Enumerable.Range(1, MovingObjects).Select(static id => new Pose((short)id, default, default))]);
        private long _steps;

        /// <summary>
        /// Returns only when all players are in the game, so measurements don't include joining and
        /// loading.
        /// </summary>
        public LoadGenerator(int rooms)
        {
            for (var room = 0; room < rooms; room++)
            {
                // A single address can't have so many rooms and connections.
                var from = new IPAddress([127, 0, 1, (byte)(room + 1)]);
                // Player numbers stay distinct across rooms: room 2 has 201 to 204.
                var reserved = _server.Rooms.Reserve(new RoomReservation(BattleEntryMode.T1Melee,
                    [.. Enumerable.Range(1, SeatsPerRoom).Select(seat => new PlannedSeat(100 * room + seat))])
                {
                    Opener = new Requester(from),
                    TimeLimit = TimeSpan.FromHours(1),
                })!;
                _players.AddRange(reserved.Seats.Select(seat => new Player(_server.Options.BattlePort, from, reserved, seat)));
            }
            // Stepping is what sends the players' datagrams, so waiting without it would never
            // make them ready. Levels are requested only after every player has received a
            // datagram.
            StepUntilAll(static player => player.IsReady);
            _players.ForEach(static player => player.SendOverTcp(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0)));
            StepUntilAll(static player => player.IsPlaying);
        }

        public int PlayerCount => _players.Count;

        public long BytesReceived => _players.Sum(static player => player.BytesReceived);

        /// <summary>The processor time of the server's threads so far.</summary>
        public TimeSpan ServerCpuTime
        {
            get
            {
                long ticks = 0;
                // On Linux, each thread of the process has a folder here. The server's threads are
                // told from those of the clients by their names.
                foreach (var thread in Directory.GetDirectories("/proc/self/task"))
                {
                    if (File.ReadAllText(thread + "/comm").StartsWith("Battle ", StringComparison.Ordinal))
                    {
                        // The thread's name stands in parentheses and may contain spaces, so the
                        // fields are split only after it. The text there starts with a space,
                        // which makes item 0 empty and item 1 the state; items 12 and 13 are the
                        // time in user mode and in the kernel.
                        var fields = File.ReadAllText(thread + "/stat").Split(')')[1].Split(' ');
                        ticks += long.Parse(fields[12]) + long.Parse(fields[13]);
                    }
                }
                // The times are in ticks of a hundredth of a second: 250 ticks are 2.5 s.
                return TimeSpan.FromSeconds(ticks / 100.0);
            }
        }

        /// <summary>How much a figure grows in a second of play.</summary>
        public double MeasureGrowthPerSecond(Func<LoadGenerator, double> figure)
        {
            var (before, start) = (figure(this), Stopwatch.GetTimestamp());
            while (Stopwatch.GetElapsedTime(start) < s_measuringTime)
            {
                Step();
            }
            // Divides by the time that really passed, since the last step usually ends a little
            // after the two seconds.
            return (figure(this) - before) / Stopwatch.GetElapsedTime(start).TotalSeconds;
        }

        private void StepUntilAll(Predicate<Player> isDone)
        {
            while (!_players.TrueForAll(isDone))
            {
                Step();
            }
        }

        /// <summary>
        /// Plays one thirtieth of a second for all players, on the caller's thread.
        /// </summary>
        private void Step()
        {
            var start = Stopwatch.GetTimestamp();
            _steps++;
            for (var i = 0; i < _players.Count; i++)
            {
                _players[i].ExchangeDatagrams(s_status);
                // The first player of each room acts as its host: indexes 0, 4, 8 and so on. Every
                // third step means ten times a second.
                if (i % SeatsPerRoom == 0 && _steps % 3 == 0)
                {
                    _players[i].SendOverTcp(_poses);
                }
            }
            // Sleeps for what is left of the interval: after 10 ms of work, about 23 ms. A step
            // that took longer is followed by the next at once, and the delay isn't made up for.
            if (s_stepInterval - Stopwatch.GetElapsedTime(start) is { Ticks: > 0 } rest)
            {
                Thread.Sleep(rest);
            }
        }
    }

    /// <summary>
    /// A client reduced to what the server needs to see: it joins, confirms the level and the
    /// datagrams, and counts the bytes it gets. Step drives its sending, while OnReceived answers
    /// whatever arrives over TCP.
    /// </summary>
    private sealed class Player
    {
        /// <summary>Shorter datagrams are the server's responses to <see cref="UdpHello"/>.</summary>
        private const int MinStatusLength = 20;
        /// <summary>
        /// At 30 steps a second, this repeats the hello twice a second.
        /// </summary>
        private const int StepsBetweenHellos = 15;

        private readonly FramedSocket _stream;
        private readonly Socket _datagrams = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp) { Blocking = false };
        /// <summary>
        /// Used for both sending and receiving datagrams, so a received one must be dealt with
        /// before the next is sent.
        /// </summary>
        private readonly byte[] _buffer = new byte[1400];
        private long _streamBytes;
        private long _datagramBytes;
        private volatile bool _isPlaying;
        /// <summary>
        /// Port 0, the default, means that the server hasn't sent this yet.
        /// </summary>
        private UdpInfo _udpInfo;
        private int _steps;

        public Player(int port, IPAddress from, ReservedRoom room, ReservedSeat seat)
        {
            var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
            // Binding before connecting gives all players of a room the address with which it was
            // reserved.
            socket.Bind(new IPEndPoint(from, 0));
            socket.Connect(new IPEndPoint(IPAddress.Loopback, port));
            _stream = new FramedSocket(socket, BattleFrameFormat.ForClient);
            // Subscribed before the stream starts, so that no early message is missed.
            _stream.Received += (_, payload) => OnReceived(payload);
            _stream.Start();
            SendOverTcp(new JoinRequest(room.Rid, seat.Uuid, seat.Token, (byte)room.Mode, 0, 0, 0, 1, 1, 0));
        }

        /// <summary>
        /// A first datagram proves that the server's UDP information arrived and that a hello was
        /// answered.
        /// </summary>
        public bool IsReady => _datagramBytes > 0;

        public bool IsPlaying => _isPlaying;

        public long BytesReceived => _datagramBytes + Interlocked.Read(ref _streamBytes);

        public void SendOverTcp<T>(in T message)
        {
            var packed = BattleMessage.Pack(message);
            _stream.Send(packed.Bytes);
            MsgStreamPool.DeAlloc(packed);
        }

        public void ExchangeDatagrams(in LocalPlayerStatus status)
        {
            // Until the server has named its port, there is nowhere to send to, so the step is
            // skipped for this player.
            if (_udpInfo.Port == 0)
            {
                return;
            }
            // The counter starts at 0, so the very first datagram is a hello, ahead of any status.
            if (_steps++ % StepsBetweenHellos == 0)
            {
                SendDatagram(new UdpHello(_udpInfo.Session, _udpInfo.Token));
            }
            SendDatagram(status);
            // Takes everything that has arrived and then returns without waiting, so that one
            // quiet player doesn't hold up the others.
            while (_datagrams.Available > 0)
            {
                var length = _datagrams.Receive(_buffer);
                _datagramBytes += length;
                if (length < MinStatusLength)
                {
                    ConfirmDatagram(_buffer.AsSpan(0, length));
                }
            }
        }

        /// <summary>Shows the server that its datagrams arrive. Otherwise it would send all statuses over TCP.</summary>
        private void ConfirmDatagram(ReadOnlySpan<byte> datagram)
        {
            // The first 4 bytes are the frame's header, the rest its body: 16 bytes give a body of
            // 12. The body gets a pooled buffer of its own, which then belongs to the message and
            // is released with it.
            var body = new Payload(MemoryPool.Alloc(datagram.Length - 4)!, datagram.Length - 4);
            datagram[4..].CopyTo(body.Span);
            if (!BattleFrameFormat.ForClient.TryDecode(datagram[..4], ref body))
            {
                throw new InvalidOperationException("The server's datagram can't be decoded.");
            }
            var message = MsgStream.Create(body.Bytes, body.Length, ownsBuffer: true);
            if (BattleMessage.TryUnpack<Ping>(message, out var reply))
            {
                // In responses to datagrams, this field has the number that the client repeats over TCP.
                SendOverTcp(new UdpHello(_udpInfo.Session, reply.LastRoundTrip));
            }
            MsgStreamPool.DeAlloc(message);
        }

        private void SendDatagram<T>(in T message)
        {
            // Connects on the first send, because the port is known only after udp_info has
            // arrived.
            if (!_datagrams.Connected)
            {
                _datagrams.Connect(new IPEndPoint(IPAddress.Loopback, _udpInfo.Port));
            }
            var packed = BattleMessage.Pack(message);
            // Write puts the framed message into the buffer and returns its length, which limits
            // what is sent.
            _datagrams.Send(_buffer.AsSpan(0, BattleFrameFormat.ForClient.Write(packed.Bytes, _buffer)));
            MsgStreamPool.DeAlloc(packed);
        }

        private void OnReceived(Payload payload)
        {
            // Adds the 4 bytes of the frame header, which the payload lacks. Datagram lengths
            // already include theirs. The addition is atomic because BytesReceived may be read on
            // another thread.
            Interlocked.Add(ref _streamBytes, payload.Length + 4);
            var message = MsgStream.Create(payload.Bytes, payload.Length, ownsBuffer: true);
            switch (message.CustomType)
            {
                case CustomMsgType.udp_info:
                    // From here on, ExchangeDatagrams finds a port and begins to send.
                    BattleMessage.TryUnpack(message, out _udpInfo);
                    break;
                case CustomMsgType.load_scene_level:
                    BattleMessage.TryUnpack<LoadLevel>(message, out var level);
                    // Reports the level as loaded at once, with the server's own number, since
                    // this client has nothing to load.
                    SendOverTcp(new LevelLoaded(level.LevelNumber));
                    break;
                case CustomMsgType.game_state_game:
                    _isPlaying = true;
                    break;
            }
            // Messages of other types are only counted. All of them end here, which also releases
            // the payload's buffer.
            MsgStreamPool.DeAlloc(message);
        }
    }
}
