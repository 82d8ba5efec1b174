using Client.Core;
using Client.Data;

namespace Client.Presentation;

/// <summary>Shakes the screen: cameras follow a body on a spring, and each shake gives this body a kick.</summary>
public sealed class ScreenShocker : SceneSingleton<ScreenShocker>
{
    /// <summary>At a lower time scale the game is in slow motion, where shakes are damped more.</summary>
    private const float SlowMotionThreshold = 0.95f;

    private Rigidbody _body = null!;
    private Vector3 _restPosition;

    /// <summary>The spring's angular frequency in radians a second; 0 without a spring.</summary>
    public float springSpeed = 55;

    /// <summary>The damping ratio: at 1 the body returns without overshooting.</summary>
    public float springDamping = 0.4f;

    /// <summary>The current displacement of the screen, in the plane of the level.</summary>
    public static Vector3 Offset => ins is { } shocker ? shocker.transform.position - shocker._restPosition : default;

    /// <summary>Does nothing where no camera can be shaken.</summary>
    public static void Shake(Vector3 dir) => ins?.PostShock(dir);

    /// <summary>A kick in the plane of the level, weaker while the last ones still go on.</summary>
    public void PostShock(Vector3 dir)
    {
        // The weakest computers do without shakes.
        if (DevConfig.CpuUseageType == CpuUseageType.Tie)
        {
            return;
        }
        var kick = dir * 5;
        var strength = kick.magnitude;
        kick.x = 0;
        kick = kick.normalized * strength;
        _body.AddForce(kick / Math.Max(1, 10 * _body.velocity.magnitude), ForceMode.VelocityChange);
    }

    protected override void Awake()
    {
        base.Awake();
        _body = GetComponent<Rigidbody>()!;
        _body.maxAngularVelocity = 10000;
        _restPosition = transform.position;
    }

    protected override void FixedUpdate()
    {
        if (Time.timeScale < SlowMotionThreshold)
        {
            _body.velocity *= 0.95f;
            _body.angularVelocity *= 0.95f;
        }
        _body.AddForce(
            (_restPosition - _body.position) * (springSpeed * springSpeed) - _body.velocity * (2 * springDamping * springSpeed),
            ForceMode.Acceleration);
        // Turns the body back to where the cameras look.
        var forward = transform.forward;
        _body.AddTorque(Vector3.Cross(forward, Vector3.right) * (Vector3.Angle(forward, Vector3.right) * 100000 * Time.fixedDeltaTime), ForceMode.Acceleration);
    }
}
