namespace Client.Player;

/// <summary>Finds the character's rigid bodies by their type.</summary>
public sealed class PlayerRigidbodiesRoot : ScriptBehaviour
{
    /// <summary>The object below a character that holds its bodies, in the order of <see cref="Type"/>.</summary>
    public const string HolderName = "Rigidbodies";

    /// <summary>
    /// Head, neck, left upper arm, forearm and hand, the same on the right, torso, hip, left thigh and lower leg, and on the right. The numbers are also sent
    /// over the network.
    /// </summary>
    public enum Type
    {
        H = 0,
        N = 1,
        AL = 2,
        EL = 3,
        HL = 4,
        AR = 5,
        ER = 6,
        HR = 7,
        T = 8,
        Hip = 9,
        LL = 10,
        KL = 11,
        LR = 12,
        KR = 13,
        Max = 14,
    }

    /// <summary>If the template lists none, these are all bodies below the holder.</summary>
    public Rigidbody[] rigidies = [];

    [NotCloned]
    public GameObject[]? gameObjectes;

    public Rigidbody? GetRigidbody(Type type) => GetRigidbody((int)type);

    public Rigidbody? GetRigidbody(int type) => type is >= 0 and < (int)Type.Max && type < rigidies.Length ? rigidies[type] : null;

    protected override void Awake()
    {
        if (rigidies.Length == 0 && transform.Find(HolderName) is { } holder)
        {
            rigidies = holder.GetComponentsInChildren<Rigidbody>(true);
        }
        if (rigidies.Length > 0)
        {
            gameObjectes = Array.ConvertAll(rigidies, static body => body.gameObject);
        }
        foreach (var body in rigidies)
        {
            // The limbs pass through each other, or they would get tangled.
            body.collisionGroup = GetInstanceID();
        }
    }
}
