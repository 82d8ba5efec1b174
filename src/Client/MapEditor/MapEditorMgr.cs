namespace Client.MapEditor;

/// <summary>What the editor is doing now.</summary>
public sealed class MapEditorMgr
{
    private static MapEditorMgr? s_ins;

    public static MapEditorMgr ins => s_ins ??= new MapEditorMgr();

    public MapEditorStep CurrentStep { get; set; }

    public TouchBehaviour touchBehaviour { get; set; }

    /// <summary>Pieces snap to the grid.</summary>
    public bool EnableAutoGrid { get; set; } = true;

    public bool IsShowBottomToolbar { get; set; } = true;

    /// <summary>The map is being tried out: the guide keeps quiet.</summary>
    public bool HasPreview { get; set; }

    /// <summary>Everything as it is when the editor opens.</summary>
    public void Clear()
    {
        (CurrentStep, touchBehaviour) = (MapEditorStep.MapObject, TouchBehaviour.Added);
        (EnableAutoGrid, IsShowBottomToolbar, HasPreview) = (true, true, false);
    }
}
