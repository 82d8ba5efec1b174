using Client.Player;

namespace Client.Weapons;

/// <summary>Sticks to a character that was hit and keeps pushing them.</summary>
public sealed class AddForceToPlayer : ScriptBehaviour
{
    private const float PushDelay = 0.1f;
    private const float PushSpeed = 10;

    private PlayerRootScript? _target;
    /// <summary>The direction of the push.</summary>
    private Vector3 _force;
    private float _time;

    public void Init(PlayerRootScript target, Vector3 direction) => (_target, _force) = (target, direction);

    protected override void FixedUpdate()
    {
        _time += Time.fixedDeltaTime;
        if (_time <= PushDelay)
        {
            return;
        }
        _time = 0;
        if (_target != null)
        {
            BodyPush.AddImpulse(_target.rigTorso, _force * (PushSpeed * _target.rigTorso.mass));
        }
    }
}
