using Client.Player;

namespace Client.Ai;

/// <summary>Plays the boss: hovers over its enemies, in and out of reach of their fists, and shoots.</summary>
public sealed class AIBehaviorReign(PlayerRootScript self, AISystem system) : AAIBehavior(self, system)
{
    private const float Lowest = 0.8f;
    private const float Highest = 3.5f;
    private const float Aside = 3;

    /// <summary>The boss takes its time between shots: the others shall have a chance.</summary>
    private const float Calm = 1.5f;

    private float _side = 1;
    private float _height = Highest;
    private double _turns;
    private double _nextShot;

    public override EBehavior ID => EBehavior.Reign;

    public override bool IsStatifySwitch => !Self.flyAble;

    public override void OnUpdate()
    {
        if (!Self.flyAble)
        {
            AISystem.SwitchState(EBehavior.Idle, false);
            return;
        }
        if (Target.player.Alive() is not { } enemy)
        {
            Movement.Fly(Hip);
            return;
        }
        if (Now > _turns)
        {
            (_turns, _side, _height) = (Now + Random.Range(1f, 3f), Random.Range(-1f, 1f), Random.Range(Lowest, Highest));
        }
        Arms.AimAt(enemy.rigTorso.position);
        Movement.Fly(enemy.hipRig.position + new Vector3(0, _height, _side * Aside));
        if (Now > _nextShot && Arms.Attack())
        {
            _nextShot = Now + Calm * config.attackStateConfig.singleShootRange.Draw();
        }
    }
}
