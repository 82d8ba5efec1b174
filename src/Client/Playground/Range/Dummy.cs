using Client.Player;

namespace Client.Playground;

/// <summary>A target for attacks, which always returns to its position.</summary>
internal sealed class Dummy : ScriptBehaviour
{
    private const float HomePosition = 3;

    private PlayerRootScript _fighter = null!;
    private float _position;

    protected override void Awake()
    {
        _fighter = GetComponent<PlayerRootScript>()!;
        gameObject.AddComponent<ReviveAfterDelay>();
        _position = transform.position.z;
    }

    protected override void FixedUpdate()
    {
        var away = _position - _fighter.hipRig.position.z;
        if (!_fighter.info.isNotAlive && _fighter.info.areOnTheTerrained && MathF.Abs(away) > HomePosition)
        {
            _fighter.Move(MathF.Sign(away));
        }
    }
}
