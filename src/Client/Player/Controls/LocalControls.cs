using Client.Data;
using Client.Weapons;

namespace Client.Player;

/// <summary>Passes the input from keyboard, mouse and on-screen controls to the local player's character.</summary>
[ExecutionOrder(ExecutionOrderAttribute.BeforeSteps)]
public sealed class LocalControls : ScriptBehaviour
{
    /// <summary>Presses of keys and mouse buttons count as already held for this time: there is no need to find out whether the player aims or taps.</summary>
    private const float InitialHoldSeconds = 0.6f;

    /// <summary>The highest count of remaining ammunition that is shown: more numbers would distract in a fight.</summary>
    private const int LowAmmoCount = 3;

    private readonly MouseAim _mouse = new();
    private PlayerRootScript _fighter = null!;
    private bool _isFiring;
    private int _lastShotsLeft;

    protected override void Awake() => _fighter = GetComponent<PlayerRootScript>()!;

    /// <summary>Releases all controls when the player no longer controls the character.</summary>
    protected override void OnDisable()
    {
        _fighter.playerOpt.input = default;
        _fighter.playerOpt.fire.Cancel();
        _isFiring = false;
    }

    protected override void Update()
    {
        KeyMap.DropQueuedPresses();
        _mouse.Refresh();
        var controls = _fighter.playerOpt;
        controls.input = ReadMovement();
        // With the on-screen stick, each jump needs a new push. In the air its StickY is 0 even while it is pushed up, so a push only ends when no finger is
        // on the stick (mIsDown).
        _fighter.hasJumped &= JoyStick.ins is { mIsDown: true };
        if (_mouse.IsForFight)
        {
            Aim(_fighter);
            ReadFire(_fighter);
        }
        else if (!_mouse.KeepsStickAim)
        {
            // A finger walks with the on-screen stick. With an old aim, the fighter would turn back to it after each run.
            controls.aim = FireJoyStick.GetForwardRotationAim(_fighter.isLookRightNow);
        }
        if (KeyMap.WasPressed(PlayerAction.Throw))
        {
            controls.ThrowWeapon();
        }
        if (KeyMap.WasPressed(PlayerAction.Shield) && !controls.RaiseShield())
        {
            ShowCooldown(controls.shieldCooldown.Remaining);
        }
        ShowLowAmmo();
    }

    /// <summary>Shows the cooldown over the fighter: the on-screen button counts it down, but a keyboard can't.</summary>
    private void ShowCooldown(float seconds)
    {
        if (seconds > 0 && !_fighter.info.isNotAlive && !_fighter.flyAble)
        {
            _fighter.GetComponentInChildren<HeadWord>(true)?.ShowNumber("🛡", (int)Math.Ceiling(seconds));
        }
    }

    /// <summary>Shows the remaining ammunition over the fighter: the on-screen stick shows it, but players with a keyboard don't see that.</summary>
    private void ShowLowAmmo()
    {
        var weapon = _fighter.aggress.attachedArmed;
        var remaining = weapon is null ? int.MaxValue : _fighter.aggress.bulletNumLeft;
        if (remaining < _lastShotsLeft && remaining <= LowAmmoCount && FireJoyStick.ins is not { isActiveAndEnabled: true })
        {
            _fighter.GetComponentInChildren<HeadWord>(true)?.ShowNumber(weapon!.isGun ? "🎯" : "⚔", remaining);
        }
        _lastShotsLeft = remaining;
    }

    private static MoveInput ReadMovement()
    {
        var x = (KeyMap.IsHeld(PlayerAction.Right) ? 1f : 0) - (KeyMap.IsHeld(PlayerAction.Left) ? 1 : 0);
        var y = KeyMap.IsHeld(PlayerAction.Crouch) ? -1f : 0;
        var jumps = KeyMap.IsHeld(PlayerAction.Jump);
        if (JoyStick.ins is { } stick)
        {
            x = x == 0 || stick.OverridesKeys ? stick.StickX : x;
            y = y == 0 && (stick.mIsDown || stick.StickY < 0) ? stick.StickY : y;
            jumps |= stick.PCJumpPressed;
        }
        if (MobileInput.ins is { JumpPressed: true } button)
        {
            jumps = true;
            // If enabled, the button keeps jumping until it is released.
            button.JumpPressed = DevConfig.EnableMultiJump;
        }
        return new MoveInput(x, y, jumps);
    }

    private void Aim(PlayerRootScript fighter)
    {
        if (KeyMap.WasPressed(PlayerAction.Fire) && !Input.GetMouseButton(0))
        {
            _mouse.SwitchToKeys();
        }
        if (_mouse.KeepsStickAim)
        {
            return;
        }
        var direction = _mouse.IsInUse ? MouseAim.GetOffset(fighter.rigTorso.position) : Vector3.zero;
        fighter.playerOpt.aim = direction != Vector3.zero ? Aiming.FromDirection(-direction.z, direction.y) : KeyAim.GetAim(fighter);
    }

    private void ReadFire(PlayerRootScript fighter)
    {
        var trigger = fighter.playerOpt.fire;
        if (KeyMap.WasPressed(PlayerAction.Fire))
        {
            // Drops an empty weapon.
            fighter.aggress.CheckBullet();
            trigger.Press(InitialHoldSeconds);
            _isFiring = true;
        }
        if (_isFiring && (!KeyMap.IsHeld(PlayerAction.Fire) || fighter.aggress.attachedArmed is { enableMultiShoot: false }))
        {
            // Single-shot weapons fire on release, so their button counts as released at once.
            trigger.Release();
            fighter.aggress.FirePressUp();
            _isFiring = false;
        }
    }
}
