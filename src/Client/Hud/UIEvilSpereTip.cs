using Client.Player;

namespace Client.Hud;

/// <summary>Reminds players to steer their soul when they leave it alone for a while.</summary>
public sealed class UIEvilSpereTip : ScriptBehaviour
{
    private const float Patience = 2;

    public GameObject m_Effect_tip = null!;

    private float _idle;

    protected override void Start() => m_Effect_tip.SetActive(false);

    protected override void Update()
    {
        var isIdle = JoyStick.SteersSoul && PlayerRootScript.self?.playerOpt.input is { X: 0, Y: 0, Jump: false };
        _idle = isIdle ? _idle + Time.deltaTime : 0;
        m_Effect_tip.SetActive(_idle >= Patience);
    }
}
