/*
 * Turns touches on the fire stick into the fire input and the aim of the player's fighter. A press
 * starts the input, and while it lasts Update writes the aim each frame, from the angle and the
 * middle test that Pull last read in OnDrag. The release ends the input, and cancels it if EndPull
 * says so. The weapon in hand decides the icon, the bullet count and whether a release can cancel.
 * A press must be followed by OnPointerUp or ResetJoyStick, since it blocks the shield, throw and
 * jump controls until then.
 */
using System.Globalization;
using Client.Core;
using Client.Player;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Weapons;

/// <summary>The on-screen stick that punches, swings and shoots. Its knob shows which of these it would do.</summary>
public sealed class FireJoyStick : AimStick<FireJoyStick>
{
    /// <summary>
    /// From 9999 remaining shots on, the count is shown as endless.
    /// </summary>
    private const int MaxCountedShots = 9998;

    /// <summary>The knob's icons for fists, melee weapons, single shots and automatic weapons.</summary>
    public Image? mImgPunch;
    public Image? mImgWeaponClose;
    public Image? mImgWeaponSingle;
    public Image? mImgWeaponMulti;

    /// <summary>Shows how many shots remain, and how many a new weapon has.</summary>
    public GameObject? BulletNumObj;
    public Text? LeftNum;
    public Text? TotalNum;

    /// <summary>The radius of the middle, in which the stick aims straight ahead.</summary>
    public float fireForwardArea = 30;
    /// <summary>Shown while the finger is outside of the middle, despite the name.</summary>
    public Image? mImgCancelFire;

    /// <summary>
    /// The count last written to the texts, which change only when it does. (-1, -1) also stands
    /// for no weapon.
    /// </summary>
    private (int Remaining, int Total) _shown = (-1, -1);

    /// <summary>Seconds for which the stick is held, or was held before its release. An attack resets it to 0, except with automatic weapons.</summary>
    public float DragTime => Player?.playerOpt.fire.HeldTime ?? 0;

    /// <summary>True while the stick aims straight ahead.</summary>
    public bool IsFireForward => isForward;

    protected override float MiddleRadius => fireForwardArea;

    protected override Image? OutsideMark => mImgCancelFire;

    /// <summary>
    /// With fists, melee and automatic weapons this is false, so Pull returns before it touches the
    /// cancel marks, and EndPull reports no cancel.
    /// </summary>
    protected override bool ActsOnRelease => Player?.aggress.attachedArmed is { isGun: true, enableMultiShoot: false };

    private Image?[] Icons => [mImgPunch, mImgWeaponClose, mImgWeaponSingle, mImgWeaponMulti];

    public void ResetDragTime() => Player?.playerOpt.fire.ResetHeldTime();

    public static Quaternion GetForwardRotationAim(bool isLookingRight) => Aiming.FromAngle(isLookingRight ? 0 : 180);

    public void SetBulletVisible(bool visible) => BulletNumObj.Alive()?.SetActive(visible);

    public void SetBulletNum(int leftNum, int totalNum)
    {
        if (LeftNum != null && TotalNum != null)
        {
            var isEndless = leftNum > MaxCountedShots;
            LeftNum.text = isEndless ? Language.Translate("无限") : leftNum.ToString(CultureInfo.InvariantCulture);
            TotalNum.text = isEndless ? "" : "/" + totalNum.ToString(CultureInfo.InvariantCulture);
        }
    }

    public override void OnPointerDown(PointerEventData eventData)
    {
        if (uiCamera == null)
        {
            return;
        }
        Player?.aggress.CheckBullet();
        SetOtherControlsUsable(false);
        ChooseIcon();
        Press(eventData);
        Player?.playerOpt.fire.Press();
        // Reads the angle and the middle at once, so that the next Update doesn't aim by the
        // previous touch.
        OnDrag(eventData);
    }

    public override void OnDrag(PointerEventData eventData)
    {
        if (uiCamera != null)
        {
            // The result isn't needed, as EndPull decides about the cancel at the release.
            Pull(eventData, out var pull);
            MoveIcons(pull);
        }
    }

    public override void OnPointerUp(PointerEventData? eventData)
    {
        if (uiCamera == null)
        {
            return;
        }
        SetOtherControlsUsable(true);
        MoveIcons(Vector2.zero);
        var isCanceled = EndPull(eventData);
        if (Player is not { } fighter)
        {
            // Without a fighter, only the stick and the other controls are reset.
            return;
        }
        fighter.playerOpt.fire.Release();
        fighter.aggress.FirePressUp();
        if (isCanceled)
        {
            fighter.playerOpt.fire.Cancel();
        }
    }

    /// <summary>Releases the stick without a shot.</summary>
    public void ResetJoyStick()
    {
        SetOtherControlsUsable(true);
        MoveIcons(Vector2.zero);
        Release();
        Player?.playerOpt.fire.Cancel();
        SetBulletVisible(false);
        // With a weapon in hand, the next Update sees a difference and shows the count again.
        _shown = (-1, -1);
    }

    protected override void Start()
    {
        base.Start();
        foreach (var icon in Icons)
        {
            if (icon != null)
            {
                icon.rectTransform.sizeDelta = Vector2.one * (2 * fireForwardArea);
            }
        }
        ChooseIcon();
    }

    protected override void Update()
    {
        ChooseIcon();
        UpdateBulletCount();
        if (IsDown && Player is { } fighter)
        {
            // In the middle the finger's angle is ignored: the aim is 0 or 180 degrees, by the
            // side the fighter faces. A fighter with flyAble follows the finger even there.
            fighter.playerOpt.aim = isForward && !fighter.flyAble ? GetForwardRotationAim(fighter.isLookRightNow) : rotationAim;
        }
    }

    private static void SetOtherControlsUsable(bool usable)
    {
        if (BlockJoystick.ins is { } shield)
        {
            shield.canUse = usable;
        }
        if (ThrowJoyStick.ins is { } thrower)
        {
            thrower.canUse = usable;
        }
        if (MobileInput.ins is { } jumpButton)
        {
            jumpButton.canUse = usable;
        }
    }

    private void ChooseIcon()
    {
        // The order matters: a weapon that is no gun gets the melee icon even if enableMultiShoot
        // is set.
        var wanted = Player?.aggress.attachedArmed switch
        {
            null => mImgPunch,
            { isGun: false } => mImgWeaponClose,
            { enableMultiShoot: true } => mImgWeaponMulti,
            _ => mImgWeaponSingle,
        };
        if (mImgCenter == wanted)
        {
            return;
        }
        mImgCenter = wanted;
        foreach (var icon in Icons)
        {
            Show(icon, icon == wanted);
        }
        // If the weapon changes during a press, Pull may no longer update the cancel marks, so
        // they would stay visible.
        if (IsDown && wanted != mImgWeaponSingle)
        {
            HideCancelControls();
        }
    }

    private void UpdateBulletCount()
    {
        var weapon = Player?.aggress.attachedArmed;
        var count = weapon is null ? (-1, -1) : (Player!.aggress.bulletNumLeft, weapon.armrNumberOfbulletStartup);
        if (count != _shown)
        {
            _shown = count;
            SetBulletVisible(weapon is not null);
            SetBulletNum(count.Item1, count.Item2);
        }
    }

    private void MoveIcons(Vector2 pull)
    {
        // The hidden icons move too, so that one chosen during a drag appears under the finger.
        foreach (var icon in Icons)
        {
            MoveKnob(icon, pull);
        }
    }
}
