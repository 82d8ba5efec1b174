using Client.Match;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>What is left of the boss, while a player is one.</summary>
public sealed class UIBossHealth : ScriptBehaviour
{
    public GameObject bar = null!;

    /// <summary>The part of the bar that shrinks.</summary>
    public Image img = null!;

    protected override void Update()
    {
        var boss = GameMgr.ins?.BossController;
        bar.SetActive(boss != null);
        if (boss != null)
        {
            img.fillAmount = boss.health.BossHpRate;
        }
    }
}
