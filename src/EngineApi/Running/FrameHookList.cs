/*
 * Keeps members in an array where a removal leaves a null gap, so that positions stay valid while
 * Run walks it. Each member stores its own position in its slots, which lets Remove work without a
 * search. Run closes the gaps afterwards, once enough have gathered.
 */
namespace EngineApi;

/// <summary>
/// The behaviors with one kind of hook, in the order in which they were enabled. They can be added and removed while the list runs:
/// removed ones are skipped, new ones wait for the next run.
/// </summary>
internal sealed class FrameHookList(FrameHook hook, Action<ScriptBehaviour> call)
{
    private ScriptBehaviour?[] _members = new ScriptBehaviour?[64];
    private int _count;
    private int _emptySlots;
    private bool _running;

    public void Add(ScriptBehaviour member)
    {
        if (_count == _members.Length)
        {
            Array.Resize(ref _members, _count * 2);
        }
        SetSlot(member, _count++);
    }

    /// <summary>
    /// The member must be in the list: with slot 0 the index would be -1.
    /// </summary>
    public void Remove(ScriptBehaviour member)
    {
        ref var slot = ref member.slots[(int)hook];
        _members[slot - 1] = null;
        slot = 0;
        _emptySlots++;
    }

    public void Run()
    {
        _running = true;
        using var scriptTimeCharge = new ScriptTimeCharge();
        // Members added during the run land at or beyond this end, even if Add replaces the array.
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
                        scriptTimeCharge.ChargeTo(ScriptSandbox.FindCreatingPlugin(member));
                        call(member);
                    }
                }
            }
            catch (Exception e)
            {
                Debug.LogException(e, _members[i]);
                // Steps past the member that threw; otherwise the outer loop would call it again.
                i++;
            }
        }
        _running = false;
        Compact();
    }

    private void Compact()
    {
        // Waits until a quarter of the slots are empty: of 64, 15 gaps stay, 16 are closed.
        if (_running || _emptySlots * 4 < _count || _emptySlots == 0)
        {
            return;
        }
        var kept = 0;
        for (var i = 0; i < _count; i++)
        {
            if (_members[i] is { } member)
            {
                SetSlot(member, kept++);
            }
        }
        Array.Clear(_members, kept, _count - kept);
        _count = kept;
        _emptySlots = 0;
    }

    private void SetSlot(ScriptBehaviour member, int index)
    {
        _members[index] = member;
        member.slots[(int)hook] = index + 1;
    }
}
