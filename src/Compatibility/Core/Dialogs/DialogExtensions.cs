/*
 * Opens dialogs by passing a function name and its arguments to UICommonDialog.Show. The instance
 * only makes the extension syntax possible and is never read.
 */
namespace Client.Core;

/// <summary>Dialogs that the game itself doesn't show.</summary>
public static class DialogExtensions
{
    /// <param name="sort">The number of the layer that the dialog opens in.</param>
    public static void ShowOKSort(this UICommonDialog _, int sort, string detail, VoidFuncVoid? cb_ok, string str_title) =>
        UICommonDialog.Show("ShowDialogOKSort", sort, str_title, detail, cb_ok);

    public static void ShowOKCancle(this UICommonDialog _, string detail, VoidFuncVoid? cb_ok, VoidFuncVoid? cb_cancle, string str_title) =>
        UICommonDialog.Show("ShowDialogOKCancleDefaultSort", str_title, detail, cb_ok, cb_cancle);

    /// <summary>
    /// The arguments are reordered here: the title comes last in the signature but is passed before
    /// the detail, and both button texts precede the callbacks.
    /// </summary>
    public static void ShowYesNoSort(
        this UICommonDialog _, int sort, string str_detail, VoidFuncVoid? cb_ok, VoidFuncVoid? cb_no,
        string str_yes, string str_no, VoidFuncVoid? cb_cancle, string str_title) =>
        UICommonDialog.Show("ShowDialogYesNoSort", sort, str_title, str_detail, str_yes, str_no, cb_ok, cb_no, cb_cancle);
}
