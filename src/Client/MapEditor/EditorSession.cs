namespace Client.MapEditor;

/// <summary>
/// The editor's state for one map: the tool, the selection, the layers and the undo history. Each new or opened map gets its own, and keeps it during
/// test play.
/// </summary>
public sealed class EditorSession
{
    /// <summary>The state for the map that the editor has shown last.</summary>
    internal static EditorSession Current { get; private set; } = new();

    internal MapEditorMgr ToolState { get; } = new();

    internal MapEditorInputMgr ToolInput { get; } = new();

    internal EditorLayerMgr Layers { get; } = new();

    internal UndoHistory History { get; } = new();

    internal SelectedObjects Selected { get; } = new();

    internal static void StartNew() => Current = new EditorSession();

    /// <summary>The history that <see cref="EditorUndo"/> has recorded.</summary>
    internal sealed class UndoHistory
    {
        public UndoStack<Record[]> Stack { get; set; } = new(EditorUndo.Limit);

        /// <summary>The group that is being recorded; null for none.</summary>
        public List<Record>? OpenGroup { get; set; }

        public bool Enabled { get; set; } = true;
    }

    /// <summary>The data of <see cref="EditorSelection"/>.</summary>
    internal sealed class SelectedObjects
    {
        public Object? Active { get; set; }

        public Object?[]? All { get; set; }
    }
}
