using System.Globalization;
using EngineApi.UI;

namespace Client.MapEditor;

/// <summary>The base of the editor's panels. Controls are found by name, and a template may leave some out.</summary>
public abstract class EditorPanel : ScriptBehaviour
{
    private protected static MapEditorMgr ToolState => MapEditorMgr.ins;

    private protected static MapEditorInputMgr Tools => MapEditorInputMgr.ins;

    private protected T? Get<T>(string path) where T : Component => transform.Find(path)?.GetComponent<T>();

    private protected void OnClick(string path, Action action) => Get<Button>(path)?.onClick!.AddListener(() => action());

    /// <summary>Reads the number in a field. If the text isn't a number, the field shows the previous one again.</summary>
    private protected static float ReadNumber(InputField field, float before)
    {
        var number = float.TryParse(field.text, CultureInfo.InvariantCulture, out var read) && float.IsFinite(read) ? read : before;
        Write(field, number);
        return number;
    }

    private protected static void Write(InputField field, float number) => field.text = number.ToString(CultureInfo.InvariantCulture);

    private protected void Show(string path, bool visible) => transform.Find(path)?.gameObject.SetActive(visible);
}
