using Client.Core;

namespace Client.MapEditor;

/// <summary>The keys of the screen on which a map is tried out.</summary>
public sealed class UIEditorPrevirewRoot : ScriptBehaviour
{
    public void OnClickEditAgain() => EditorDoor.Return();

    protected override void Start() => GameSpeed.Renew();
}
