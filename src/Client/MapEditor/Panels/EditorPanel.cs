using EngineApi.UI;

namespace Client.MapEditor;

/// <summary>What the editor's panels have in common: their controls are found by name, and what a template leaves out isn't missed.</summary>
public abstract class EditorPanel : ScriptBehaviour
{
    private protected static MapEditorMgr State => MapEditorMgr.ins;

    private protected static MapEditorInputMgr Tools => MapEditorInputMgr.ins;

    private protected T? Get<T>(string path) where T : Component => transform.Find(path)?.GetComponent<T>();

    private protected void OnClick(string path, Action action) => Get<Button>(path)?.onClick!.AddListener(() => action());

    private protected void Show(string path, bool visible) => transform.Find(path)?.gameObject.SetActive(visible);
}
