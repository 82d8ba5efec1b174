namespace Client.MapEditor;

/// <summary>Turns a piece about the handle that stays where it is, and scales it by how far the other one is drawn.</summary>
/// <param name="end">The piece's own end at that handle, where it turns; null if the handle lies on it.</param>
public sealed class HandleDrag(Transform piece, Vector3 @fixed, Vector3 start, Vector3? end = null)
{
    private const float MaxScale = 4;

    /// <summary>A piece that one can't see can't be taken again.</summary>
    private const float MinScale = 0.1f;

    /// <summary>With the grid on, nearly straight becomes straight.</summary>
    private const float Straight = 45;
    private const float Pull = 4;

    /// <summary>With the grid on, what has been turned so far keeps its size, for nobody draws a perfect circle.</summary>
    private const float Turned = 10;
    private const float SameSize = 0.15f;

    private readonly Vector3 _pivot = end ?? @fixed;
    private readonly Vector3 _position = piece.position;
    private readonly Quaternion _rotation = piece.rotation;
    private readonly Vector3 _scale = piece.localScale;

    public Vector3 Fixed => @fixed;

    public void MoveTo(Transform piece, Vector3 finger, bool isStraightened)
    {
        var (before, now) = (start - @fixed, finger - @fixed);
        var factor = now.magnitude / before.magnitude;
        if (!float.IsFinite(factor) || factor == 0)
        {
            return;
        }
        var angle = Vector3.SignedAngle(before, now, Vector3.right);
        var tilt = (_rotation.eulerAngles.x + angle) % Straight;
        tilt -= Math.Abs(tilt) > Straight / 2 ? Math.Sign(tilt) * Straight : 0;
        var turn = Quaternion.AngleAxis(isStraightened && Math.Abs(tilt) < Pull ? angle - tilt : angle, Vector3.right);
        var keepsSize = isStraightened && Math.Abs(angle) > Turned && Math.Abs(factor - 1) < SameSize;
        piece.localScale = _scale * (keepsSize ? 1 : Math.Clamp(factor, MinScale, MaxScale));
        piece.SetPositionAndRotation(_pivot + turn * (_position - _pivot), turn * _rotation);
    }
}
