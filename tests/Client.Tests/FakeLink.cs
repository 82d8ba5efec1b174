/*
 * Serves tests that only look at outgoing messages: Send, Broadcast and Ask append to one list in
 * the order of the calls, and nothing is ever received. A test can only choose whether it is the
 * host.
 */
using Client.Links;
using Client.Player;

namespace Client.Tests;

/// <summary>A connection that remembers what is sent and answers nothing.</summary>
public sealed class FakeLink : IBattleLink
{
    public List<object> Sent { get; } = [];

    public bool IsNetwork => true;

    public bool IsAlone => false;

    public bool IsHost { get; set; }

    public void Send<T>(in T message) => Sent.Add(message!);

    public void Broadcast(MsgStream message) => Sent.Add(message);

    public MsgStream? PickOneMsg() => null;

    public void Ask<T>(in T request, SyncablePlayer? who = null) => Sent.Add(request!);
}
