using Client.Player;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Weapons;

/// <summary>The on-screen stick that throws the weapon in hand; without a weapon it hides.</summary>
public sealed class ThrowJoyStick : AimStick<ThrowJoyStick>
{
    private static readonly Color s_faintColor = new(1, 1, 1, 0.42f);

    public Image? mImgTouch;
    public float throwForwardArea = 35;

    /// <summary>How many degrees upwards a throw straight ahead goes.</summary>
    public float throwForwardUpAngle = 8;
    /// <summary>Shown while the finger is outside of the middle, despite the name.</summary>
    public Image? mImgCancelThrow;

    /// <summary>In the tutorial, only throws between the first two angles are accepted; they all go at the third.</summary>
    private (float From, float To, float Target)? _tutorialAngles;

    /// <summary>False while the fire stick is held: then this one doesn't aim.</summary>
    [NotCloned] public bool canUse { get; set; } = true;

    [NotCloned] public float DragTime { get; private set; }

    /// <summary>True while the stick aims straight ahead.</summary>
    public bool IsThrowForward { get; private set; }

    protected override float MiddleRadius => throwForwardArea;

    protected override Image? OutsideMark => mImgCancelThrow;

    /// <summary>True with a weapon in hand.</summary>
    protected override bool ActsOnRelease => Player?.aggress.attachedArmed is not null;

    /// <summary>Hides the stick, and releases it: a hidden stick doesn't notice that the finger is lifted.</summary>
    public static void HideJoyStick()
    {
        ins?.ResetJoyStick();
        ins?.gameObject.SetActive(false);
    }

    public static void ResumeJoyStick()
    {
        if (ins is { } stick)
        {
            stick.gameObject.SetActive(true);
            stick.resetImage();
        }
    }

    public void ResetDragTime() => DragTime = 0;

    public Quaternion GetForwardRotationAim(bool isLookingRight) => Aiming.FromAngle(isLookingRight ? throwForwardUpAngle : 180 - throwForwardUpAngle);

    public void resetImage() => MoveKnob(mImgCenter, Vector2.zero);

    public void SetGuideForceMoveAngle(float from, float to, float target)
    {
        _tutorialAngles = (from, to, target);
        ShowKnob(false);
    }

    public void StopGuideForceMoveAngle()
    {
        _tutorialAngles = null;
        ShowKnob(true);
        Player?.SetThrowAimerColor(s_faintColor);
    }

    public override void OnPointerDown(PointerEventData eventData)
    {
        if (uiCamera == null)
        {
            return;
        }
        DragTime = 0;
        Press(eventData);
        OnDrag(eventData);
        if (_tutorialAngles is not null)
        {
            ShowKnob(true);
            Base.Events.ins.FireLua("ui", "guide_ThrowJoyStickPointDown");
        }
    }

    public override void OnDrag(PointerEventData eventData)
    {
        if (uiCamera == null || !canUse)
        {
            return;
        }
        var isCanceled = Pull(eventData, out var pull);
        MoveKnob(mImgCenter, pull);
        IsThrowForward = isForward && ActsOnRelease;
        Player?.SetThrowAimerVisible(ActsOnRelease && !isCanceled);
        if (_tutorialAngles is { } guide)
        {
            var isInRange = guide.From < mAngle && mAngle < guide.To;
            if (isInRange)
            {
                IsThrowForward = false;
                rotationAim = Aiming.FromAngle(guide.Target);
            }
            Player?.SetThrowAimerColor(isInRange ? Color.green : s_faintColor);
        }
    }

    public override void OnPointerUp(PointerEventData? eventData)
    {
        if (uiCamera == null)
        {
            return;
        }
        resetImage();
        var isRefused = EndPull(eventData);
        if (_tutorialAngles is { } guide)
        {
            ShowKnob(false);
            Base.Events.ins.FireLua("ui", "guide_ThrowJoyStickPointUp");
            isRefused |= mAngle < guide.From || mAngle > guide.To;
        }
        if (!isRefused && ActsOnRelease)
        {
            Player!.playerOpt.ThrowWeapon();
        }
        Player?.SetThrowAimerVisible(false);
    }

    /// <summary>Releases the stick without a throw.</summary>
    public void ResetJoyStick()
    {
        resetImage();
        Release();
        Player?.SetThrowAimerVisible(false);
    }

    protected override void Update()
    {
        // Without a weapon in hand there is nothing to throw.
        ShowImages(ActsOnRelease);
        if (!ActsOnRelease || !IsDown)
        {
            return;
        }
        DragTime += Time.deltaTime;
        if (FireJoyStick.ins is not { IsDown: true } && Player is { } fighter)
        {
            fighter.playerOpt.aim = IsThrowForward ? GetForwardRotationAim(fighter.isLookRightNow) : rotationAim;
        }
    }

    private void ShowImages(bool visible)
    {
        if (mImgBg == null || mImgBg.gameObject.activeSelf == visible)
        {
            return;
        }
        Show(mImgBg, visible);
        Show(mImgCenter, visible);
        Show(mImgTouch, visible);
        if (!visible && IsDown)
        {
            HideCancelControls();
        }
    }

    private void ShowKnob(bool visible)
    {
        if (mImgCenter != null)
        {
            mImgCenter.enabled = visible;
        }
    }
}
