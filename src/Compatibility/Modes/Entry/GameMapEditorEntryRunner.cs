using Client.Data;
using Client.MapEditor;

namespace Client.Modes;

/// <summary>Opens the map editor directly.</summary>
public sealed class GameMapEditorEntryRunner : ScriptBehaviour
{
    public void OnGoToMapEditor() => SceneMgr.LoadLevel(EditorCommands.EditorScene);
}
