namespace Client.Player;

/// <summary>Remembers how a new character stands, and can bring them back to that pose, however they lie.</summary>
public sealed class RestPose : ScriptBehaviour
{
    private Limb[] _rest = [];

    /// <summary>Where a body is, seen from the hip.</summary>
    private readonly record struct Limb(Vector3 Offset, Quaternion Turn);

    /// <summary>A way from the present pose to the upright one; call it with 0 to 1 and the place of the hip.</summary>
    public Action<float, Vector3> Straighten()
    {
        var fighter = GetComponent<PlayerRootScript>()!;
        var now = Read(fighter);
        return (part, hip) =>
        {
            for (var i = 0; i < now.Length && fighter != null; i++)
            {
                var body = fighter.allRigidbodies[i];
                body.position = hip + Vector3.Lerp(now[i].Offset, _rest[i].Offset, part);
                body.rotation = Quaternion.Slerp(now[i].Turn, _rest[i].Turn, part);
            }
        };
    }

    /// <summary>Upright at once, at rest, on the spot.</summary>
    public void StandUp()
    {
        var fighter = GetComponent<PlayerRootScript>()!;
        var place = fighter.hipRig.position;
        // Whoever lay there needs room for their legs.
        var lying = place.y + Lowest(Read(fighter));
        Straighten()(1, new Vector3(0, Math.Max(place.y, lying - Lowest(_rest)), place.z));
        foreach (var body in fighter.allRigidbodies)
        {
            body.velocity = body.angularVelocity = Vector3.zero;
        }
    }

    protected override void Awake() => _rest = Read(GetComponent<PlayerRootScript>()!);

    private static float Lowest(Limb[] pose) => pose.Min(static limb => limb.Offset.y);

    private static Limb[] Read(PlayerRootScript fighter)
    {
        var hip = fighter.hipRig.position;
        return Array.ConvertAll(fighter.allRigidbodies, body => new Limb(body.position - hip, body.rotation));
    }
}
