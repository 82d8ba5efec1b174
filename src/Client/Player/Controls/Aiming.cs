namespace Client.Player;

/// <summary>Converts directions on the screen to rotations of a character's aim.</summary>
public static class Aiming
{
    /// <summary>The rotation for an angle on the screen: 0 is to the right, 90 up.</summary>
    public static Quaternion FromAngle(float degrees) => Quaternion.Euler(degrees + 180, 0, 0);

    public static Quaternion FromDirection(float right, float up) => FromAngle(MathF.Atan2(up, right) * Mathf.Rad2Deg);
}
