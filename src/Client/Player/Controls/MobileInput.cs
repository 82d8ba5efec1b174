using Client.Core;

namespace Client.Player;

/// <summary>The state of the on-screen jump button, and whether it can be used.</summary>
public sealed class MobileInput : SceneSingleton<MobileInput>
{
    /// <summary>False while the player aims with the fire stick.</summary>
    [NotCopied] public bool canUse = true;

    private double _jumpRestsUntil;

    [NotCopied] public bool JumpPressed { get; set; }

    public static float StickX => JoyStick.ins?.StickX ?? 0;

    public static float StickY => JoyStick.ins?.StickY ?? 0;

    private bool IsFree => canUse && Time.time >= _jumpRestsUntil;

    public void OnJumpPressed() => JumpPressed |= IsFree;

    public void OnJumpUnPressed() => JumpPressed &= !IsFree;

    /// <summary>The tutorial takes the button away for some seconds.</summary>
    public void GuideModeDisableJump(float disableTime)
    {
        if (!isActiveAndEnabled)
        {
            return; // No buttons on the screen, nothing to take away.
        }
        _jumpRestsUntil = Time.time + disableTime;
        JumpPressed = false;
    }
}
