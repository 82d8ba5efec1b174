using Client.Player;

namespace Client.Playground;

/// <summary>Stands there to be hit, and always goes back to its place.</summary>
internal sealed class Dummy : ScriptBehaviour
{
    private const float Home = 3;

    private PlayerRootScript _fighter = null!;
    private float _place;

    protected override void Awake()
    {
        _fighter = GetComponent<PlayerRootScript>()!;
        gameObject.AddComponent<ComesBack>();
        _place = transform.position.z;
    }

    protected override void FixedUpdate()
    {
        var away = _place - _fighter.hipRig.position.z;
        if (!_fighter.info.isNotAlive && _fighter.info.areOnTheTerrained && MathF.Abs(away) > Home)
        {
            _fighter.Move(MathF.Sign(away));
        }
    }
}
