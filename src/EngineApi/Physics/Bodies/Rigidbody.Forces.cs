using Jitter2.LinearMath;

namespace EngineApi;

/// <content>Forces, which are collected until the next step.</content>
public sealed partial class Rigidbody
{
    // Velocity changes by forces since the last step: the first two are spread over the next step, the others act at its start.
    private Vector3 _forceVelocity;
    private Vector3 _torqueVelocity;
    private Vector3 _impulseVelocity;
    private Vector3 _angularImpulseVelocity;

    /// <summary>Forces add up until the next physics step and act there.</summary>
    public void AddForce(Vector3 force, ForceMode mode = ForceMode.Force)
    {
        if (CanApplyForce(force))
        {
            switch (mode)
            {
                case ForceMode.Force:
                    _forceVelocity += force * (Time.fixedDeltaTime / _mass);
                    break;
                case ForceMode.Acceleration:
                    _forceVelocity += force * Time.fixedDeltaTime;
                    break;
                case ForceMode.Impulse:
                    _impulseVelocity += force / _mass;
                    break;
                case ForceMode.VelocityChange:
                    _impulseVelocity += force;
                    break;
            }
        }
    }

    public void AddForce(float x, float y, float z, ForceMode mode = ForceMode.Force) => AddForce(new Vector3(x, y, z), mode);

    public void AddRelativeForce(Vector3 force, ForceMode mode = ForceMode.Force) => AddForce(transform.rotation * force, mode);

    public void AddTorque(Vector3 torque, ForceMode mode = ForceMode.Force)
    {
        if (CanApplyForce(torque))
        {
            switch (mode)
            {
                case ForceMode.Force:
                    _torqueVelocity += DivideByInertia(torque) * Time.fixedDeltaTime;
                    break;
                case ForceMode.Acceleration:
                    _torqueVelocity += torque * Time.fixedDeltaTime;
                    break;
                case ForceMode.Impulse:
                    _angularImpulseVelocity += DivideByInertia(torque);
                    break;
                case ForceMode.VelocityChange:
                    _angularImpulseVelocity += torque;
                    break;
            }
        }
    }

    public void AddTorque(float x, float y, float z, ForceMode mode = ForceMode.Force) => AddTorque(new Vector3(x, y, z), mode);

    public void AddRelativeTorque(Vector3 torque, ForceMode mode = ForceMode.Force) => AddTorque(transform.rotation * torque, mode);

    /// <summary>Applies a force at a point in the world: away from the center of mass it also rotates the body.</summary>
    public void AddForceAtPosition(Vector3 force, Vector3 position, ForceMode mode = ForceMode.Force)
    {
        if (!CanApplyForce(force) || !FiniteCheck.Validate(position, "position", this))
        {
            return;
        }
        AddForce(force, mode);
        var torque = Vector3.Cross(position - worldCenterOfMass, force);
        switch (mode)
        {
            case ForceMode.Acceleration:
                AddTorque(torque * _mass, ForceMode.Force);
                break;
            case ForceMode.VelocityChange:
                AddTorque(torque * _mass, ForceMode.Impulse);
                break;
            default:
                AddTorque(torque, mode);
                break;
        }
    }

    /// <summary>
    /// Pushes the body away from a point, or toward it if the force is negative: with the full force at the point, and none at the radius.
    /// With a radius of 0, the full force acts everywhere.
    /// </summary>
    /// <param name="upwardsModifier">Pushes as if the explosion were lower by this distance, so that objects are thrown up.</param>
    public void AddExplosionForce(
        float explosionForce, Vector3 explosionPosition, float explosionRadius, float upwardsModifier = 0, ForceMode mode = ForceMode.Force)
    {
        if (libraryBody is null
            || !FiniteCheck.Validate(explosionForce + explosionRadius + upwardsModifier, "explosion", this)
            || !FiniteCheck.Validate(explosionPosition, "explosion", this))
        {
            return;
        }
        Module.Sync();
        var nearest = worldCenterOfMass;
        var distance = float.PositiveInfinity;
        foreach (var part in parts)
        {
            var point = Physics.queries.ClosestPoint(part, explosionPosition);
            var partDistance = (point - explosionPosition).magnitude;
            if (!part.isTrigger && partDistance < distance)
            {
                (nearest, distance) = (point, partDistance);
            }
        }
        if (float.IsInfinity(distance))
        {
            distance = (nearest - explosionPosition).magnitude;
        }
        if (explosionRadius > 0 && distance >= explosionRadius)
        {
            return;
        }
        if (distance < 1e-4f)
        {
            nearest = worldCenterOfMass;
        }
        var direction = (nearest - explosionPosition + Vector3.up * upwardsModifier).normalized;
        if (direction == Vector3.zero)
        {
            direction = Vector3.up;
        }
        var strength = explosionRadius > 0 ? explosionForce * (1 - distance / explosionRadius) : explosionForce;
        AddForceAtPosition(direction * strength, nearest, mode);
    }

    private bool CanApplyForce(Vector3 force) => FiniteCheck.Validate(force, "force", this) && libraryBody is not null && !_isKinematic;

    private Vector3 DivideByInertia(Vector3 torque)
    {
        SyncIfChanged();
        return JVector.Transform(torque.ToJitter(), libraryBody!.Data.InverseInertiaWorld).ToEngine();
    }

    private void ClearForces() => _forceVelocity = _torqueVelocity = _impulseVelocity = _angularImpulseVelocity = Vector3.zero;
}
