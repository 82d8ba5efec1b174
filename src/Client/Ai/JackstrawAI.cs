using Client.Player;

namespace Client.Ai;

/// <summary>Brings the hub's training dummy back to its place when it has been knocked too far away.</summary>
public sealed class JackstrawAI : ScriptBehaviour
{
    private const float MinOffset = 0.5f;
    private const float MaxOffset = 10;

    private PlayerRootScript _fighter = null!;
    private float _home;
    private bool _hasTriggerGoBack;

    protected override void Awake() => _fighter = GetComponent<PlayerRootScript>()!;

    protected override void Start() => _home = _fighter.rigTorso.position.z;

    protected override void Update()
    {
        var way = _fighter.rigTorso.position.z - _home;
        _hasTriggerGoBack = Math.Abs(way) > (_hasTriggerGoBack ? MinOffset : MaxOffset);
        if (_hasTriggerGoBack && way > 0)
        {
            _fighter.Right();
        }
        else if (_hasTriggerGoBack)
        {
            _fighter.Left();
        }
    }
}
