using System.Runtime.CompilerServices;

namespace Client.MapEditor;

/// <summary>Functions beside <see cref="EditorUndo"/> that the game itself doesn't need.</summary>
public static class EditorUndoExtensions
{
    /// <summary>The histories that are set aside during nested editing.</summary>
    private static readonly ConditionalWeakTable<EditorSession.UndoHistory, Stack<UndoStack<Record[]>>> s_stored = [];

    public static bool IsRecording => History.OpenGroup is not null;

    private static EditorSession.UndoHistory History => EditorSession.Current.History;

    public static int GetStackCount() => History.Stack.Count;

    /// <summary>Clears the history, and lets its records release what only they have needed.</summary>
    public static void Purge()
    {
        if (EditorUndo.Enabled)
        {
            foreach (var record in History.Stack.All.SelectMany(static group => group))
            {
                record.Purge();
            }
            History.Stack.Clear();
            EditorUndo.OnStateChanged();
        }
    }

    /// <summary>Sets the history aside until <see cref="Restore"/>, for nested editing with a separate history.</summary>
    public static void Store()
    {
        if (EditorUndo.Enabled)
        {
            s_stored.GetOrCreateValue(History).Push(History.Stack);
            History.Stack = new UndoStack<Record[]>(EditorUndo.Limit);
            EditorUndo.OnStateChanged();
        }
    }

    /// <summary>Replaces the history by the one that <see cref="Store"/> has set aside; if there is none, only clears it.</summary>
    public static void Restore()
    {
        if (!EditorUndo.Enabled)
        {
            return;
        }
        History.Stack.Clear();
        if (s_stored.GetOrCreateValue(History).TryPop(out var stored))
        {
            History.Stack = stored;
            EditorUndo.OnStateChanged();
        }
    }
}
