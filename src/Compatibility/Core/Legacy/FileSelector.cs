using EngineApi.UI;

namespace Client.Core.Legacy;

/// <summary>A text field for the path of a file. Its button does nothing in the game: only editors of scenes have a dialog for choosing one.</summary>
public sealed class FileSelector : ScriptBehaviour
{
    public InputField? targetInputField;
    public string intro = "选择文件";
    public string extension = "";

    public void SelectFile()
    {
    }
}
