namespace Client.Player;

/// <summary>The controls of a character that is played here: whoever steers it sets them in every frame.</summary>
public sealed class PlayerOpt : ScriptBehaviour
{
    /// <summary>Seconds for which a jump is remembered that can't come yet, as just before landing.</summary>
    private const float Memory = 0.12f;

    private bool _jumpWaits;
    private double _jumpEnds;
    private MoveInput _input;

    /// <summary>The player here has thrown a weapon, or raised the shield.</summary>
    public static event Action? SelfThrew;
    public static event Action? SelfRaisedShield;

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

    /// <summary>Where the fighter is told to aim; null leaves it as it is.</summary>
    [NotCopied]
    public Quaternion? aim
    {
        get;
        set
        {
            field = value;
            // What is thrown in the same moment goes there already.
            if (value is { } way && mController.aimTargetTransform != null)
            {
                mController.aimTargetTransform.rotation = way;
            }
        }
    }

    [NotCopied]
    public ShieldPause shieldPause { get; private set; } = null!;

    /// <summary>False while the fighter has to wait for the next one, or can't. One that is up stays so, and costs no other.</summary>
    public bool RaiseShield()
    {
        if (!mController.playerDefence.isDefence)
        {
            if (shieldPause.Left > 0 || !mController.StartupDefence())
            {
                return false;
            }
            shieldPause.Begin();
        }
        if (mController.IsLocal)
        {
            Guard.CallAll(SelfRaisedShield);
        }
        return true;
    }

    /// <summary>With empty hands nothing happens.</summary>
    public void ThrowWeapon()
    {
        var hadWeapon = mController.aggress.attachedArmed is not null;
        mController.aggress.ThrowWeapon();
        if (hadWeapon && mController.IsLocal)
        {
            Guard.CallAll(SelfThrew);
        }
    }

    /// <summary>Once in each physics step: the button is held, or was tapped since the last one.</summary>
    internal bool TakeJump()
    {
        var wanted = _jumpWaits;
        _jumpWaits = _input.Jump;
        return wanted;
    }

    /// <summary>The same for those who have to jump off something: one push of the stick up is one jump, too, and what can't come yet is remembered.</summary>
    internal bool WantsJump()
    {
        if (TakeJump() || StickY > 0 && !mController.hasJumped)
        {
            _jumpEnds = Time.time + Memory;
        }
        if (StickY != 0)
        {
            mController.hasJumped = StickY > 0;
        }
        return Time.time < _jumpEnds;
    }

    /// <summary>Taps that have had no effect yet have none any more.</summary>
    internal void ForgetTaps()
    {
        _jumpWaits = false;
        fire.ResetDragTime();
    }

    protected override void Awake()
    {
        mController = GetComponent<PlayerRootScript>()!;
        shieldPause = new ShieldPause();
    }

    protected override void Update() => shieldPause.Run(Time.deltaTime);
}
