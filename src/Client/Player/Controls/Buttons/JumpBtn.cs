using Client.Core;
using Client.Data;

namespace Client.Player;

/// <summary>The on-screen jump button.</summary>
public sealed class JumpBtn : SceneSingleton<JumpBtn>
{
    public Button1? btn;

    /// <summary>Plays when the button is pressed.</summary>
    public Animator? uiAni;

    /// <summary>Hides the button, and releases it: a hidden button doesn't notice that the finger is lifted.</summary>
    public static void HideJoyStick()
    {
        MobileInput.ins?.JumpPressed = false;
        ins?.gameObject.SetActive(false);
    }

    public static void ResumeJoyStick() => ins?.gameObject.SetActive(true);

    /// <summary>Animates the button, except on weak devices.</summary>
    public void OnJumpBtnClick()
    {
        if (uiAni != null && !DevConfig.MemoryOrCpuUseageTypeIsTie)
        {
            uiAni.Play("UIMovement");
        }
    }

    /// <summary>Releases the button.</summary>
    public void ResetJoyStick() => MobileInput.ins?.OnJumpUnPressed();

    protected override void Awake()
    {
        base.Awake();
        if (btn != null)
        {
            btn.onClick.AddListener(OnJumpBtnClick);
            btn.onClick.AddListener(static () => MobileInput.ins?.OnJumpPressed());
            // Also while the player aims: otherwise the fighter would go on jumping after both fingers are lifted.
            btn.m_UnClick.AddListener(static () => MobileInput.ins?.JumpPressed = false);
        }
    }
}
