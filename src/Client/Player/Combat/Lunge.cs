namespace Client.Player;

/// <summary>Moves the whole fighter along with an attack, since the limbs are short: forward with a punch, also down with a kick.</summary>
internal static class Lunge
{
    public const float PunchSpeed = 6;
    private const float KickSpeed = 14;

    /// <summary>Fighters who are already fast enough aren't accelerated, and a kick never lifts them.</summary>
    public static void Apply(PlayerRootScript fighter, Vector3 aim, bool isKick)
    {
        // A punch that aims a little up or down goes just as far: the opponent may stand a step higher or lower, or have just jumped.
        var direction = isKick ? new Vector3(0, Math.Min(0, aim.y), aim.z) : new Vector3(0, 0, Math.Clamp(aim.z * 2, -1, 1));
        var speed = isKick ? KickSpeed : PunchSpeed;
        var gain = Math.Clamp(speed - Vector3.Dot(fighter.hipRig.velocity, direction), 0, speed);
        foreach (var body in fighter.allRigidbodies)
        {
            body.AddForce(direction * gain, ForceMode.VelocityChange);
        }
    }

    /// <summary>Stops the attacker's horizontal movement after a hit: the victim has taken over the momentum and flies away.</summary>
    public static void End(PlayerRootScript fighter)
    {
        foreach (var body in fighter.allRigidbodies)
        {
            body.velocity = new Vector3(body.velocity.x, body.velocity.y, 0);
        }
    }
}
