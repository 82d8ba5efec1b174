using Client.Player;
using Type = Client.Player.PlayerRigidbodiesRoot.Type;

namespace PhysicsMisc;

/// <summary>Throws a character to their feet who has tried to get up for too long, perhaps with a leg stuck in a corner.</summary>
internal sealed class KipUp
{
    private const float Patience = 0.8f;
    private const float Lying = 1.1f;

    private const int StepsFree = 10;

    private float _lowFor;
    private int _tries;

    public void Run(PlayerRootScript fighter, bool mayStand, float dt)
    {
        var feet = Math.Min(fighter.GetRigidbody(Type.KL)!.position.y, fighter.GetRigidbody(Type.KR)!.position.y);
        var isLow = fighter.GetRigidbody(Type.H)!.position.y - feet < Lying;
        _lowFor = mayStand && isLow && (fighter.info.isStanding || fighter.info.crowd.isCaught) ? _lowFor + dt : 0;
        _tries = isLow ? _tries : 0;
        if (_lowFor > Patience)
        {
            _lowFor = 0;
            if (++_tries > 1)
            {
                // The head is wedged in somewhere.
                fighter.physics.rescue?.FreeAll(StepsFree);
            }
            foreach (var body in fighter.allRigidbodies)
            {
                body.AddForce(Vector3.up * 9, ForceMode.VelocityChange);
            }
        }
    }
}
