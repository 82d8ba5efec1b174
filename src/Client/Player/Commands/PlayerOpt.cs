namespace Client.Player;

/// <summary>The controls of a character that is played here: whoever steers it sets them in every frame.</summary>
public sealed class PlayerOpt : ScriptBehaviour
{
    private bool _jumpWaits;
    private MoveInput _input;

    [NotCopied]
    public PlayerRootScript mController = null!;

    [NotCopied]
    public MoveInput input
    {
        get => _input;
        set
        {
            _input = value;
            // A tap between two physics steps counts too.
            _jumpWaits |= value.Jump;
        }
    }

    public float StickX => _input.X;

    public float StickY => _input.Y;

    /// <summary>Punches, swings and shoots.</summary>
    public Trigger fire { get; } = new();

    /// <summary>Where he is told to aim; null leaves it as it is.</summary>
    [NotCopied]
    public Quaternion? aim { get; set; }

    [NotCopied]
    public ShieldPause shieldPause { get; private set; } = null!;

    /// <summary>False while he has to wait for the next one, or can't.</summary>
    public bool RaiseShield()
    {
        if (shieldPause.Left > 0 || !mController.StartupDefence())
        {
            return false;
        }
        shieldPause.Begin();
        return true;
    }

    internal bool TakeJump()
    {
        var wanted = _jumpWaits;
        _jumpWaits = _input.Jump;
        return wanted;
    }

    protected override void Awake()
    {
        mController = GetComponent<PlayerRootScript>()!;
        shieldPause = new ShieldPause();
    }

    protected override void Update() => shieldPause.Run(Time.deltaTime);
}
