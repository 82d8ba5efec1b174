namespace Client.Player;

/// <summary>The state of one character in a match.</summary>
public sealed partial class PlayerInfo : ScriptBehaviour
{
    [NotCloned]
    public PlayerRootScript controller = null!;

    [NotCloned]
    public bool isNotAlive;

    /// <summary>The account's 64-bit id. Bots in rooms have one, too; characters without an account have a number below 0.</summary>
    [NotCloned]
    public long luuid;

    /// <summary>False while the fighter is invulnerable, for instance after respawning.</summary>
    public bool CanTakeDamage => !Invulnerability.IsHeld;

    [NotCloned]
    public Invulnerability Invulnerability { get; } = new();

    /// <summary>The player's seat in the room, from 1 on.</summary>
    [NotCloned]
    public int id_in_room;

    /// <summary>The number of the checkpoint where the runner comes back; -1 before the first.</summary>
    [NotCloned]
    public int parkour_revive_point_id = -1;

    /// <summary>The physics layer that the fighter's bodies are on.</summary>
    [NotCloned]
    public int layer;

    [NotCloned]
    public Color myColor = new Color32(230, 190, 0, 255);

    /// <summary>The color of effects around the fighter, such as the swing of a punch.</summary>
    [NotCloned]
    public Color myEffectColor = new Color32(255, 235, 4, 255);

    /// <summary>The id of the fighter's color.</summary>
    [NotCloned]
    public byte base_info_colorId = 1;

    /// <summary>Sets the account to which the character belongs.</summary>
    public void SetAccount(long id)
    {
        luuid = id;
        uuid = id.ToString(System.Globalization.CultureInfo.InvariantCulture);
    }

    protected override void Awake() => controller = GetComponent<PlayerRootScript>()!;

    protected override void Start() => AddGroundDetectors();
}
