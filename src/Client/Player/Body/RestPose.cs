namespace Client.Player;

/// <summary>Remembers how a new character stands, and can bring him back to that pose, however he lies.</summary>
public sealed class RestPose : ScriptBehaviour
{
    private Limb[] _rest = [];

    /// <summary>Where a body is, seen from the hip.</summary>
    private readonly record struct Limb(Vector3 Offset, Quaternion Turn);

    /// <summary>A way from the present pose to the upright one; call it with 0 to 1 and the place of the hip.</summary>
    public Action<float, Vector3> Straighten()
    {
        var who = GetComponent<PlayerRootScript>()!;
        var now = Read(who);
        return (part, hip) =>
        {
            for (var i = 0; i < now.Length && who != null; i++)
            {
                var body = who.allRigidbodies[i];
                body.position = hip + Vector3.Lerp(now[i].Offset, _rest[i].Offset, part);
                body.rotation = Quaternion.Slerp(now[i].Turn, _rest[i].Turn, part);
            }
        };
    }

    protected override void Awake() => _rest = Read(GetComponent<PlayerRootScript>()!);

    private static Limb[] Read(PlayerRootScript who)
    {
        var hip = who.hipRig.position;
        return Array.ConvertAll(who.allRigidbodies, body => new Limb(body.position - hip, body.rotation));
    }
}
