/*
 * Lets a test play the other clients: Send, Broadcast and Request append to one list in the order
 * of the calls, and PickOneMsg takes messages from the front of the queue, or returns null when it
 * is empty.
 */
using Client.Multiplayer;
using Client.Player;

namespace Client.Tests;

/// <summary>A connection that records what is sent; the test provides the received messages.</summary>
public sealed class FakeConnection : IBattleConnection
{
    public List<object> Sent { get; } = [];

    public Queue<MsgStream> Incoming { get; } = [];

    public bool IsNetwork => true;

    public bool IsAlone { get; set; }

    public bool IsHost { get; set; }

    public void Send<T>(in T message) => Sent.Add(message!);

    public void Broadcast(MsgStream message) => Sent.Add(message);

    public MsgStream? PickOneMsg() => Incoming.TryDequeue(out var message) ? message : null;

    public void Request<T>(in T request, SyncablePlayer? player = null) => Sent.Add(request!);
}
