using System.Globalization;
using Client.Core;
using Client.Match;
using Client.Multiplayer;
using Client.Player;
using EngineApi.UI;

namespace Client.Hud;

/// <summary>A member in the <see cref="RoomMemberList"/>. In the lobby, a click shows the member's profile, and the host can remove the member.</summary>
public sealed class RoomPersonInfo : ScriptBehaviour
{
    private long _uuid;

    public Text m_txtName = null!;

    /// <summary>The lobby shows the player's color, the introduction before a match their portrait.</summary>
    public Image? m_imgHeadIcon;
    public FighterPortrait? portrait;

    /// <summary>Null in the introduction before a match.</summary>
    public Button? m_btnMember;
    public Button? m_btnKick;

    public void SetData(PlayerRootScript fighter)
    {
        _uuid = fighter.info.luuid;
        if (m_imgHeadIcon != null)
        {
            m_imgHeadIcon.color = fighter.info.myColor;
        }
        portrait.Alive()?.Show(fighter.info.uuid);
        m_txtName.text = fighter.info.base_info_name;
        m_btnKick.Alive()?.gameObject.SetActive(IBattleConnection.Live.IsHost && !PlayerRootScript.IsSelf(fighter));
    }

    protected override void Awake()
    {
        m_btnMember.Alive()?.onClick?.AddListener(ShowProfile);
        m_btnKick.Alive()?.onClick?.AddListener(ConfirmKick);
    }

    private void ShowProfile()
    {
        if (_uuid > 0)
        {
            Base.Events.ins.FireLua("ui", "Social_ViewOtherInfo", _uuid.ToString(CultureInfo.InvariantCulture));
        }
    }

    private void ConfirmKick()
    {
        var (target, name) = (_uuid, m_txtName.text);
        if (name != "" && target > 0)
        {
            UICommonDialog.ConfirmIrreversible(Language.Translate("是否将 {0} 移出房间？", name), () => CustomRoom.Kick(target), "确定", "取消", "提示");
        }
    }
}
