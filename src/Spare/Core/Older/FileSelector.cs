using EngineApi.UI;

namespace Client.Core.Older;

/// <summary>Where the authors of a scene enter a file. Only their tools can choose one.</summary>
public sealed class FileSelector : ScriptBehaviour
{
    public InputField? targetInputField;
    public string intro = "选择文件";
    public string extension = "";

    public void SelectFile()
    {
    }
}
