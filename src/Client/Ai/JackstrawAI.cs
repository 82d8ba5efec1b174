using Client.Player;

namespace Client.Ai;

/// <summary>Brings the hub's training dummy back to its place when it has been knocked too far away.</summary>
public sealed class JackstrawAI : ScriptBehaviour
{
    private const float minOffset = 0.5f;
    private const float maxOffset = 10;

    private PlayerRootScript controller = null!;
    private float _home;
    private bool hasTriggerGoBack;

    protected override void Awake() => controller = GetComponent<PlayerRootScript>()!;

    protected override void Start() => _home = controller.rigTorso.position.z;

    protected override void Update()
    {
        var way = controller.rigTorso.position.z - _home;
        hasTriggerGoBack = Math.Abs(way) > (hasTriggerGoBack ? minOffset : maxOffset);
        if (hasTriggerGoBack && way > 0)
        {
            controller.Right();
        }
        else if (hasTriggerGoBack)
        {
            controller.Left();
        }
    }
}
