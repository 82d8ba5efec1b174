using Client.Core;
using Client.Match;
using Client.Player;
using EngineApi.UI;

namespace Client.Hud;

/// <summary>Reminds players to steer their soul when they leave it alone for a while, and tells those who are out why they don't come back.</summary>
public sealed class UIEvilSpereTip : ScriptBehaviour
{
    private const float Patience = 2;

    public GameObject m_Effect_tip = null!;
    public Text text = null!;

    private float _idle;
    private string? _shown;

    protected override void Start() => m_Effect_tip.SetActive(false);

    protected override void Update()
    {
        var tip = FindTip();
        _idle = tip is not null ? _idle + Time.deltaTime : 0;
        Show(_idle >= Patience ? tip : null);
    }

    private static string? FindTip()
    {
        if (GameMgr.ins is not { Rules.Souls: { } souls } match || PlayerRootScript.self is not { info.isNotAlive: true } self)
        {
            return null;
        }
        if (souls.IsOwnSteered)
        {
            return self.playerOpt.input is { X: 0, Y: 0, Jump: false } ? "Steer your soul to your friend" : null;
        }
        if (!match.IsContested || souls.SoulOf(self) is not null)
        {
            return null;
        }
        return souls.LeftOf(self) > 0 ? "Your soul is lost: back in the next level" : "No souls left: back in the next level";
    }

    private void Show(string? tip)
    {
        if (tip == _shown)
        {
            return;
        }
        _shown = tip;
        m_Effect_tip.SetActive(tip is not null);
        text.text = tip is null ? "" : Language.Say(tip);
        Base.Events.ins.FireLua("uib", tip is null ? "EvilTip_Hide" : "EvilTip_Show");
    }
}
