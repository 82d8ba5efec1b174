namespace EngineApi;

/// <summary>
/// The behaviours that have one kind of hook, in the order in which they were enabled. Members may come and go while it runs:
/// who leaves is skipped, who comes waits for the next run.
/// </summary>
internal sealed class CallbackList(Action<ScriptBehaviour> call)
{
    private ScriptBehaviour?[] _members = new ScriptBehaviour?[64];
    private int _count;
    private int _holes;
    private bool _running;

    /// <summary>Gives the place to hand to <see cref="Remove"/>; it may move, see <see cref="Moved"/>.</summary>
    public int Add(ScriptBehaviour member)
    {
        if (_count == _members.Length)
        {
            Array.Resize(ref _members, _count * 2);
        }
        _members[_count] = member;
        return _count++;
    }

    public required Action<ScriptBehaviour, int> Moved { private get; init; }

    public void Remove(int place)
    {
        _members[place] = null;
        _holes++;
    }

    public void Run()
    {
        _running = true;
        using var service = new Service();
        var end = _count;
        var i = 0;
        while (i < end)
        {
            try
            {
                for (; i < end; i++)
                {
                    if (_members[i] is { } member)
                    {
                        service.GoTo(Stranger.MakerOf(member));
                        call(member);
                    }
                }
            }
            catch (Exception e)
            {
                Debug.LogException(e, _members[i]);
                i++;
            }
        }
        _running = false;
        Compact();
    }

    private void Compact()
    {
        if (_running || _holes * 4 < _count || _holes == 0)
        {
            return;
        }
        var kept = 0;
        for (var i = 0; i < _count; i++)
        {
            if (_members[i] is { } member)
            {
                _members[kept] = member;
                Moved(member, kept++);
            }
        }
        Array.Clear(_members, kept, _count - kept);
        _count = kept;
        _holes = 0;
    }
}
