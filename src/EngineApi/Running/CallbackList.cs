/*
 * Runs one frame hook over an array of behaviours, front to back. A removal only leaves a null
 * hole, so nothing shifts under a running loop; Compact closes the holes later without changing
 * the order. The slot a member keeps for this hook is its index plus one, which lets Remove find
 * it without a search.
 */
namespace EngineApi;

/// <summary>
/// The behaviours with one kind of hook, in the order in which they were enabled. They can be added and removed while the list runs:
/// removed ones are skipped, new ones wait for the next run.
/// </summary>
internal sealed class CallbackList(FrameHook hook, Action<ScriptBehaviour> call)
{
    private ScriptBehaviour?[] _members = new ScriptBehaviour?[64];
    /// <summary>
    /// The used length of the array, holes included.
    /// </summary>
    private int _count;
    private int _holes;
    private bool _running;

    public void Add(ScriptBehaviour member)
    {
        if (_count == _members.Length)
        {
            Array.Resize(ref _members, _count * 2);
        }
        Put(member, _count++);
    }

    public void Remove(ScriptBehaviour member)
    {
        // By reference, so that setting it to 0 below changes the member itself. The member must
        // be in the list: a slot of 0 would give index -1.
        ref var slot = ref member.slots[(int)hook];
        _members[slot - 1] = null;
        slot = 0;
        _holes++;
    }

    public void Run()
    {
        _running = true;
        using var scriptTimeCharge = new ScriptTimeCharge();
        // Fixed before the first call, so members added by a hook lie beyond it.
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
                        scriptTimeCharge.Charge(ScriptSandbox.CreatorOf(member));
                        call(member);
                    }
                }
            }
            catch (Exception e)
            {
                // The entry is null here if the behaviour removed itself before it threw. The step
                // past it lets the outer loop go on with the next one.
                Debug.LogException(e, _members[i]);
                i++;
            }
        }
        _running = false;
        Compact();
    }

    private void Compact()
    {
        // Moves members only once a quarter of the entries are holes: of 64, 15 holes stay and 16
        // are closed.
        if (_running || _holes * 4 < _count || _holes == 0)
        {
            return;
        }
        var kept = 0;
        for (var i = 0; i < _count; i++)
        {
            if (_members[i] is { } member)
            {
                Put(member, kept++);
            }
        }
        Array.Clear(_members, kept, _count - kept);
        _count = kept;
        _holes = 0;
    }

    private void Put(ScriptBehaviour member, int place)
    {
        _members[place] = member;
        member.slots[(int)hook] = place + 1;
    }
}
