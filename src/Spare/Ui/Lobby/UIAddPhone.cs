using Client.Core;

namespace Client.Ui;

/// <summary>Stands where something is still to come.</summary>
public sealed class UIAddPhone : ScriptBehaviour
{
    public void OnClick() => UICommonDialog.ins?.ShowOK("尚未开放此功能，敬请期待", null, "提示");
}
