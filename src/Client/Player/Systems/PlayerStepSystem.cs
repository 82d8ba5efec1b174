using Type = Client.Player.PlayerRigidbodiesRoot.Type;

namespace CharacterLoop.Systems;

/// <summary>Changes the leading leg when a walking character has its legs wide apart.</summary>
public sealed class PlayerStepSystem : CharacterSystem
{
    private const float MinStepSeconds = 0.1f;

    protected override void Run(Entity entity, float dt)
    {
        var (info, step) = (entity.misc.info, entity.misc.step);
        step.timeForTick += dt;
        step.soundsTick += dt;
        if (info.timeForPlayerTouchTerrained < 0.1f && info.stepStatus != 0 && step.timeForTick > MinStepSeconds && AreLegsApart(entity))
        {
            info.isLeft = !info.isLeft;
            step.timeForTick = 0;
            entity.misc.step.RaiseFootSetDown();
        }
    }

    /// <summary>Whether there are more than 90 degrees between the left (LL) and the right thigh (LR).</summary>
    private static bool AreLegsApart(Entity entity) =>
        Vector3.Dot(entity.controller.GetRigidbody(Type.LR)!.transform.up, entity.controller.GetRigidbody(Type.LL)!.transform.up) < 0;
}
