using EngineApi.UI;

namespace Client.Core.Legacy;

/// <summary>A text field for the path of a file. Its button does nothing in the game: only scene editors have a dialog for choosing a file.</summary>
public sealed class FileSelector : ScriptBehaviour
{
    public InputField? targetInputField;

    /// <summary>The prompt of that dialog.</summary>
    public string intro = "选择文件";
    public string extension = "";

    public void SelectFile()
    {
    }
}
