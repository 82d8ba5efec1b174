namespace Client.Player;

/// <summary>The input of a character that this client controls. The player, a bot or a script sets it in each frame.</summary>
public sealed class PlayerOpt : ScriptBehaviour
{
    /// <summary>Seconds for which a jump is buffered that isn't possible yet, as just before landing.</summary>
    private const float JumpBufferSeconds = 0.12f;

    private bool _isJumpRequested;
    private double _jumpBufferEnd;
    private MoveInput _input;

    /// <summary>Raised when the local player has thrown a weapon.</summary>
    public static event Action? SelfThrew;
    /// <summary>Raised when the local player raises the shield, even if it is already up.</summary>
    public static event Action? SelfRaisedShield;

    [NotCloned]
    public PlayerRootScript mController = null!;

    [NotCloned]
    public MoveInput input
    {
        get => _input;
        set
        {
            _input = value;
            // A tap between two physics steps also counts.
            _isJumpRequested |= value.Jump;
        }
    }

    public float StickX => _input.X;

    public float StickY => _input.Y;

    /// <summary>The trigger for punches, swings and shots.</summary>
    public Trigger fire { get; } = new();

    /// <summary>Where the fighter should aim; null keeps the current aim.</summary>
    [NotCloned]
    public Quaternion? aim
    {
        get;
        set
        {
            field = value;
            // At once, so that a weapon thrown in the same moment goes there.
            if (value is { } direction && mController.aimTargetTransform != null)
            {
                mController.aimTargetTransform.rotation = direction;
            }
        }
    }

    [NotCloned]
    public ShieldCooldown shieldCooldown { get; private set; } = null!;

    /// <summary>Raises the shield; false if that isn't possible now. A shield that is already up stays, without a new cooldown.</summary>
    public bool RaiseShield()
    {
        if (!mController.playerDefence.isDefence)
        {
            if (shieldCooldown.Remaining > 0 || !mController.StartupDefence())
            {
                return false;
            }
            shieldCooldown.Start();
        }
        if (mController.IsLocalPlayer)
        {
            SafeInvoker.CallAll(SelfRaisedShield);
        }
        return true;
    }

    /// <summary>Throws the weapon in hand; does nothing without one.</summary>
    public void ThrowWeapon()
    {
        var hadWeapon = mController.aggress.attachedArmed is not null;
        mController.aggress.ThrowWeapon();
        if (hadWeapon && mController.IsLocalPlayer)
        {
            SafeInvoker.CallAll(SelfThrew);
        }
    }

    /// <summary>Called once per physics step: true if the jump button was down at any time since the last step.</summary>
    internal bool ConsumeJump()
    {
        var wanted = _isJumpRequested;
        _isJumpRequested = _input.Jump;
        return wanted;
    }

    /// <summary>
    /// Called once per physics step instead of <see cref="ConsumeJump"/> for fighters who don't fly. Holding the stick up counts as one jump
    /// (<see cref="PlayerRootScript.hasJumped"/>). Returns true while a jump is requested or buffered.
    /// </summary>
    internal bool UpdateJumpBuffer()
    {
        if (ConsumeJump() || StickY > 0 && !mController.hasJumped)
        {
            _jumpBufferEnd = Time.time + JumpBufferSeconds;
        }
        if (StickY != 0)
        {
            mController.hasJumped = StickY > 0;
        }
        return Time.time < _jumpBufferEnd;
    }

    /// <summary>Discards taps that have had no effect yet, and the time for which the fire button has been held.</summary>
    internal void ClearTaps()
    {
        _isJumpRequested = false;
        fire.ResetHeldTime();
    }

    protected override void Awake()
    {
        mController = GetComponent<PlayerRootScript>()!;
        shieldCooldown = new ShieldCooldown();
    }

    protected override void Update() => shieldCooldown.Run(Time.deltaTime);
}
