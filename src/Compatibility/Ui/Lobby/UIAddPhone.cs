using Client.Core;

namespace Client.Ui;

/// <summary>A button for a feature that doesn't exist yet.</summary>
public sealed class UIAddPhone : ScriptBehaviour
{
    public void OnClick() => UICommonDialog.ins?.ShowOK("尚未开放此功能，敬请期待", null, "提示");
}
