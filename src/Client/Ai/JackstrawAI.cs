using Client.Player;

namespace Client.Ai;

/// <summary>
/// Makes the hub's training dummy walk home when it has been knocked too far away. If a player stands in its way, it passes through
/// them after a moment. Otherwise the two would push against each other, and the player couldn't reach the portal behind the dummy.
/// </summary>
public sealed class JackstrawAI : ScriptBehaviour
{
    private const float MinOffset = 0.5f;
    private const float MaxOffset = 10;

    /// <summary>The distance at which a player blocks the dummy.</summary>
    private const float BlockDistance = 1;

    /// <summary>Seconds until the dummy passes through a player who blocks it.</summary>
    private const float PassThroughDelay = 0.6f;

    private PlayerRootScript _fighter = null!;
    private float _home;
    private bool _isWalkingHome;
    private float _blockedTime;
    private bool _passesThrough;

    protected override void Awake() => _fighter = GetComponent<PlayerRootScript>()!;

    protected override void Start() => _home = _fighter.rigTorso.position.z;

    protected override void Update()
    {
        var offset = _fighter.rigTorso.position.z - _home;
        _isWalkingHome = Math.Abs(offset) > (_isWalkingHome ? MinOffset : MaxOffset);
        _fighter.info.stepStatus = 0;
        if (_isWalkingHome && offset > 0)
        {
            _fighter.Right();
        }
        else if (_isWalkingHome)
        {
            _fighter.Left();
        }
        if (PlayerRootScript.self is { } player)
        {
            UpdatePassThrough(player, (_fighter.rigTorso.position.z - player.rigTorso.position.z) * Math.Sign(offset));
        }
    }

    /// <param name="ahead">How far the player is ahead of the dummy on its way home; negative when they are behind it.</param>
    private void UpdatePassThrough(PlayerRootScript player, float ahead)
    {
        if (Math.Abs(ahead) > BlockDistance)
        {
            _blockedTime = 0;
        }
        else if (_isWalkingHome && ahead > 0)
        {
            _blockedTime += Time.deltaTime;
        }
        if (_passesThrough == _blockedTime > PassThroughDelay)
        {
            return;
        }
        _passesThrough = !_passesThrough;
        foreach (var part in GetComponentsInChildren<Collider>())
        {
            foreach (var limb in player.GetComponentsInChildren<Collider>())
            {
                Physics.IgnoreCollision(part, limb, _passesThrough);
            }
        }
    }
}
