namespace Client.MapEditor;

/// <summary>
/// The undo history. Each change is recorded as two groups, one with the state before it and one with the state after it; undo and redo apply groups until one
/// changes something.
/// </summary>
public static class EditorUndo
{
    public const int Limit = 1024;

    public static event Action? BeforeUndo;

    public static event Action? UndoCompleted;

    public static event Action? BeforeRedo;

    public static event Action? RedoCompleted;

    /// <summary>Raised when the history has changed, but not by undo and redo, which have events of their own.</summary>
    public static event Action? StateChanged;

    /// <summary>While it is off, nothing is recorded or undone.</summary>
    public static bool Enabled
    {
        get => History.Enabled;
        set => History.Enabled = value;
    }

    public static bool CanUndo => History.Stack.CanPop;

    /// <summary>Whether the stack still has what was undone last.</summary>
    public static bool CanRedo => History.Stack.CanRestore;

    public static bool IsRecording => History.OpenGroup is not null;

    private static EditorSession.UndoHistory History => EditorSession.Current.History;

    public static int GetStackCount() => History.Stack.Count;

    /// <summary>Starts a group: all records until <see cref="EndRecord"/> belong together.</summary>
    public static void BeginRecord()
    {
        if (Enabled)
        {
            History.OpenGroup = [];
        }
    }

    public static void EndRecord()
    {
        if (Enabled && History.OpenGroup is { } group)
        {
            History.OpenGroup = null;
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
        if (History.OpenGroup is not null)
        {
            History.OpenGroup.Add(record);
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
            MapEditorInputMgr.ins.Release();
            SafeInvoker.CallAll(BeforeUndo);
            while (CanUndo && !Apply(History.Stack.Pop()))
            {
            }
            SafeInvoker.CallAll(UndoCompleted);
        }
    }

    /// <summary>Applies again what was undone.</summary>
    public static void Redo()
    {
        if (Enabled && CanRedo)
        {
            MapEditorInputMgr.ins.Release();
            SafeInvoker.CallAll(BeforeRedo);
            // Unlike EditorUndo.Restore, the stack's Restore only reverts a pop.
            while (CanRedo && !Apply(History.Stack.Restore()))
            {
            }
            SafeInvoker.CallAll(RedoCompleted);
        }
    }

    /// <summary>Clears the history, and lets its records release what only they have needed.</summary>
    public static void Purge()
    {
        if (Enabled)
        {
            foreach (var group in History.Stack.All)
            {
                Purge(group);
            }
            History.Stack.Clear();
            SafeInvoker.CallAll(StateChanged);
        }
    }

    /// <summary>Sets the history aside until <see cref="Restore"/>, for nested editing with a separate history.</summary>
    public static void Store()
    {
        if (Enabled)
        {
            History.SuspendedStacks.Push(History.Stack);
            History.Stack = new UndoStack<Record[]>(Limit);
            SafeInvoker.CallAll(StateChanged);
        }
    }

    /// <summary>Replaces the history by the one that <see cref="Store"/> has set aside; if there is none, only clears it.</summary>
    public static void Restore()
    {
        if (!Enabled)
        {
            return;
        }
        History.Stack.Clear();
        if (History.SuspendedStacks.TryPop(out var stored))
        {
            History.Stack = stored;
            SafeInvoker.CallAll(StateChanged);
        }
    }

    private static void Push(Record[] group)
    {
        if (History.Stack.Push(group) is { } discarded)
        {
            Purge(discarded);
        }
        SafeInvoker.CallAll(StateChanged);
    }

    /// <summary>Applies the whole group, even after one record has changed something.</summary>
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
