namespace Client.Player;

/// <summary>What a match knows about one character.</summary>
public sealed partial class PlayerInfo : ScriptBehaviour
{
    [NotCopied]
    public PlayerRootScript controller = null!;

    [NotCopied]
    public bool isNotAlive;

    /// <summary>The account's 64-bit id; below 0 for bots.</summary>
    [NotCopied]
    public long luuid;

    protected override void Awake() => controller = GetComponent<PlayerRootScript>()!;

    protected override void Start() => FindGroundSenses();
}
