namespace Client.Weapons;

/// <summary>A ray that hits at the moment of the shot, without a flight.</summary>
public sealed class LaserRay : Shot
{
    private const float MaxLength = 700;

    /// <summary>The length of the last ray.</summary>
    public float Length { get; private set; }

    public override void Init(GameObject owner, Vector3 position, Vector3 direction)
    {
        base.Init(owner, position, direction);
        Length = MaxLength;
        // AimAndGetBeamStart sets normal, the direction of the ray. HitObject returns false if the object is no obstacle.
        foreach (var hit in ProjectileCast.CastRay(AimAndGetBeamStart(), normal, MaxLength, Physics.AllLayers))
        {
            if (!IsShooter(hit) && collisionChecker.HitObject(hit))
            {
                Length = Vector3.Distance(transform.position, hit.point);
                return;
            }
        }
    }
}
