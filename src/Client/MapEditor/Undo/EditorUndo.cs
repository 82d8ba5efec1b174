namespace Client.MapEditor;

/// <summary>
/// The steps that can be taken back. Each change is written down twice, as a group that brings back what was and one that brings back what
/// is now; undo and redo walk on until a group changes something.
/// </summary>
public static class EditorUndo
{
    public const int Limit = 1024;

    private static readonly Stack<UndoStack<Record[]>> s_stored = new();
    private static UndoStack<Record[]> s_stack = new(Limit);
    private static List<Record>? s_group;

    public static event Action? BeforeUndo;

    public static event Action? UndoCompleted;

    public static event Action? BeforeRedo;

    public static event Action? RedoCompleted;

    /// <summary>There is more or less to undo than before.</summary>
    public static event Action? StateChanged;

    /// <summary>While it is off, nothing is written down or taken back.</summary>
    public static bool Enabled { get; set; } = true;

    public static bool CanUndo => s_stack.CanPop;

    public static bool CanRedo => s_stack.CanRestore;

    public static bool IsRecording => s_group is not null;

    public static int GetStackCount() => s_stack.Count;

    /// <summary>Begins with nothing, for a new editor.</summary>
    public static void Reset()
    {
        s_stack = new UndoStack<Record[]>(Limit);
        s_stored.Clear();
        s_group = null;
        Enabled = true;
    }

    /// <summary>What is recorded until the end belongs together.</summary>
    public static void BeginRecord()
    {
        if (Enabled)
        {
            s_group = [];
        }
    }

    public static void EndRecord()
    {
        if (Enabled && s_group is { } group)
        {
            s_group = null;
            Push([.. group]);
        }
    }

    public static void RecordObject(object target, object? state, ApplyCallback applyCallback, PurgeCallback? purgeCallback = null)
    {
        if (!Enabled)
        {
            return;
        }
        var record = new Record(target, state, applyCallback, purgeCallback);
        if (s_group is not null)
        {
            s_group.Add(record);
        }
        else
        {
            Push([record]);
        }
    }

    public static void Undo()
    {
        if (Enabled && CanUndo)
        {
            BeforeUndo?.Invoke();
            while (CanUndo && !Apply(s_stack.Pop()))
            {
            }
            UndoCompleted?.Invoke();
        }
    }

    public static void Redo()
    {
        if (Enabled && CanRedo)
        {
            BeforeRedo?.Invoke();
            while (CanRedo && !Apply(s_stack.Restore()))
            {
            }
            RedoCompleted?.Invoke();
        }
    }

    /// <summary>Lets go of everything for good.</summary>
    public static void Purge()
    {
        if (Enabled)
        {
            foreach (var group in s_stack.All)
            {
                Purge(group);
            }
            s_stack.Clear();
            StateChanged?.Invoke();
        }
    }

    /// <summary>Puts all steps aside until <see cref="Restore"/>, for work within the work.</summary>
    public static void Store()
    {
        if (Enabled)
        {
            s_stored.Push(s_stack);
            s_stack = new UndoStack<Record[]>(Limit);
            StateChanged?.Invoke();
        }
    }

    public static void Restore()
    {
        if (!Enabled)
        {
            return;
        }
        s_stack.Clear();
        if (s_stored.TryPop(out var stored))
        {
            s_stack = stored;
            StateChanged?.Invoke();
        }
    }

    private static void Push(Record[] group)
    {
        if (s_stack.Push(group) is { } fallen)
        {
            Purge(fallen);
        }
        StateChanged?.Invoke();
    }

    /// <summary>All of a group, also after one of it has changed something.</summary>
    private static bool Apply(Record[] group)
    {
        var hasChanged = false;
        foreach (var record in group)
        {
            hasChanged |= record.Apply();
        }
        return hasChanged;
    }

    private static void Purge(Record[] group)
    {
        foreach (var record in group)
        {
            record.Purge();
        }
    }
}
