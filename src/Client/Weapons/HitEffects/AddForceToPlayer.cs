/*
 * Once Init has set a target, FixedUpdate gives its torso an impulse each time the interval has
 * passed.
 */
using Client.Player;

namespace Client.Weapons;

/// <summary>Keeps pushing the character that a projectile has hit.</summary>
public sealed class AddForceToPlayer : ScriptBehaviour
{
    private const float PushInterval = 0.1f;
    private const float PushSpeed = 10;

    private PlayerRootScript? _target;
    private Vector3 _direction;
    private float _time;

    public void Init(PlayerRootScript target, Vector3 direction) => (_target, _direction) = (target, direction);

    protected override void FixedUpdate()
    {
        _time += Time.fixedDeltaTime;
        if (_time <= PushInterval)
        {
            return;
        }
        // Drops the excess, so the interval is rounded up to whole physics steps.
        _time = 0;
        if (_target != null)
        {
            // Multiplying by the mass makes the change in speed the same for light and heavy
            // torsos.
            BodyPush.AddImpulse(_target.rigTorso, _direction * (PushSpeed * _target.rigTorso.mass));
        }
    }
}
