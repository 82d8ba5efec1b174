namespace Client.Net;

/// <summary>
/// Skips outdated states among the received messages: while a newer one about the same subject waits, the older one isn't applied. So however many a
/// peer sends, a frame applies about one for each subject.
/// </summary>
internal sealed class StateCoalescer
{
    private readonly Dictionary<(MsgType, long), int> _pendingCounts = [];

    /// <summary>Called on the receiving thread.</summary>
    public void Add(MsgStream message)
    {
        if (BattleMessage.GetSubject(message) is { } subject)
        {
            lock (_pendingCounts)
            {
                _pendingCounts[subject] = _pendingCounts.GetValueOrDefault(subject) + 1;
            }
        }
    }

    /// <summary>Called when the message leaves the queue. False if a newer one replaces it.</summary>
    public bool TakeIfNewest(MsgStream message)
    {
        if (BattleMessage.GetSubject(message) is not { } subject)
        {
            return true;
        }
        lock (_pendingCounts)
        {
            if (_pendingCounts[subject] > 1)
            {
                _pendingCounts[subject]--;
                return false;
            }
            return _pendingCounts.Remove(subject);
        }
    }
}
