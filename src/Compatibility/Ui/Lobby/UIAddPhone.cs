using Client.Core;

namespace Client.Ui;

/// <summary>A button for adding a phone number; it only tells that this isn't possible yet.</summary>
public sealed class UIAddPhone : ScriptBehaviour
{
    public void OnClick() => UICommonDialog.ins?.ShowOK("尚未开放此功能，敬请期待", null, "提示");
}
