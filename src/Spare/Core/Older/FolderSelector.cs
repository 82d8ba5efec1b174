using EngineApi.UI;

namespace Client.Core.Older;

/// <summary>Where the authors of a scene enter a folder. Only their tools can choose one.</summary>
public sealed class FolderSelector : ScriptBehaviour
{
    public InputField? targetInputField;

    public void SelectFolder()
    {
    }
}
