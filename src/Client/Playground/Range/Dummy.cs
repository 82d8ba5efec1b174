using Client.Player;

namespace Client.Playground;

/// <summary>A target for attacks, which always returns to its position.</summary>
internal sealed class Dummy : ScriptBehaviour
{
    private const float MaxHomeDistance = 3;

    private PlayerRootScript _fighter = null!;
    private float _homeZ;

    protected override void Awake()
    {
        _fighter = GetComponent<PlayerRootScript>()!;
        gameObject.AddComponent<ReviveAfterDelay>();
        _homeZ = transform.position.z;
    }

    protected override void FixedUpdate()
    {
        var homeOffset = _homeZ - _fighter.hipRig.position.z;
        if (!_fighter.info.isNotAlive && _fighter.info.areOnTheTerrained && MathF.Abs(homeOffset) > MaxHomeDistance)
        {
            _fighter.Move(MathF.Sign(homeOffset));
        }
    }
}
