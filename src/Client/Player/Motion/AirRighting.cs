using Client.Player;
using Type = Client.Player.PlayerRigidbodiesRoot.Type;

namespace PhysicsMisc;

/// <summary>
/// Turns characters upright in the air if they jump while lying, jump again before they have stood up, or kick. Otherwise they would land lying again.
/// </summary>
internal sealed class AirRighting
{
    /// <summary>
    /// The y component of the up axis of a hip that leans 37 degrees. Characters lean farther while they lie, and just after landing: they would fall over
    /// with the next jump.
    /// </summary>
    private const float MinUprightY = 0.8f;

    private const float HeadAcceleration = 300;
    private const float MinRiseSpeed = 4;

    private bool _isTurning;
    private bool _hasKicked;

    /// <param name="wasJumping">The character hasn't stood up since the last jump.</param>
    public void OnJump(PlayerRootScript fighter, bool wasJumping) => (_isTurning, _hasKicked) = (wasJumping || IsTilted(fighter), false);

    /// <summary>Called after a kick, which has laid the character on their back.</summary>
    public void OnKick(PlayerRootScript fighter) => (_isTurning, _hasKicked) = (IsTilted(fighter), true);

    /// <summary>Pulls the head up, and the lower legs down equally hard, until the landing.</summary>
    public void Run(PlayerRootScript fighter, float strength)
    {
        // A character who was thrown up by a trampoline still touches it.
        _isTurning &= !fighter.info.areOnTheTerrained || fighter.hipRig.velocity.y > MinRiseSpeed;
        // Walking characters have to lean to land on narrow ground, and after a kick a character would stagger on: both are turned no farther than necessary.
        _isTurning &= fighter.info.stepStatus == 0 && !_hasKicked || IsTilted(fighter);
        if (!_isTurning)
        {
            return;
        }
        var head = fighter.GetRigidbody(Type.H)!;
        var pull = Vector3.up * (HeadAcceleration * strength * head.mass);
        head.AddForce(pull);
        fighter.GetRigidbody(Type.KL)!.AddForce(pull / -2);
        fighter.GetRigidbody(Type.KR)!.AddForce(pull / -2);
    }

    private static bool IsTilted(PlayerRootScript fighter) => fighter.hipRig.transform.up.y < MinUprightY;
}
