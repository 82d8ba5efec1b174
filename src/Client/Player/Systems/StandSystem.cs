using Type = Client.Player.PlayerRigidbodiesRoot.Type;

namespace CharacterLoop.Systems;

/// <summary>Lifts the head of standing characters: the body hangs below it like a puppet from its string, and so gets up by itself.</summary>
public sealed class StandSystem : CharacterSystem
{
    private const float Strength = 2400;

    protected override bool pausesInDeepSlowMotion => true;

    protected override void Run(Entity entity, float dt)
    {
        var (info, stand) = (entity.misc.info, entity.misc.stand);
        // Dead fighters don't stand up, nor do those in the air.
        if (info.timeForPlayerDropFromSky <= 0 || !info.isOnGround)
        {
            return;
        }
        var head = entity.controller.GetRigidbody(Type.H)!;
        // Below 0 while crouching, which characters of the tutorial don't: the head then counts as higher than it is, and is lifted less.
        var crouch = entity.controller.isRobot ? 0 : 2 * stand.crouchOffset;
        var lift = Strength * stand.splineForStandLiftNormal.Evaluate(info.disFromTerrainFactor - crouch);
        // Has no effect: the seconds in play are counted from 2.
        if (info.timeForPlayerDropFromSky < 1)
        {
            lift *= stand.splineForStandLift.Evaluate(info.timeForPlayerDropFromSky);
        }
        // The speed relative to the ground counts, as in an elevator. A loose object isn't ground here: with one between the legs, the character would rise
        // for ever.
        var velocity = head.velocity - (info.ground.isFirm ? info.ground.velocity : Vector3.zero);
        // Without these two factors the character would spring into the air when getting up, and hop in place when standing.
        var riseFactor = Math.Clamp(2 * (1 - velocity.y / 3), 0, 1);
        var contactFactor = info.ground.isTouching ? 1 : 0.7f;
        // A hit weakens the legs for a moment.
        var strengthFactor = 0.5f + 0.5f * entity.misc.posture.strength;
        head.AddForce(Vector3.up * (lift * riseFactor * contactFactor * strengthFactor + 2 * velocity.magnitude), ForceMode.Acceleration);
    }
}
