namespace Client.MapEditor;

/// <summary>Rotates and scales a piece while one of its two handles is dragged. Angle and size are measured from the other handle.</summary>
/// <param name="piece">Only its pose at the start of the drag is read here.</param>
/// <param name="pivot">The point around which the piece turns. Null for the fixed handle.</param>
public sealed class RotateAndScaleDrag(Transform piece, Vector3 fixedHandle, Vector3 draggedHandle, Vector3? pivot = null)
{
    private const float MaxFactor = 4;

    /// <summary>One slip of the mouse mustn't make a piece too small to be seen and selected again.</summary>
    private const float MinFactor = 0.1f;

    /// <summary>With the grid on, angles close to a multiple of this snap to it.</summary>
    private const float SnapAngle = 45;
    private const float SnapTolerance = 4;

    /// <summary>
    /// With the grid on, a piece that is rotated by more than this ignores small changes of size, since players don't drag in a perfect circle.
    /// </summary>
    private const float RotationOnlyAngle = 10;
    private const float IgnoredScaleChange = 0.15f;

    private readonly Vector3 _pivot = pivot ?? fixedHandle;
    private readonly Vector3 _position = piece.position;
    private readonly Quaternion _rotation = piece.rotation;
    private readonly Vector3 _scale = piece.localScale;

    public Vector3 FixedHandle => fixedHandle;

    public void RotateAndScale(Transform piece, Vector3 pointer, bool isSnapping)
    {
        var (before, now) = (draggedHandle - fixedHandle, pointer - fixedHandle);
        var factor = now.magnitude / before.magnitude;
        if (!float.IsFinite(factor) || factor == 0)
        {
            return;
        }
        var angle = Vector3.SignedAngle(before, now, Vector3.right);
        var deviation = (_rotation.eulerAngles.x + angle) % SnapAngle;
        deviation -= Math.Abs(deviation) > SnapAngle / 2 ? Math.Sign(deviation) * SnapAngle : 0;
        var turn = Quaternion.AngleAxis(isSnapping && Math.Abs(deviation) < SnapTolerance ? angle - deviation : angle, Vector3.right);
        var keepsSize = isSnapping && Math.Abs(angle) > RotationOnlyAngle && Math.Abs(factor - 1) < IgnoredScaleChange;
        piece.localScale = _scale * (keepsSize ? 1 : Math.Clamp(factor, MinFactor, MaxFactor));
        piece.SetPositionAndRotation(_pivot + turn * (_position - _pivot), turn * _rotation);
    }
}
