using Client.Player;

namespace Client.Ai;

/// <summary>In the form of a boss: hangs over whom he hunts, out of reach of his fists, and shoots.</summary>
public sealed class AIBehaviorReign(PlayerRootScript self, AISystem system) : AAIBehavior(self, system)
{
    private const float Height = 3.5f;
    private const float Aside = 3;

    private float _side = 1;
    private float _turns;
    private float _nextShot;

    public override EBehavior ID => EBehavior.Reign;

    public override bool IsStatifySwitch => !Self.flyAble;

    public override void OnUpdate()
    {
        if (!Self.flyAble)
        {
            AISystem.SwitchState(EBehavior.Idle, false);
            return;
        }
        if (Target.player is not { } enemy)
        {
            Pilot.Fly(Hip);
            return;
        }
        if (Now > _turns)
        {
            (_turns, _side) = (Now + Random.Range(1f, 3f), Random.Range(-1f, 1f));
        }
        Arms.AimAt(enemy.rigTorso.position);
        Pilot.Fly(enemy.hipRig.position + new Vector3(0, Height, _side * Aside));
        if (Now > _nextShot && Arms.Attack())
        {
            _nextShot = Now + config.attackStateConfig.singleShootRange.Draw();
        }
    }
}
