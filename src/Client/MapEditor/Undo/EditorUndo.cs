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

    private static EditorSession.UndoHistory History => EditorSession.Current.History;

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
            while (CanRedo && !Apply(History.Stack.Restore()))
            {
            }
            SafeInvoker.CallAll(RedoCompleted);
        }
    }

    internal static void OnStateChanged() => SafeInvoker.CallAll(StateChanged);

    private static void Push(Record[] group)
    {
        if (History.Stack.Push(group) is { } discarded)
        {
            Array.ForEach(discarded, static record => record.Purge());
        }
        OnStateChanged();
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
}
