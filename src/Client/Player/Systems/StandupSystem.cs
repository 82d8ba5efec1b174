using Type = Client.Player.PlayerRigidbodiesRoot.Type;

namespace CharacterLoop.Systems;

/// <summary>
/// Presses the hip down in a crouch, lets extra gravity grow in the air, and decides whether the lower legs are pulled down. What makes characters get up
/// is <see cref="StandSystem"/>.
/// </summary>
public sealed class StandupSystem : CharacterSystem
{
    protected override bool pausesInDeepSlowMotion => true;

    protected override void Run(Entity entity, float dt)
    {
        var (info, stand, fighter) = (entity.misc.info, entity.misc.stand, entity.controller);
        if (!fighter.flyAble && !fighter.isRobot && stand.crouchOffset < 0)
        {
            fighter.GetRigidbody(Type.Hip)!.AddForce(Vector3.up * (120 * stand.crouchOffset), ForceMode.Acceleration);
        }
        stand.enableForce = info.timeForPlayerTouchTerrained < 0.3f && info.timeForPlayerDropFromSky > 0;
        stand.forceForGravitationalEnergy = info.isOnGround || fighter.flyAble ? 0 : Math.Clamp(stand.forceForGravitationalEnergy + dt, 0, 1);
    }
}
