using Client.Core;

namespace Client.Player;

/// <summary>The state of the on-screen jump button, and whether it can be used.</summary>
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

    public void OnJumpUnPressed() => JumpPressed &= !IsJumpEnabled;

    /// <summary>The tutorial takes the button away for some seconds.</summary>
    public void GuideModeDisableJump(float disableTime)
    {
        if (!isActiveAndEnabled)
        {
            return; // No buttons on the screen, nothing to take away.
        }
        _jumpDisabledUntil = Time.time + disableTime;
        JumpPressed = false;
    }
}
