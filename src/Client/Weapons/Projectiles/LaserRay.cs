namespace Client.Weapons;

/// <summary>A ray that hits in the moment of the shot, without a flight.</summary>
public sealed class LaserRay : Shot
{
    private const float Farthest = 700;

    /// <summary>The length of the last ray.</summary>
    public float Length { get; private set; }

    public override void Init(GameObject ownner, Vector3 position, Vector3 direction)
    {
        base.Init(ownner, position, direction);
        Length = Farthest;
        foreach (var hit in ProjectileCast.Line(BeginLine(), normal, Farthest, Physics.AllLayers))
        {
            if (!IsShooter(hit) && collisionChecker.HitObject(hit))
            {
                Length = Vector3.Distance(transform.position, hit.point);
                return;
            }
        }
    }
}
