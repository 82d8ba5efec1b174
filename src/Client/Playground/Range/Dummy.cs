using Client.Player;

namespace Client.Playground;

/// <summary>Stands there to be hit. Some time after its death it gets up, as good as new, and goes back to its place.</summary>
internal sealed class Dummy : ScriptBehaviour
{
    private const float DeadFor = 2;
    private const float Home = 3;

    private PlayerRootScript _player = null!;
    private float _place;

    protected override void Awake()
    {
        _player = GetComponent<PlayerRootScript>()!;
        _place = transform.position.z;
    }

    protected override void FixedUpdate()
    {
        var health = _player.health;
        if (health.timeForDeath > DeadFor)
        {
            health.Revive();
        }
        var away = _place - _player.hipRig.position.z;
        if (!_player.info.isNotAlive && _player.info.areOnTheTerrained && MathF.Abs(away) > Home)
        {
            _player.Move(MathF.Sign(away));
        }
    }
}
