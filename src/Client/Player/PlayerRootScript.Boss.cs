using Client.Data;
using Client.Multiplayer;
using Client.Presentation;
using Client.Weapons;
using Wire.Battle;

namespace Client.Player;

/// <content>The boss form: it flies, has a weapon of its own, and far more hit points than the other fighters.</content>
public sealed partial class PlayerRootScript
{
    private const string TransformationEffect = "Effects_Boss_bianshen";

    private BossParticle[] _bossParts = [];

    /// <summary>Raised when the local player becomes a boss, or stops being one.</summary>
    public static event Action<bool>? SelfBossFormChanged;

    public void ChangeToBoss()
    {
        SetBossForm(true);
        aggress.AssignArmer(ArmedForcesGun.Boss3v1WeaponId);
        if (BossConfig is { } config)
        {
            // With only one or two opponents, the boss has a few more hit points.
            var factor = IMatch.Live?.characterAllList.Count switch { 2 => 1.1f, 3 => 1.05f, _ => 1 };
            health.SetMaxHealth(factor * config._3V1BossHp, config._3V1BossBloodBars);
            if (IBattleConnection.Live.IsHost)
            {
                IBattleConnection.Live.Send(new PlayerBossMaxHealth(health.fullHp));
            }
        }
        else
        {
            health.ResetMaxHealth();
        }
        OneShotEffect.Show(EffectsLoader.ins?.LoadBattle(TransformationEffect, instantiate: false), torsoTransform.position, Quaternion.identity, seconds: 1);
        SetChangeBossHP();
        playerDefence.Over();
    }

    /// <summary>Turns the boss back into an ordinary fighter.</summary>
    public void CancleBoss()
    {
        SetBossForm(false);
        aggress.GiveupArm();
        health.ResetMaxHealth();
        Base.Events.ins.FireLua("uib", "BossSpecialLevelSomeBodyCancleBoss", IsLocalPlayer);
    }

    /// <summary>Gives an opponent of a boss more hit points than usual.</summary>
    public void ChangeToBossNormal()
    {
        if (BossConfig is { } config)
        {
            health.SetMaxHealth(config._3V1NoneBossHp, config._3V1NoneBossBloodBars);
        }
        else
        {
            health.ResetMaxHealth();
        }
    }

    /// <summary>Gives an opponent of a boss the usual hit points again.</summary>
    public void CancleBossNormal() => health.ResetMaxHealth();

    /// <summary>Tells the scripts who the boss is now, and the boss's hit points.</summary>
    public void SetChangeBossHP() => Base.Events.ins.FireLua(
        "uib", "BossSpecialLevelSomeBodyChangeToBoss", IsLocalPlayer, health.fullHp, info.base_info_name, info.uuid, health.curBloodBars);

    private static ConfigBoss? BossConfig => ConfigLoader.ins?.GetConfig<ConfigBoss>();

    private void SetBossForm(bool isBoss)
    {
        flyAble = isBoss;
        UpdateBossLook();
        // Updates the crown, which bosses don't wear.
        info.SyncKingType();
        if (!IsLocalPlayer)
        {
            return;
        }
        SafeInvoker.CallAll(SelfBossFormChanged, isBoss);
        IBattleConnection.Live.Request(new BossStatus(isBoss));
    }

    private void UpdateBossLook()
    {
        foreach (var part in _bossParts)
        {
            part.gameObject.SetActive(flyAble);
        }
        // The boss form has a hat of its own instead of the outfit's. Below it the fighter's own head is visible, even if the outfit replaces that.
        foreach (var hat in GetComponentsInChildren<SkinPartHead>(true))
        {
            hat.gameObject.SetActive(!flyAble);
            GetComponentInChildren<PlayerHeadVisual>(true)?.SetBallMode(flyAble ? Head3DType.NoUse : hat.headType);
        }
        if (Skin == null || Skin.IsHiddenByCostume)
        {
            return;
        }
        var headMount = Skin.amounts[(int)SkinPartType.Head]!;
        foreach (var hatPart in headMount.GetComponentsInChildren<RenderQueueSetting>(true))
        {
            hatPart.gameObject.SetActive(!flyAble);
        }
    }
}
