namespace Client.Net;

/// <summary>
/// Received messages that say how something is now. While a newer one about the same waits, an older one is void: however many somebody sends, a frame
/// carries out one.
/// </summary>
internal sealed class WaitingStates
{
    private readonly Dictionary<(MsgType, long), int> _waiting = [];

    /// <summary>On the thread that receives.</summary>
    public void Add(MsgStream message)
    {
        if (BattleMessage.SubjectOf(message) is { } subject)
        {
            lock (_waiting)
            {
                _waiting[subject] = _waiting.GetValueOrDefault(subject) + 1;
            }
        }
    }

    /// <summary>The message is at its turn. False when it says nothing any more.</summary>
    public bool Take(MsgStream message)
    {
        if (BattleMessage.SubjectOf(message) is not { } subject)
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
