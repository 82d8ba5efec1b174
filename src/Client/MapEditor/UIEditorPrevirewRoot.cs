using Client.App;

namespace Client.MapEditor;

/// <summary>The keys of the screen on which a map is tried out.</summary>
public sealed class UIEditorPrevirewRoot : ScriptBehaviour
{
    public void OnClickEditAgain() => SceneMgr.LoadLevel("MapEditor");

    protected override void Start() => Time.timeScale = 1;
}
