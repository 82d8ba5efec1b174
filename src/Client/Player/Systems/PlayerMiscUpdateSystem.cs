using Type = Client.Player.PlayerRigidbodiesRoot.Type;

namespace CharacterLoop.Systems;

/// <summary>
/// Pulls the lower legs down while the character is on the ground, and a moment longer. Together with the lift of the head this pulls the character straight.
/// </summary>
public sealed class PlayerMiscUpdateSystem : CharacterSystem
{
    private static readonly Vector3 s_legWeight = new(0, -720, 0);

    protected override void Run(Entity entity, float dt)
    {
        if (entity.misc.stand.enableForce)
        {
            AddLegWeight(entity, Type.KL);
            AddLegWeight(entity, Type.KR);
        }
    }

    private static void AddLegWeight(Entity entity, Type leg)
    {
        if (entity.misc.posture.liftedLeg != leg)
        {
            entity.controller.GetRigidbody(leg)!.AddForce(s_legWeight);
        }
    }
}
