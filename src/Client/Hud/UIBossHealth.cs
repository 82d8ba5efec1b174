using Client.MapObjects;
using Client.Match;
using EngineApi.UI;

namespace Client.Hud;

/// <summary>The boss's health bar; hidden without a boss.</summary>
public sealed class UIBossHealth : ScriptBehaviour
{
    public GameObject bar = null!;

    /// <summary>The part of the bar that shrinks.</summary>
    public Image img = null!;

    protected override void Update()
    {
        var health = GameMgr.ins?.BossController.Alive() is { } boss ? boss.health.BossHpRate : MapObjectBoss3.ins?.HpRate;
        bar.SetActive(health is not null);
        img.fillAmount = health ?? 1;
    }
}
