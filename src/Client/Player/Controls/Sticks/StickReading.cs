namespace Client.Player;

/// <summary>The direction in which a movement stick is pulled, one of eight.</summary>
/// <param name="X">-1 left, 1 right.</param>
/// <param name="Y">-1 down, 1 up.</param>
public readonly record struct StickReading(int X, int Y)
{
    /// <param name="angle">0 is to the right, 90 up.</param>
    /// <param name="noXAngle">Degrees from the vertical within which there is no movement to the side.</param>
    /// <param name="noYAngle">Degrees from the horizontal within which there is no movement up or down.</param>
    /// <param name="canRise">Whether pulling up moves the fighter up. If not, a pull straight up also walks to a side.</param>
    public static StickReading FromPull(Vector2 pull, float angle, float noXAngle, float noYAngle, bool canRise)
    {
        var isVertical = IsNear(angle, 270, noXAngle) || canRise && IsNear(angle, 90, noXAngle);
        var x = isVertical ? 0 : pull.x > 0 ? 1 : -1;
        var y = IsNear(angle, 270, 90 - noYAngle) ? -1 : IsNear(angle, 90, 90 - noYAngle) ? 1 : 0;
        return new StickReading(x, y);
    }

    private static bool IsNear(float angle, float middle, float maxDifference) => angle > middle - maxDifference && angle < middle + maxDifference;
}
