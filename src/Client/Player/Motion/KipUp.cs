using Client.Player;
using Type = Client.Player.PlayerRigidbodiesRoot.Type;

namespace PhysicsMisc;

/// <summary>Throws characters into the air who have been lying for too long although they try to get up, perhaps with a leg stuck in a corner.</summary>
internal sealed class KipUp
{
    private const float StuckDelay = 0.8f;
    /// <summary>How far the head of a lying character can be above the lower one of its shins.</summary>
    private const float MaxLyingHeight = 1.1f;

    private const int CollisionFreeSteps = 10;

    private float _lyingSeconds;
    private int _attempts;

    public void Run(PlayerRootScript fighter, bool mayStand, float dt)
    {
        var shinHeight = Math.Min(fighter.GetRigidbody(Type.KL)!.position.y, fighter.GetRigidbody(Type.KR)!.position.y);
        var isLying = fighter.GetRigidbody(Type.H)!.position.y - shinHeight < MaxLyingHeight;
        _lyingSeconds = mayStand && isLying && (fighter.info.isOnGround || fighter.info.pileSeparator.isInPile) ? _lyingSeconds + dt : 0;
        _attempts = isLying ? _attempts : 0;
        if (_lyingSeconds > StuckDelay)
        {
            _lyingSeconds = 0;
            if (++_attempts > 1)
            {
                // Perhaps the head is wedged in somewhere.
                fighter.physics.limbRescue?.DisableCollisions(CollisionFreeSteps);
            }
            foreach (var body in fighter.allRigidbodies)
            {
                body.AddForce(Vector3.up * 9, ForceMode.VelocityChange);
            }
        }
    }
}
