namespace Client.Player;

/// <summary>Remembers how a new character stands, and can bring them back to that pose, however they lie.</summary>
public sealed class RestPose : ScriptBehaviour
{
    /// <summary>From the shoulder to the middle of the upper arm.</summary>
    private const float UpperArm = 0.15f;
    private const float ArmSpread = 0.45f;

    /// <summary>From the middle of a lower leg to the sole.</summary>
    private const float FootRoom = 0.25f;

    private Limb[] _rest = [];

    /// <summary>Where a body is, seen from the hip.</summary>
    private readonly record struct Limb(Vector3 Offset, Quaternion Turn);

    /// <summary>A way from the present pose to the upright one; call it with 0 to 1 and the place of the hip.</summary>
    public Action<float, Vector3> Straighten() => WayTo(_rest);

    /// <summary>The same with both arms in the air.</summary>
    public Action<float, Vector3> RaiseArms()
    {
        var pose = (Limb[])_rest.Clone();
        Raise(pose, PlayerRigidbodiesRoot.Type.AL, Vector3.left);
        Raise(pose, PlayerRigidbodiesRoot.Type.AR, Vector3.right);
        return WayTo(pose);
    }

    /// <summary>Where the hip is when the feet stand there.</summary>
    public Vector3 HipAbove(Vector3 ground) => ground + Vector3.up * (FootRoom - Lowest(_rest));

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

    /// <summary>At rest the arms point to the sides: each goes up as a whole, a little apart from the other as the viewer sees it.</summary>
    private static void Raise(Limb[] pose, PlayerRigidbodiesRoot.Type arm, Vector3 side)
    {
        var turn = Quaternion.FromToRotation(side, new Vector3(0, 1, -side.x * ArmSpread));
        var shoulder = pose[(int)arm].Offset - side * UpperArm;
        for (var i = (int)arm; i < (int)arm + 3; i++)
        {
            pose[i] = new Limb(shoulder + turn * (pose[i].Offset - shoulder), turn * pose[i].Turn);
        }
    }

    private Action<float, Vector3> WayTo(Limb[] pose)
    {
        var fighter = GetComponent<PlayerRootScript>()!;
        var now = Read(fighter);
        return (part, hip) =>
        {
            for (var i = 0; i < now.Length && fighter != null; i++)
            {
                var body = fighter.allRigidbodies[i];
                body.position = hip + Vector3.Lerp(now[i].Offset, pose[i].Offset, part);
                body.rotation = Quaternion.Slerp(now[i].Turn, pose[i].Turn, part);
            }
        };
    }

    private static float Lowest(Limb[] pose) => pose.Min(static limb => limb.Offset.y);

    private static Limb[] Read(PlayerRootScript fighter)
    {
        var hip = fighter.hipRig.position;
        return Array.ConvertAll(fighter.allRigidbodies, body => new Limb(body.position - hip, body.rotation));
    }
}
