using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace EngineApi;

/// <content>How a body that the game moves goes its way within the step, so that it pushes and carries others with its true speed.</content>
public sealed partial class Rigidbody
{
    /// <summary>A kinematic body that goes farther than this in one step has jumped and pushes nobody on the way.</summary>
    private const float LongestStep = 3;

    private int _frameVersion;
    // Where a kinematic body was at the end of the last step.
    private Vector3 _lastPosition;
    private Quaternion _lastRotation;
    // Until its first step it is only put in its place, and hasn't gone there.
    private bool _isNew;

    /// <summary>
    /// Only what moves in steps may be drawn between them. Whether the game moves a kinematic body in steps or in frames is seen by
    /// looking at the end of each frame.
    /// </summary>
    internal void EndFrame()
    {
        if (_isKinematic && _frameVersion != transform.version)
        {
            _frameVersion = transform.version;
            transform.isSmoothed = false;
        }
    }

    private void BeginKinematicStep(float dt)
    {
        if (_frameVersion != transform.version)
        {
            _frameVersion = transform.version;
            transform.isSmoothed = _interpolate;
        }
        ref var data = ref solid!.Data;
        var (place, turn) = (data.Position.ToEngine(), data.Orientation.ToEngine());
        var way = place - _lastPosition;
        var isMoved = !_isNew && (way != Vector3.zero || turn != _lastRotation) && way.sqrMagnitude < LongestStep * LongestStep;
        if (isMoved)
        {
            // It goes the way from its last place again, now within the step.
            data.Position = _lastPosition.ToJitter();
            data.Orientation = _lastRotation.ToJitter();
            UpdateShapes();
        }
        velocityBefore = isMoved ? way / dt : Vector3.zero;
        solid.Velocity = velocityBefore.ToJitter();
        solid.AngularVelocity = isMoved ? (TurnBetween(_lastRotation, turn) / dt).ToJitter() : JVector.Zero;
        (_lastPosition, _lastRotation) = (place, turn);
    }

    private void EndKinematicStep(ref RigidBodyData data)
    {
        // The exact place, without the rounding of the way.
        data.Position = _lastPosition.ToJitter();
        data.Orientation = _lastRotation.ToJitter();
    }

    private static Vector3 TurnBetween(Quaternion from, Quaternion to)
    {
        var turn = to * Quaternion.Inverse(from);
        var axis = new Vector3(turn.x, turn.y, turn.z) * (turn.w < 0 ? -1 : 1);
        var sine = axis.magnitude;
        return sine < 1e-6f ? axis * 2 : axis * (2 * MathF.Atan2(sine, Math.Abs(turn.w)) / sine);
    }
}
