using Client.Core;

namespace Client.MapEditor;

/// <summary>The buttons of the screen on which a map is tested.</summary>
public sealed class UIEditorPrevirewRoot : ScriptBehaviour
{
    public void OnClickEditAgain() => EditorCommands.Return();

    protected override void Start() => GameSpeed.ResetForScene();
}
