using Client.App;
using Client.Data;
using Client.MapEditor;

namespace Client.Playground;

/// <summary>The map editor with ground in the pen, without the menus before it.</summary>
public sealed class EditorScene : ScriptBehaviour
{
    private const int Meadow = 4;
    private const int Ground = 14004;

    [PlaygroundScene("editor", "The map editor: a new map on the meadow, with ground in the pen.")]
    public static void Build()
    {
        ResourcesMgr.Ensure();
        new GameObject("Editor").AddComponent<EditorScene>();
    }

    protected override void Start()
    {
        EditorDoor.GoMapEditor(Meadow, 0);
        MapEditorInputMgr.ins.currentSelectId = Ground;
    }
}
