using EngineApi.UI;

namespace Client.Core.Legacy;

/// <summary>A text field for the path of a folder. Choosing one in a dialog is only possible in the authors' tools.</summary>
public sealed class FolderSelector : ScriptBehaviour
{
    public InputField? targetInputField;

    public void SelectFolder()
    {
    }
}
