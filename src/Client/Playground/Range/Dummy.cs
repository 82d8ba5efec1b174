using Client.Player;

namespace Client.Playground;

/// <summary>A target for attacks, which walks back when it was pushed away, and is revived after each death.</summary>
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
