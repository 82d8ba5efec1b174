using Client.Player;
using Type = Client.Player.PlayerRigidbodiesRoot.Type;

namespace PhysicsMisc;

/// <summary>
/// Turns a character upright in the air who jumps while they lie: they would come down as they were, and never stand as long as they go on jumping.
/// So is whoever hops on the spot, or kicks.
/// </summary>
internal sealed class AirTurn
{
    /// <summary>The up part of a hip that leans 37 degrees. Whoever has just landed leans farther, too, and would go down with the next jump.</summary>
    private const float Tilted = 0.8f;

    private const float Strength = 300;
    private const float Rising = 4;

    private bool _turns;
    private bool _hasKicked;

    /// <param name="isAgain">They haven't stood up since they jumped last.</param>
    public void Jump(PlayerRootScript fighter, bool isAgain) => (_turns, _hasKicked) = (isAgain || IsTilted(fighter), false);

    /// <summary>The kick is over, and has laid them on their back.</summary>
    public void Kick(PlayerRootScript fighter) => (_turns, _hasKicked) = (IsTilted(fighter), true);

    /// <summary>Until the landing the head is pulled up, and the lower legs are pulled down as hard.</summary>
    public void Run(PlayerRootScript fighter, float strength)
    {
        // Whom a trampoline throws up still touches it.
        _turns &= !fighter.info.areOnTheTerrained || fighter.hipRig.velocity.y > Rising;
        // Runners land on narrow ground only as they lean, and after a kick one would stagger on: they are turned no farther than needed.
        _turns &= fighter.info.stepStatus == 0 && !_hasKicked || IsTilted(fighter);
        if (!_turns)
        {
            return;
        }
        var head = fighter.GetRigidbody(Type.H)!;
        var pull = Vector3.up * (Strength * strength * head.mass);
        head.AddForce(pull);
        fighter.GetRigidbody(Type.KL)!.AddForce(pull / -2);
        fighter.GetRigidbody(Type.KR)!.AddForce(pull / -2);
    }

    private static bool IsTilted(PlayerRootScript fighter) => fighter.hipRig.transform.up.y < Tilted;
}
