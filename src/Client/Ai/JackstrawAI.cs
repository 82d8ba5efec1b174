using Client.Player;

namespace Client.Ai;

/// <summary>Brings the hub's training dummy back to its place when it has been knocked too far away.</summary>
public sealed class JackstrawAI : ScriptBehaviour
{
    private const float MinOffset = 0.5f;
    private const float MaxOffset = 10;

    private PlayerRootScript _controller = null!;
    private float _home;
    private bool _hasTriggerGoBack;

    protected override void Awake() => _controller = GetComponent<PlayerRootScript>()!;

    protected override void Start() => _home = _controller.rigTorso.position.z;

    protected override void Update()
    {
        var way = _controller.rigTorso.position.z - _home;
        _hasTriggerGoBack = Math.Abs(way) > (_hasTriggerGoBack ? MinOffset : MaxOffset);
        if (_hasTriggerGoBack && way > 0)
        {
            _controller.Right();
        }
        else if (_hasTriggerGoBack)
        {
            _controller.Left();
        }
    }
}
