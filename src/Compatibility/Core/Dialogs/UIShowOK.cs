namespace Client.Core;

/// <summary>Shows a dialog with a text and an OK button.</summary>
public sealed class UIShowOK : ScriptBehaviour
{
    /// <summary>The number of the layer that the dialog opens in.</summary>
    private const int Layer = 2;

    public static void Show(string title, string detail, VoidFuncVoid? cb_ok) => UICommonDialog.Show("ShowDialogOKSort", Layer, title, detail, cb_ok);
}
