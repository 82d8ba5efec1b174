namespace Client.Core;

/// <summary>The shortest way to a dialog that only wants to be read.</summary>
public sealed class UIShowOK : ScriptBehaviour
{
    private const int Layer = 2;

    public static void Show(string title, string detail, VoidFuncVoid? cb_ok) => UICommonDialog.Show("ShowDialogOKSort", Layer, title, detail, cb_ok);
}
