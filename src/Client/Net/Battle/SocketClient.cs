using System.Collections.Concurrent;
using System.Diagnostics;
using Wire.Battle;

namespace Client.Net;

/// <summary>A connection to a battle room. Used once: for another room there is another one.</summary>
public abstract class SocketClient
{
    /// <summary>More than a server lets all the others say at once. One that floods a machine loses what doesn't fit.</summary>
    private const int MostWaiting = 16 * 1024;

    private readonly ConcurrentQueue<MsgStream> _received = new();
    private readonly WaitingStates _states = new();
    private long _pingSent;
    private int _roundTrip;
    private int _unanswered;
    private int _unheard;

    /// <summary>A bad line to try the game on; from the command line.</summary>
    public static NetworkConditions Conditions { get; set; }

    /// <summary>Also while it is still connecting.</summary>
    public abstract bool IsConnected { get; }

    /// <summary>The last measured round trip in milliseconds, or how long an answer has been missing by now.</summary>
    public int Ping => Math.Max(_roundTrip, Unanswered > 0 ? SincePing : 0);

    /// <summary>Pings that have no echo yet.</summary>
    public int Unanswered => Volatile.Read(ref _unanswered);

    /// <summary>Pings since anything has come. On a slow line an echo may wait for long behind what others say.</summary>
    public int Unheard => Volatile.Read(ref _unheard);

    private int SincePing => (int)Stopwatch.GetElapsedTime(Interlocked.Read(ref _pingSent)).TotalMilliseconds;

    /// <summary>The message is the connection's now, whatever becomes of it.</summary>
    public abstract void AddSendMsg(MsgStream msg);

    public abstract void Terminal();

    /// <summary>Once a frame.</summary>
    public virtual void Run() { }

    /// <summary>The oldest received message, the caller's to give back; null when there is none.</summary>
    public virtual MsgStream? PickOneMsg()
    {
        while (_received.TryDequeue(out var message))
        {
            if (_states.Take(message))
            {
                return message;
            }
            MsgStreamPool.DeAlloc(message);
        }
        return null;
    }

    public virtual void SendPingMsg()
    {
        if (Unanswered == 0)
        {
            Interlocked.Exchange(ref _pingSent, Stopwatch.GetTimestamp());
        }
        Interlocked.Increment(ref _unanswered);
        Interlocked.Increment(ref _unheard);
        AddSendMsg(BattleMessage.Pack(new Ping(Ping)));
    }

    /// <summary>On a thread of the pool. Echoes are taken here, so that a slow frame doesn't count as a slow line.</summary>
    protected void Receive(Payload payload)
    {
        var message = MsgStream.Create(payload.Bytes, payload.Length, ownsBuffer: true);
        Volatile.Write(ref _unheard, 0);
        if (message.CustomType == CustomMsgType.ping)
        {
            _roundTrip = SincePing;
            Volatile.Write(ref _unanswered, 0);
            Answered(message);
        }
        else if (_received.Count < MostWaiting)
        {
            _states.Add(message);
            _received.Enqueue(message);
            return;
        }
        MsgStreamPool.DeAlloc(message);
    }

    /// <summary>On a thread of the pool.</summary>
    protected virtual void Answered(MsgStream ping) { }

    protected void DropReceived()
    {
        while (PickOneMsg() is { } message)
        {
            MsgStreamPool.DeAlloc(message);
        }
    }
}
