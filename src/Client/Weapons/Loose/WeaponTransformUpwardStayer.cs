namespace Client.Weapons;

/// <summary>Keeps a loose weapon upright and turns it slowly, so that players see that it can be taken.</summary>
public sealed class WeaponTransformUpwardStayer : ScriptBehaviour
{
    private const float SpinTorque = 50.0001f;

    /// <summary>Degrees; a larger tilt isn't corrected any faster.</summary>
    public float range = 2;

    /// <summary>Torque for each degree.</summary>
    public float rateForApply = 100;

    /// <summary>Turns the weapon about its up axis until its yaw is 0, instead of about its forward axis until it is upright.</summary>
    public bool torqueIsUp;
    public ForceMode forceMode = ForceMode.Acceleration;

    private Rigidbody? _body;
    private WeaponArmer? _weapon;

    protected override void Start() => (_body, _weapon) = (GetComponent<Rigidbody>(), GetComponent<WeaponArmer>());

    protected override void FixedUpdate()
    {
        if (_body == null)
        {
            return;
        }
        if (transform.up != Vector3.up)
        {
            var angles = transform.eulerAngles;
            var angle = torqueIsUp ? angles.y : angles.z;
            var correction = angle is > 0 and < 180 ? -Math.Min(angle, range) : Math.Min(MathF.Abs(angle - 360), range);
            _body.AddTorque((torqueIsUp ? transform.up : transform.forward) * (rateForApply * correction), forceMode);
        }
        if (_weapon.Alive() is { IsLying: true })
        {
            // Not by torque: some surfaces would stop it, and on others the weapon would glide away.
            _body.angularVelocity = _body.angularVelocity with { y = WeaponArmer.MaxLooseSpin };
        }
        else
        {
            _body.AddTorque(Vector3.up * SpinTorque, forceMode);
        }
    }
}
