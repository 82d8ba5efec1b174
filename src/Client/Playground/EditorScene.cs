using Client.Data;
using Client.MapEditor;

namespace Client.Playground;

/// <summary>Opens the map editor directly, without the menus before it, and selects the ground piece.</summary>
public sealed class EditorScene : ScriptBehaviour
{
    private const int Meadow = 4;
    private const int Ground = 14004;

    [PlaygroundScene("editor", "The map editor: a new map on the meadow, with the ground piece selected.")]
    public static void Build()
    {
        ResourcesMgr.EnsureLoaders();
        new GameObject("Editor").AddComponent<EditorScene>();
    }

    protected override void Start()
    {
        DontDestroyOnLoad(gameObject);
        EditorCommands.GoMapEditor(Meadow, mode: 0);
    }

    /// <summary>Selects ground as soon as the palette exists, since a new editor starts without a selected piece.</summary>
    protected override void Update()
    {
        if (MapEditorUIMgr.ins?.GetPanel<UIPanelMapEditorDown>() is { } palette
            && palette.GetComponentsInChildren<OneMapObjectBase>().FirstOrDefault(static cell => cell.id == Ground) is { } cell)
        {
            palette.OnCellClick(cell);
            Destroy(gameObject);
        }
    }
}
