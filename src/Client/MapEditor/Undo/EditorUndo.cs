namespace Client.MapEditor;

/// <summary>
/// The undo history. Each change is recorded as two groups, one with the state before it and one with the state after it; undo and redo go on
/// until a group changes something.
/// </summary>
public static class EditorUndo
{
    public const int Limit = 1024;

    public static event Action? BeforeUndo;

    public static event Action? UndoCompleted;

    public static event Action? BeforeRedo;

    public static event Action? RedoCompleted;

    /// <summary>Raised when the history has changed.</summary>
    public static event Action? StateChanged;

    /// <summary>While it is off, nothing is recorded or undone.</summary>
    public static bool Enabled
    {
        get => Steps.Enabled;
        set => Steps.Enabled = value;
    }

    public static bool CanUndo => Steps.Stack.CanPop;

    public static bool CanRedo => Steps.Stack.CanRestore;

    public static bool IsRecording => Steps.Group is not null;

    private static EditorSession.UndoSteps Steps => EditorSession.Current.Steps;

    public static int GetStackCount() => Steps.Stack.Count;

    /// <summary>Starts a group: all records until <see cref="EndRecord"/> belong together.</summary>
    public static void BeginRecord()
    {
        if (Enabled)
        {
            Steps.Group = [];
        }
    }

    public static void EndRecord()
    {
        if (Enabled && Steps.Group is { } group)
        {
            Steps.Group = null;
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
        if (Steps.Group is not null)
        {
            Steps.Group.Add(record);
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
            Guard.CallAll(BeforeUndo);
            while (CanUndo && !Apply(Steps.Stack.Pop()))
            {
            }
            Guard.CallAll(UndoCompleted);
        }
    }

    public static void Redo()
    {
        if (Enabled && CanRedo)
        {
            MapEditorInputMgr.ins.Release();
            Guard.CallAll(BeforeRedo);
            while (CanRedo && !Apply(Steps.Stack.Restore()))
            {
            }
            Guard.CallAll(RedoCompleted);
        }
    }

    /// <summary>Clears the history for good.</summary>
    public static void Purge()
    {
        if (Enabled)
        {
            foreach (var group in Steps.Stack.All)
            {
                Purge(group);
            }
            Steps.Stack.Clear();
            Guard.CallAll(StateChanged);
        }
    }

    /// <summary>Sets the history aside until <see cref="Restore"/>, for nested work with a history of its own.</summary>
    public static void Store()
    {
        if (Enabled)
        {
            Steps.Stored.Push(Steps.Stack);
            Steps.Stack = new UndoStack<Record[]>(Limit);
            Guard.CallAll(StateChanged);
        }
    }

    public static void Restore()
    {
        if (!Enabled)
        {
            return;
        }
        Steps.Stack.Clear();
        if (Steps.Stored.TryPop(out var stored))
        {
            Steps.Stack = stored;
            Guard.CallAll(StateChanged);
        }
    }

    private static void Push(Record[] group)
    {
        if (Steps.Stack.Push(group) is { } fallen)
        {
            Purge(fallen);
        }
        Guard.CallAll(StateChanged);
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
