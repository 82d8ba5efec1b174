namespace Client.Net;

/// <summary>
/// Received messages that carry a current state. While a newer one about the same subject waits, the older one is skipped: however many a peer sends,
/// each frame applies one.
/// </summary>
internal sealed class StateCoalescer
{
    private readonly Dictionary<(MsgType, long), int> _waiting = [];

    /// <summary>Called on the receiving thread.</summary>
    public void Add(MsgStream message)
    {
        if (BattleMessage.GetSubject(message) is { } subject)
        {
            lock (_waiting)
            {
                _waiting[subject] = _waiting.GetValueOrDefault(subject) + 1;
            }
        }
    }

    /// <summary>Called when it is the message's turn. False if it is out of date.</summary>
    public bool Take(MsgStream message)
    {
        if (BattleMessage.GetSubject(message) is not { } subject)
        {
            return true;
        }
        lock (_waiting)
        {
            if (_waiting[subject] > 1)
            {
                _waiting[subject]--;
                return false;
            }
            return _waiting.Remove(subject);
        }
    }
}
