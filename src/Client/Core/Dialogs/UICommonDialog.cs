namespace Client.Core;

/// <summary>Shows dialogs, which the scripts make. Callbacks may be null; the one for the player's choice is called once.</summary>
public sealed class UICommonDialog : SceneSingleton<UICommonDialog>
{
    public void ShowOK(string detail, VoidFuncVoid? cb_ok, string str_title) => Show("ShowDialogOKDefaultSort", str_title, detail, cb_ok);

    /// <summary>A dialog with a single button that has its own caption.</summary>
    public void ShowWithSingleButton(string buttonText, string detail, VoidFuncVoid onClick, string title) =>
        Show("ShowDialogOKDefaultSort", title, detail, onClick, buttonText);

    public void ShowYesNo(
        string str_detail, VoidFuncVoid? cb_ok, VoidFuncVoid? cb_no, string str_yes, string str_no, VoidFuncVoid? cb_cancle, string str_title) =>
        Show("ShowDialogYesNoDefaultSort", str_title, str_detail, str_yes, str_no, cb_ok, cb_no, cb_cancle);

    /// <summary>Asks before something that can't be undone: just pressing Return doesn't confirm it.</summary>
    public static void ConfirmIrreversible(string str_detail, VoidFuncVoid cb_ok, string str_yes, string str_no, string str_title) =>
        Show("ShowDialogYesNoDefaultSort", str_title, str_detail, str_yes, str_no, cb_ok, null, null, true);

    internal static void Show(string name, params object?[] args) => Base.Events.ins.FireLua("UI", name, args);
}
