namespace Client.Player;

/// <summary>A fighter throws himself behind his blows, for his limbs are short: forward with a punch, down on others with a kick.</summary>
internal static class Lunge
{
    private const float PunchSpeed = 6;
    private const float KickSpeed = 14;

    /// <summary>Who is fast already gets no faster, and nobody flies up with his kicks.</summary>
    public static void Begin(PlayerRootScript fighter, Vector3 aim, bool isKick)
    {
        var way = new Vector3(0, isKick ? Math.Min(0, aim.y) : 0, aim.z);
        var speed = isKick ? KickSpeed : PunchSpeed;
        var gain = Math.Clamp(speed - Vector3.Dot(fighter.hipRig.velocity, way), 0, speed);
        foreach (var body in fighter.allRigidbodies)
        {
            body.AddForce(way * gain, ForceMode.VelocityChange);
        }
    }

    /// <summary>Whoever he hit has taken the swing over, and flies away from him.</summary>
    public static void End(PlayerRootScript fighter)
    {
        foreach (var body in fighter.allRigidbodies)
        {
            body.velocity = new Vector3(body.velocity.x, body.velocity.y, 0);
        }
    }
}
