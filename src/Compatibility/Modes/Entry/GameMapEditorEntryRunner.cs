using Client.Data;
using Client.MapEditor;

namespace Client.Modes;

/// <summary>A way into the map editor without a walk.</summary>
public sealed class GameMapEditorEntryRunner : ScriptBehaviour
{
    public void OnGoToMapEditor() => SceneMgr.LoadLevel(EditorDoor.EditorScene);
}
