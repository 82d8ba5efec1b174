namespace Client.Player;

/// <summary>Fighters throw themselves behind their blows, for their limbs are short: forward with a punch, down on others with a kick.</summary>
internal static class Lunge
{
    public const float PunchSpeed = 6;
    private const float KickSpeed = 14;

    /// <summary>The fast get no faster, and no kick carries anybody up.</summary>
    public static void Begin(PlayerRootScript fighter, Vector3 aim, bool isKick)
    {
        // Whoever stands a step higher or lower, or has just jumped, is as far away as others.
        var way = isKick ? new Vector3(0, Math.Min(0, aim.y), aim.z) : new Vector3(0, 0, Math.Clamp(aim.z * 2, -1, 1));
        var speed = isKick ? KickSpeed : PunchSpeed;
        var gain = Math.Clamp(speed - Vector3.Dot(fighter.hipRig.velocity, way), 0, speed);
        foreach (var body in fighter.allRigidbodies)
        {
            body.AddForce(way * gain, ForceMode.VelocityChange);
        }
    }

    /// <summary>The victim has taken the swing over, and flies away.</summary>
    public static void End(PlayerRootScript fighter)
    {
        foreach (var body in fighter.allRigidbodies)
        {
            body.velocity = new Vector3(body.velocity.x, body.velocity.y, 0);
        }
    }
}
