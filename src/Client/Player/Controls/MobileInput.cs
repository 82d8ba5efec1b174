using Client.Core;

namespace Client.Player;

/// <summary>The state of the on-screen jump button, whether it can be used, and the position of the joystick.</summary>
public sealed class MobileInput : SceneSingleton<MobileInput>
{
    /// <summary>False while the player aims with the fire stick.</summary>
    [NotCloned] public bool canUse = true;

    private double _jumpDisabledUntil;

    [NotCloned] public bool JumpPressed { get; set; }

    public static float StickX => JoyStick.ins?.StickX ?? 0;

    public static float StickY => JoyStick.ins?.StickY ?? 0;

    private bool IsJumpEnabled => canUse && Time.time >= _jumpDisabledUntil;

    public void OnJumpPressed() => JumpPressed |= IsJumpEnabled;

    /// <summary>Releases the button, unless the player is aiming.</summary>
    public void OnJumpUnPressed() => JumpPressed &= !IsJumpEnabled;

    /// <summary>Called by the tutorial: disables the button for some seconds.</summary>
    public void GuideModeDisableJump(float disableTime)
    {
        if (!isActiveAndEnabled)
        {
            return; // There are no buttons on the screen.
        }
        _jumpDisabledUntil = Time.time + disableTime;
        JumpPressed = false;
    }
}
