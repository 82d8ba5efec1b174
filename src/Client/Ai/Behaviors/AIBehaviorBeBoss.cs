using Client.Player;

namespace Client.Ai;

/// <summary>Plays the boss: hovers above its enemy, in and out of reach of fists, and shoots.</summary>
public sealed class AIBehaviorBeBoss(PlayerRootScript self, AISystem system) : AAIBehavior(self, system)
{
    private const float MinHeight = 0.8f;
    private const float MaxHeight = 3.5f;
    private const float MaxSideOffset = 3;

    /// <summary>The boss shoots more slowly than other bots, so that its enemies have a chance.</summary>
    private const float ShotIntervalFactor = 1.5f;

    private float _side = 1;
    private float _height = MaxHeight;
    private double _nextMove;
    private double _nextShot;

    public override EBehavior ID => EBehavior.BeBoss;

    /// <summary>No other behavior may replace this one while the bot is the boss.</summary>
    public override bool IsStatifySwitch => !Self.flyAble;

    public override void OnUpdate()
    {
        if (!Self.flyAble)
        {
            AISystem.SwitchState(EBehavior.Idle, force: false);
            return;
        }
        if (Target.player.Alive() is not { } enemy)
        {
            Movement.Fly(Hip);
            return;
        }
        if (Now > _nextMove)
        {
            (_nextMove, _side, _height) = (Now + Random.Range(1f, 3f), Random.Range(-1f, 1f), Random.Range(MinHeight, MaxHeight));
        }
        Combat.AimAt(enemy.rigTorso.position);
        Movement.Fly(enemy.hipRig.position + new Vector3(0, _height, _side * MaxSideOffset));
        if (Now > _nextShot && Combat.Attack())
        {
            _nextShot = Now + ShotIntervalFactor * config.attackStateConfig.singleShootRange.GetRandom();
        }
    }
}
