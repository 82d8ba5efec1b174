using EngineApi.UI;

namespace Client.Core.Legacy;

/// <summary>A text field for the path of a file. Choosing one in a dialog is only possible in the authors' tools.</summary>
public sealed class FileSelector : ScriptBehaviour
{
    public InputField? targetInputField;
    public string intro = "选择文件";
    public string extension = "";

    public void SelectFile()
    {
    }
}
