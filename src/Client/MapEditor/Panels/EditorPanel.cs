using System.Globalization;
using EngineApi.UI;

namespace Client.MapEditor;

/// <summary>What the editor's panels have in common: their controls are found by name, and what a template leaves out isn't missed.</summary>
public abstract class EditorPanel : ScriptBehaviour
{
    private protected static MapEditorMgr State => MapEditorMgr.ins;

    private protected static MapEditorInputMgr Tools => MapEditorInputMgr.ins;

    private protected T? Get<T>(string path) where T : Component => transform.Find(path)?.GetComponent<T>();

    private protected void OnClick(string path, Action action) => Get<Button>(path)?.onClick!.AddListener(() => action());

    /// <summary>The number in a field. What is none isn't taken: the field shows the one before again.</summary>
    private protected static float Read(InputField field, float before)
    {
        var number = float.TryParse(field.text, CultureInfo.InvariantCulture, out var read) && float.IsFinite(read) ? read : before;
        Write(field, number);
        return number;
    }

    private protected static void Write(InputField field, float number) => field.text = number.ToString(CultureInfo.InvariantCulture);

    private protected void Show(string path, bool visible) => transform.Find(path)?.gameObject.SetActive(visible);
}
