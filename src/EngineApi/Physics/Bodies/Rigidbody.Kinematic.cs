using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace EngineApi;

/// <content>Moves kinematic bodies continuously within the step, so that they push and carry others at their true speed.</content>
public sealed partial class Rigidbody
{
    /// <summary>A kinematic body that moves farther than this in one step was teleported, and pushes nothing on the way.</summary>
    private const float MaxStepDistance = 3;

    private int _versionAtSmoothingCheck;
    // Where a kinematic body was at the end of the last step.
    private Vector3 _lastPosition;
    private Quaternion _lastRotation;
    // Until its first step, the body is only being placed, which doesn't count as a movement.
    private bool _isNew;

    /// <summary>
    /// Finds out, at the end of each frame, whether the game moves a kinematic body in frames or in physics steps: only bodies that move in steps may be
    /// drawn between two of their positions.
    /// </summary>
    internal void EndFrame()
    {
        if (_isKinematic && _versionAtSmoothingCheck != transform.version)
        {
            _versionAtSmoothingCheck = transform.version;
            transform.isSmoothed = false;
        }
    }

    private void BeginKinematicStep(float dt)
    {
        if (_versionAtSmoothingCheck != transform.version)
        {
            _versionAtSmoothingCheck = transform.version;
            transform.isSmoothed = _interpolate;
        }
        ref var data = ref libraryBody!.Data;
        var (newPosition, newRotation) = (data.Position.ToEngine(), data.Orientation.ToEngine());
        var movement = newPosition - _lastPosition;
        var isMoved = !_isNew && (movement != Vector3.zero || newRotation != _lastRotation) && movement.sqrMagnitude < MaxStepDistance * MaxStepDistance;
        if (isMoved)
        {
            // Starts again from its last position, and makes the movement within the step.
            data.Position = _lastPosition.ToJitter();
            data.Orientation = _lastRotation.ToJitter();
            UpdateShapes();
        }
        velocityBeforeCollisions = isMoved ? movement / dt : Vector3.zero;
        libraryBody.Velocity = velocityBeforeCollisions.ToJitter();
        libraryBody.AngularVelocity = isMoved ? (GetRotationVector(_lastRotation, newRotation) / dt).ToJitter() : JVector.Zero;
        (_lastPosition, _lastRotation) = (newPosition, newRotation);
    }

    private void EndKinematicStep(ref RigidBodyData data)
    {
        // Sets the exact pose, without the rounding errors of the movement.
        data.Position = _lastPosition.ToJitter();
        data.Orientation = _lastRotation.ToJitter();
    }

    private static Vector3 GetRotationVector(Quaternion from, Quaternion to)
    {
        var turn = to * Quaternion.Inverse(from);
        var axis = new Vector3(turn.x, turn.y, turn.z) * (turn.w < 0 ? -1 : 1);
        var sine = axis.magnitude;
        return sine < 1e-6f ? axis * 2 : axis * (2 * MathF.Atan2(sine, Math.Abs(turn.w)) / sine);
    }
}
