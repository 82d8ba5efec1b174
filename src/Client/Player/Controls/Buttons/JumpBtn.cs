using Client.Core;
using Client.Data;

namespace Client.Player;

/// <summary>The on-screen jump button.</summary>
public sealed class JumpBtn : SceneSingleton<JumpBtn>
{
    public Button1? btn;

    /// <summary>Plays when it is pressed.</summary>
    public Animator? uiAni;

    /// <summary>Also releases the button, since a hidden button no longer receives the release.</summary>
    public static void HideJoyStick()
    {
        MobileInput.ins?.JumpPressed = false;
        ins?.gameObject.SetActive(false);
    }

    public static void ResumeJoyStick() => ins?.gameObject.SetActive(true);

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
            btn.m_UnClick.AddListener(static () => MobileInput.ins?.OnJumpUnPressed());
        }
    }
}
