/*
 * Forwards the panel's clicks to components on its buttons and keeps no choice itself. An icon
 * click runs btn_IconSetting.OnClick, which stores and shows the icon, and the close click runs
 * btn_closeInvite.HideThisObject. The icon's number comes from the component's selectIcon, not
 * from the number in the field's name.
 */
using EngineApi.UI;

namespace Client.Ui;

/// <summary>The panel for choosing an icon and a name. It passes clicks on its buttons to components of these buttons.</summary>
public sealed class UIIconSelect : UILuaPanel
{
    /// <summary>
    /// Gets its click by SendMessage under the name of OnClickShot, so renaming that method here
    /// also changes which method is looked for on the button.
    /// </summary>
    public Button? btn_changename { get; set; }
    public Button? btn_IconSelect2 { get; set; }
    public Button? btn_IconSelect3 { get; set; }
    public Button? btn_IconSelect4 { get; set; }
    public Button? btn_IconSelect5 { get; set; }
    public Button? btn_IconSelect6 { get; set; }
    public Button? btn_IconSelect7 { get; set; }
    public Button? btn_IconSelect8 { get; set; }
    public Button? btn_IconSelect9 { get; set; }
    public Button? btn_IconSelect10 { get; set; }
    public Button? btn_IconSelect11 { get; set; }
    public Button? btn_ColseSelect { get; set; }

    /// <summary>Picks a random name.</summary>
    public void OnClickShot() => btn_changename.Alive()?.SendMessage(nameof(OnClickShot));

    public void OnClickIconSelect2() => Pick(btn_IconSelect2);

    public void OnClickIconSelect3() => Pick(btn_IconSelect3);

    public void OnClickIconSelect4() => Pick(btn_IconSelect4);

    public void OnClickIconSelect5() => Pick(btn_IconSelect5);

    public void OnClickIconSelect6() => Pick(btn_IconSelect6);

    public void OnClickIconSelect7() => Pick(btn_IconSelect7);

    public void OnClickIconSelect8() => Pick(btn_IconSelect8);

    public void OnClickIconSelect9() => Pick(btn_IconSelect9);

    public void OnClickIconSelect10() => Pick(btn_IconSelect10);

    public void OnClickIconSelect11() => Pick(btn_IconSelect11);

    public void OnClickCloseSelect() => btn_ColseSelect.Alive()?.GetComponent<btn_closeInvite>()?.HideThisObject();

    /// <summary>
    /// Calls the component directly, so listeners of the button's own onClick don't run.
    /// </summary>
    private static void Pick(Button? button) => button?.GetComponent<btn_IconSetting>()?.OnClick();
}
