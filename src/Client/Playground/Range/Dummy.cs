using Client.Player;

namespace Client.Playground;

/// <summary>Stands there to be hit, and always goes back to its place.</summary>
internal sealed class Dummy : ScriptBehaviour
{
    private const float Home = 3;

    private PlayerRootScript _player = null!;
    private float _place;

    protected override void Awake()
    {
        _player = GetComponent<PlayerRootScript>()!;
        gameObject.AddComponent<ComesBack>();
        _place = transform.position.z;
    }

    protected override void FixedUpdate()
    {
        var away = _place - _player.hipRig.position.z;
        if (!_player.info.isNotAlive && _player.info.areOnTheTerrained && MathF.Abs(away) > Home)
        {
            _player.Move(MathF.Sign(away));
        }
    }
}
