using System.Net;
using Wire.Battle;

namespace Server;

/// <summary>The connection to a player's machine: a stream, and beside it datagrams, as long as the machine says on the stream that they arrive.</summary>
internal sealed class PlayerLink(IPlayerStream stream, DatagramDoor? datagrams, TimeProvider clock)
{
    private const double HostMessages = 400;
    private const double OthersMessages = 150;

    /// <summary>What a cheap one counts. See <see cref="MessageAttribute.IsCheap"/>.</summary>
    private const double CheapMessage = 0.1;
    private const double HostBytes = 256 * 1024;
    private const double OthersBytes = 64 * 1024;

    /// <summary>
    /// A line may stand still for so long before it counts as lost; then everything comes at once, also from somebody who was the host before.
    /// </summary>
    private const double SecondsAtOnce = 12;

    /// <summary>
    /// What one of the others may say while this machine doesn't get to it. An honest one, also a host, says less in half a minute, and nobody's line
    /// stands still for so long.
    /// </summary>
    private const int MostOfOne = 512 * 1024;

    /// <summary>
    /// More than all the others together can fill, each of whom may have two shares on the way: what is left is for the server's own words, so whoever
    /// lets so much wait has only themselves to blame.
    /// </summary>
    public const int MostWaiting = RoomPlan.MostSeats * 2 * MostOfOne;

    private const int MostBroken = 50;

    private static readonly TimeSpan SilenceOfDatagrams = TimeSpan.FromSeconds(2);
    private static readonly TimeSpan SilenceOfStream = TimeSpan.FromSeconds(7);
    private static readonly TimeSpan LongestPause = TimeSpan.FromSeconds(SecondsAtOnce);

    private readonly Intake _ofStream = new(clock), _ofDatagrams = new(clock);

    /// <summary>By their seats: what the others have said since everything before was taken.</summary>
    private readonly (long Until, int Bytes)[] _others = new (long, int)[RoomPlan.MostSeats + 1];
    private int _broken;
    private (long Bytes, TimeSpan When) _taken = (-1, default);
    private TimeSpan _datagramsArrived;

    public Room? Room { get; set; }

    public Seat? Seat { get; set; }

    public bool IsHost => Room is { } room && room.Host == Seat;

    /// <summary>Read by two threads.</summary>
    public DatagramWay? Datagrams { get; private set; }

    /// <summary>Somebody has knocked from there, whoever it was. Read and written by two threads.</summary>
    public DatagramWay? NewDatagrams { get; set; }

    public int Session { get; set; }

    public int Token { get; set; }

    /// <summary>Null while it has nowhere to send datagrams.</summary>
    public DatagramSeal? Seal { get; set; }

    public TokenOwner TokenOwner { get; } = new(stream.Address);

    public TimeSpan LastHeard { get; set; }

    /// <summary>The rooms know that it is gone; what still arrives is too late.</summary>
    public bool HasEnded { get; set; }

    /// <summary>Where the machine is.</summary>
    public IPAddress Address => stream.Address;

    /// <summary>Under which address it has found the server.</summary>
    public IPAddress OwnAddress => stream.OwnAddress;

    public bool HasHeardOfBadPhysics { get; set; }

    /// <summary>False for a flood. Called where messages arrive, on any thread.</summary>
    public bool Accepts(int length, bool isCheap = false) => _ofStream.Take(length, isCheap ? CheapMessage : 1, IsHost);

    /// <summary>Apart from the stream, which pays for nothing that others send in its name.</summary>
    public bool AcceptsDatagram(int length) => _ofDatagrams.Take(length, 1, IsHost);

    /// <summary>A machine that plays sends datagrams all the time; without them there are only some pings.</summary>
    /// <param name="since">Before that it had no reason to speak.</param>
    public bool IsSilent(TimeSpan now, TimeSpan since = default) =>
        now - (since > LastHeard ? since : LastHeard) > (HearsDatagrams(LastHeard) ? SilenceOfDatagrams : SilenceOfStream);

    /// <summary>Answers with what the machine has to know to send them. Within this program there are none.</summary>
    public UdpInfo OpenDatagrams() => datagrams?.Register(this) ?? default;

    /// <summary>The machine has heard the answer to its knocking.</summary>
    public void ConfirmDatagrams(int number, TimeSpan now)
    {
        if (NewDatagrams is { } way && way.Number == number)
        {
            datagrams?.Move(this, Datagrams, way);
            (Datagrams, NewDatagrams) = (way, null);
        }
        if (Datagrams?.Number == number)
        {
            _datagramsArrived = now;
        }
    }

    public void Send<T>(in T message)
    {
        var packed = BattleMessage.Pack(message);
        Send(packed.Bytes);
        MsgStreamPool.DeAlloc(packed);
    }

    public void Send(ReadOnlySpan<byte> message) => stream.Send(message);

    /// <summary>What another player says. From one who says more than this machine takes, the rest is void here; all others are still heard.</summary>
    public void Pass(Seat from, ReadOnlySpan<byte> message)
    {
        ref var share = ref _others[from.Id];
        if (stream.Taken >= share.Until)
        {
            share = (stream.Given + message.Length, 0);
        }
        if (share.Bytes + message.Length <= MostOfOne)
        {
            share.Bytes += message.Length;
            Send(message);
        }
    }

    /// <summary>Something waits for this machine, and for long it has taken nothing. To be asked again and again.</summary>
    public bool IsStuck(TimeSpan now)
    {
        var taken = stream.Taken;
        if (taken != _taken.Bytes || taken == stream.Given)
        {
            _taken = (taken, now);
        }
        return now - _taken.When > LongestPause;
    }

    /// <summary>By datagram while that way is open.</summary>
    public void PassNews(Seat from, ReadOnlySpan<byte> message, Span<byte> datagram, TimeSpan now)
    {
        if (HearsDatagrams(now))
        {
            Seal!.Put(datagram);
            datagrams?.Send(Datagrams!, datagram);
        }
        else
        {
            Pass(from, message);
        }
    }

    /// <summary>A message that no honest machine writes. An odd one may come from a fighter that fell apart; many don't.</summary>
    public void CountBroken()
    {
        if (++_broken > MostBroken)
        {
            Close("it sends nonsense");
        }
    }

    public void Close(string why) => stream.Close(why);

    private bool HearsDatagrams(TimeSpan then) => Datagrams is not null && then - _datagramsArrived <= SilenceOfDatagrams;

    /// <summary>What the machine may say one way. Others than the host have a smaller share.</summary>
    private sealed class Intake(TimeProvider clock)
    {
        private readonly Allowance _messages = new(HostMessages, HostMessages * SecondsAtOnce, clock);
        private readonly Allowance _bytes = new(HostBytes, HostBytes * SecondsAtOnce, clock);
        private readonly Lock _gate = new();

        public bool Take(int length, double weight, bool isHost)
        {
            lock (_gate)
            {
                return _messages.Take(weight * (isHost ? 1 : HostMessages / OthersMessages)) & _bytes.Take(length * (isHost ? 1 : HostBytes / OthersBytes));
            }
        }
    }
}
