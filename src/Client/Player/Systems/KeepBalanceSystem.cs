using Type = Client.Player.PlayerRigidbodiesRoot.Type;

namespace CharacterLoop.Systems;

/// <summary>Pushes a lower leg to where the thighs lean, so that fighters on the ground keep a foot below the hip.</summary>
public sealed class KeepBalanceSystem : CharacterSystem
{
    protected override void Run(Entity entity, float dt)
    {
        var (info, fighter) = (entity.misc.info, entity.controller);
        if (info.timeForPlayerDropFromSky <= 0 || !info.areOnTheTerrained)
        {
            return;
        }
        var leftThigh = fighter.GetRigidbody(Type.LL)!.transform.up;
        var rightThigh = fighter.GetRigidbody(Type.LR)!.transform.up;
        var lowerLeg = Math.Abs(leftThigh.x) < Math.Abs(rightThigh.x) ? Type.KL : Type.KR;
        var lean = leftThigh + rightThigh;
        lean.y = 0;
        fighter.GetRigidbody(lowerLeg)!.AddForce(lean * (info.stepStatus != 0 ? 200 : 300), ForceMode.Acceleration);
    }
}
