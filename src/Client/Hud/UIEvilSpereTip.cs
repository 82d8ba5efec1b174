using Client.Core;
using Client.Match;
using Client.Player;
using EngineApi.UI;

namespace Client.Hud;

/// <summary>
/// Explains revival by souls at the player's first death in a match, reminds dead players to steer their soul when they leave it alone for a while, and
/// explains why a player isn't revived.
/// </summary>
public sealed class UIEvilSpereTip : ScriptBehaviour
{
    private const float TipDelay = 2;
    private const float ReadingTime = 4;

    public GameObject m_Effect_tip = null!;
    public Text text = null!;

    private float _tipReasonSeconds;

    /// <summary>Seconds for which the explanation has been shown.</summary>
    private float _readSeconds;
    private string? _shown;

    protected override void Start() => m_Effect_tip.SetActive(false);

    protected override void Update()
    {
        if (IsExplainingRevival())
        {
            _readSeconds += Time.deltaTime;
            Show("Your teammate revives you by touching your soul");
            return;
        }
        var tip = FindTip();
        _tipReasonSeconds = tip is not null ? _tipReasonSeconds + Time.deltaTime : 0;
        Show(_tipReasonSeconds >= TipDelay ? tip : null);
    }

    /// <summary>Stays true after a quick revival, so that there is time to read the explanation.</summary>
    private bool IsExplainingRevival() =>
        _readSeconds < ReadingTime && GameMgr.ins is { IsUndecided: true, Rules.Souls: { } souls } && PlayerRootScript.self is { } self
        && (_readSeconds > 0 || souls.GetSoul(self) is not null);

    private static string? FindTip()
    {
        if (GameMgr.ins is not { IsUndecided: true, Rules.Souls: { } souls } || PlayerRootScript.self is not { info.isNotAlive: true } self)
        {
            return null;
        }
        if (souls.CanSteerLocalSoul)
        {
            return self.playerOpt.input is { X: 0, Y: 0, Jump: false } ? "Steer your soul to your teammate" : null;
        }
        if (souls.GetSoul(self) is not null)
        {
            return null;
        }
        return souls.GetRemainingSouls(self) > 0 ? "Your soul is lost: back in the next level" : "No souls left: back in the next level";
    }

    private void Show(string? tip)
    {
        if (tip == _shown)
        {
            return;
        }
        _shown = tip;
        m_Effect_tip.SetActive(tip is not null);
        text.text = tip is null ? "" : Language.Translate(tip);
        Base.Events.ins.FireLua("uib", tip is null ? "EvilTip_Hide" : "EvilTip_Show");
    }
}
