namespace Client.MapEditor;

/// <summary>
/// The editor's state for one map: the tool, the selection, the layers and the undo history. Each new or opened map gets its own, so nothing of the
/// last one stays. It lasts through test play.
/// </summary>
public sealed class EditorSession
{
    /// <summary>The state for the map that the editor has shown last.</summary>
    internal static EditorSession Current { get; private set; } = new();

    internal MapEditorMgr State { get; } = new();

    internal MapEditorInputMgr Tools { get; } = new();

    internal EditorLayerMgr Layers { get; } = new();

    internal UndoSteps Steps { get; } = new();

    internal SelectedObjects Selected { get; } = new();

    internal static void Begin() => Current = new EditorSession();

    /// <summary>The history that <see cref="EditorUndo"/> has recorded.</summary>
    internal sealed class UndoSteps
    {
        public UndoStack<Record[]> Stack { get; set; } = new(EditorUndo.Limit);

        public Stack<UndoStack<Record[]>> Stored { get; } = new();

        /// <summary>The group that is being recorded; null for none.</summary>
        public List<Record>? Group { get; set; }

        public bool Enabled { get; set; } = true;
    }

    /// <summary>The data of <see cref="EditorSelection"/>.</summary>
    internal sealed class SelectedObjects
    {
        public Object? Active { get; set; }

        public Object?[]? All { get; set; }
    }
}
