using System.Collections;
using Client.Core;

namespace Client.Player;

/// <summary>What the on-screen jump button asks for, and what keeps it from asking.</summary>
public sealed class MobileInput : SceneSingleton<MobileInput>
{
    /// <summary>False while the player aims with the fire stick.</summary>
    [NotCopied] public bool canUse = true;

    private Coroutine? _coroutineDisableJump;
    private bool _guideModeDisableJumpBtn;

    [NotCopied] public bool JumpPressed { get; set; }

    public static float StickX => JoyStick.ins?.StickX ?? 0;

    public static float StickY => JoyStick.ins?.StickY ?? 0;

    private bool IsFree => canUse && !_guideModeDisableJumpBtn;

    public void OnJumpPressed() => JumpPressed |= IsFree;

    public void OnJumpUnPressed() => JumpPressed &= !IsFree;

    /// <summary>The tutorial takes the button away for some seconds.</summary>
    public void GuideModeDisableJump(float disableTime)
    {
        if (!isActiveAndEnabled)
        {
            return; // No buttons on the screen, nothing to take away.
        }
        StopCoroutine(_coroutineDisableJump);
        _coroutineDisableJump = StartCoroutine(DisableJump(disableTime));
    }

    private IEnumerator DisableJump(float seconds)
    {
        _guideModeDisableJumpBtn = true;
        JumpPressed = false;
        yield return new WaitForSeconds(seconds);
        _guideModeDisableJumpBtn = false;
    }
}
