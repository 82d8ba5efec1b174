using EngineApi.UI;

namespace Client.Core.Legacy;

/// <summary>A text field for the path of a folder. The game has no dialog to choose one.</summary>
public sealed class FolderSelector : ScriptBehaviour
{
    public InputField? targetInputField;

    public void SelectFolder()
    {
    }
}
