using Client.Data;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Player;

/// <summary>The on-screen control for walking, jumping and crouching. It looks like a stick or like a directional pad.</summary>
public sealed class JoyStick : TouchStick<JoyStick>
{
    private const int DirectionalPadMode = 1;
    private const int StickMode = 2;
    private const int SegmentCount = 8;

    private static readonly Color s_glowColor = new(251 / 255f, 206 / 255f, 139 / 255f);

    /// <summary>Lights up on the side to which the stick is pulled.</summary>
    public Image? mImgBgEffect;

    /// <summary>The directional pad: first the segments that light up, clockwise from the bottom, then the parts that are always visible.</summary>
    public Image[] backgroundImage = [];

    /// <summary>The dead zone, as a part of the radius.</summary>
    public float criticalValue = 0.2f;
    /// <summary>For these two angles see <see cref="StickReading.FromPull"/>.</summary>
    public float noXAngle = 30;
    public float noYAngle = 30;

    /// <summary>The first is called on each press, the second on each release.</summary>
    public Action? OnJoyStickStartDelegate;
    public Action? OnJoyStickStopDelegate;

    /// <summary>A jump that was requested by something other than the stick.</summary>
    [NotCloned] public bool PCJumpPressed;

    private float _stickX;
    private float _stickY;

    /// <summary>The vertical direction of the last pull beyond the dead zone, even if the fighter couldn't go there.</summary>
    private int _pulledY;
    private float? _forcedX;
    /// <summary>If 1, pulling down in the air does nothing as long as the player has held the stick since leaving the ground.</summary>
    private int _dropMode = 1;
    private bool _isUsingStick;
    private bool _wasGrounded;
    private bool _isHeldSinceLeavingGround;

    public JoyStick() => FixedBackGround = true;

    public bool mIsDown { get; private set; }

    /// <summary>-1 left, 1 right.</summary>
    public float StickX => _forcedX ?? _stickX;

    /// <summary>1 up, -1 down. After a push up it may stay 1 when the stick is let go.</summary>
    public float StickY => _stickY;

    /// <summary>The character walks by itself, whatever the player presses.</summary>
    internal bool OverridesKeys => _forcedX is not null;

    /// <summary>Flying fighters need no ground, and neither do the souls of dead ones.</summary>
    private static bool CanFly => PlayerRootScript.self is not { flyAble: false, info.isNotAlive: false };

    /// <summary>Players who still hold the stick when they leave the ground don't want to go down at once.</summary>
    private bool IgnoresPullDown => _isHeldSinceLeavingGround && _dropMode == 1;

    /// <summary>Walks by itself until <see cref="StopForceX"/>.</summary>
    public void ForceMoveX(float x) => _forcedX = x;

    public void StopForceX() => _forcedX = null;

    /// <summary>Applies the look that the player has chosen.</summary>
    public void SyncFromSettings() => setMode(Preferences.GetInt("OperationSetting") == StickMode ? StickMode : DirectionalPadMode);

    public void SyncDropMode() => _dropMode = Preferences.GetInt("OperationDrop", 1);

    /// <summary>1 for the directional pad, 2 for the stick.</summary>
    public void setMode(int mode)
    {
        _isUsingStick = mode == StickMode || mode != DirectionalPadMode && _isUsingStick;
        LightSegments(default);
        for (var i = SegmentCount; i < backgroundImage.Length; i++)
        {
            backgroundImage[i].enabled = !_isUsingStick;
        }
        foreach (var image in new[] { mImgBg, mImgBgEffect, mImgCenter })
        {
            if (image != null)
            {
                image.enabled = _isUsingStick;
            }
        }
    }

    public override void OnPointerDown(PointerEventData eventData)
    {
        if (uiCamera == null)
        {
            return;
        }
        OnJoyStickStartDelegate?.Invoke();
        MoveToFinger(eventData);
        mIsDown = true;
        OnDrag(eventData);
    }

    public override void OnDrag(PointerEventData eventData)
    {
        if (uiCamera == null)
        {
            return;
        }
        var pull = GetOffset(transform, eventData);
        var angle = GetAngle(pull);
        var strength = Math.Min(1, pull.magnitude / mRadius);
        MoveKnob(mImgCenter, pull);
        ShowGlow(strength, angle);
        if (strength <= criticalValue)
        {
            _stickX = 0;
            _stickY = Math.Max(0, _stickY);
        }
        else
        {
            var reading = StickReading.FromPull(pull, angle, noXAngle, noYAngle, canRise: CanFly || DevConfig.EnableJump);
            _stickX = reading.X;
            _pulledY = reading.Y;
            _stickY = IsBlocked(reading.Y) ? 0 : reading.Y;
        }
        if (!_isUsingStick)
        {
            LightSegments(new StickReading((int)_stickX, _pulledY));
        }
    }

    public override void OnPointerUp(PointerEventData? eventData) => ResetJoyStick();

    /// <summary>Releases the stick.</summary>
    public void ResetJoyStick()
    {
        OnJoyStickStopDelegate?.Invoke();
        MoveKnob(mImgCenter, Vector2.zero);
        ShowGlow(0, 0);
        _stickX = 0;
        _stickY = Math.Max(0, _stickY);
        mIsDown = false;
        LightSegments(default);
    }

    protected override void Awake()
    {
        base.Awake();
        setMode(Preferences.GetInt("OperationSetting") == DirectionalPadMode ? DirectionalPadMode : StickMode);
        DevConfig.EnableJump = Preferences.GetInt("EnableJump") == 1;
    }

    protected override void Start()
    {
        base.Start();
        SyncDropMode();
    }

    protected override void Update()
    {
        if (PlayerRootScript.self is not { } fighter)
        {
            return;
        }
        var isGrounded = fighter.info.areOnTheTerrained;
        if (!isGrounded && IgnoresPullDown && !CanFly)
        {
            _stickY = 0;
        }
        if (isGrounded || !mIsDown)
        {
            _isHeldSinceLeavingGround = false;
        }
        else if (_wasGrounded)
        {
            _isHeldSinceLeavingGround = true;
        }
        _wasGrounded = isGrounded;
    }

    private bool IsBlocked(int y) =>
        !CanFly && (y > 0 ? !DevConfig.EnableJump : y < 0 && IgnoresPullDown && !PlayerRootScript.self!.info.areOnTheTerrained);

    private void ShowGlow(float strength, float angle)
    {
        if (mImgBgEffect != null)
        {
            mImgBgEffect.color = s_glowColor with { a = strength };
            mImgBgEffect.transform.localRotation = Quaternion.Euler(0, 0, angle);
        }
    }

    private void LightSegments(StickReading side)
    {
        for (var i = 0; i < SegmentCount && i < backgroundImage.Length; i++)
        {
            backgroundImage[i].enabled = IsLit(i, side);
        }
    }

    // Between two directions both segments light up, with the corner between them.
    private static bool IsLit(int segment, StickReading side) => side switch
    {
        (0, 0) => false,
        (0, var y) => segment == (y > 0 ? 4 : 0),
        (-1, 0) => segment == 2,
        (1, 0) => segment == 6,
        (-1, var y) => y > 0 ? segment is 2 or 3 or 4 : segment is 0 or 1 or 2,
        (_, var y) => y > 0 ? segment is 4 or 5 or 6 : segment is 6 or 7 or 0,
    };
}
