using Type = Client.Player.PlayerRigidbodiesRoot.Type;

namespace CharacterLoop.Systems;

/// <summary>Pushes a lower leg to where the thighs lean, so that there is always a foot below the hip.</summary>
public sealed class KeepBalanceSystem : CharacterSystem
{
    protected override void Run(Entity entity, float dt)
    {
        var (info, fighter) = (entity.misc.info, entity.controller);
        if (info.timeForPlayerDropFromSky <= 0 || !info.areOnTheTerrained)
        {
            return;
        }
        var left = fighter.GetRigidbody(Type.LL)!.transform.up;
        var right = fighter.GetRigidbody(Type.LR)!.transform.up;
        var lowerLeg = Math.Abs(left.x) < Math.Abs(right.x) ? Type.KL : Type.KR;
        var lean = left + right;
        lean.y = 0;
        fighter.GetRigidbody(lowerLeg)!.AddForce(lean * (info.stepStatus != 0 ? 200 : 300), ForceMode.Acceleration);
    }
}
