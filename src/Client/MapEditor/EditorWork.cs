namespace Client.MapEditor;

/// <summary>
/// What goes on in the editor with one map: the tool in hand, what is selected, the layers and the steps that can be taken back. Each map that
/// is begun or opened gets its own, so nothing of the last one stays. It lasts through test play.
/// </summary>
public sealed class EditorWork
{
    /// <summary>That of the map that the editor has shown last.</summary>
    internal static EditorWork Current { get; private set; } = new();

    internal MapEditorMgr State { get; } = new();

    internal MapEditorInputMgr Tools { get; } = new();

    internal EditorLayerMgr Layers { get; } = new();

    internal UndoSteps Steps { get; } = new();

    internal SelectedThings Selected { get; } = new();

    internal static void Begin() => Current = new EditorWork();

    /// <summary>What <see cref="EditorUndo"/> has written down.</summary>
    internal sealed class UndoSteps
    {
        public UndoStack<Record[]> Stack { get; set; } = new(EditorUndo.Limit);

        public Stack<UndoStack<Record[]>> Stored { get; } = new();

        /// <summary>What is being recorded as one; null for nothing.</summary>
        public List<Record>? Group { get; set; }

        public bool Enabled { get; set; } = true;
    }

    /// <summary>What <see cref="EditorSelection"/> tells.</summary>
    internal sealed class SelectedThings
    {
        public Object? Active { get; set; }

        public Object?[]? All { get; set; }
    }
}
