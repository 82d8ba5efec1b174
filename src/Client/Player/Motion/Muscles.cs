using Client.Player;
using Type = Client.Player.PlayerRigidbodiesRoot.Type;

namespace PhysicsMisc;

/// <summary>
/// Turns limbs towards directions, the more slowly the closer they are, so that they don't swing too far, however strong the muscles are.
/// </summary>
internal sealed class Muscles(PlayerRootScript fighter)
{
    private Rigidbody _hip = null!;
    private Vector3 _forward;
    private Vector3 _right;
    private float _strength;

    /// <summary>Reads the directions from the hip. Returns false if the hip lies too flat, or if the muscles have no strength.</summary>
    /// <param name="tone">The strength of all muscles, from 0 to 1. Each movement also has a strength of its own.</param>
    public bool TryReadDirections(float tone)
    {
        _strength = tone;
        _hip = fighter.hipRig;
        var forward = _hip.transform.forward;
        forward.y = 0;
        _forward = forward.normalized;
        _right = Vector3.Cross(Vector3.up, _forward);
        return tone > 0 && forward.sqrMagnitude > 0.04f;
    }

    public Vector3 forward => _forward;

    /// <summary>Turns the thigh and the shin to angles in degrees: 0 is down, 90 forwards.</summary>
    public void MoveLeg(bool left, float thigh, float shin, float strength)
    {
        const float Speed = 18;
        TurnTowards(left ? Type.LL : Type.LR, Vector3.down, GetDirection(thigh, 0), Speed, strength);
        TurnTowards(left ? Type.KL : Type.KR, Vector3.down, GetDirection(shin, 0), Speed, strength);
    }

    /// <summary>Turns the upper arm and the forearm to angles in degrees: 0 is down, 90 forwards.</summary>
    public void MoveArm(bool left, float upperArm, float forearm, float outwards, float strength)
    {
        const float Speed = 20;
        var side = left ? -1 : 1;
        TurnTowards(left ? Type.AL : Type.AR, new Vector3(side, 0, 0), GetDirection(upperArm, outwards * side), Speed, strength);
        TurnTowards(left ? Type.EL : Type.ER, new Vector3(side, 0, 0), GetDirection(forearm, -8 * side), Speed, strength);
    }

    public void MoveTorsoAndHead(float lean)
    {
        TurnTowards(Type.T, Vector3.up, -GetDirection(-lean, 0), 10, 0.3f);
        TurnTowards(Type.H, Vector3.up, Vector3.up, 10, 0.2f);
        TurnTowards(Type.H, Vector3.forward, _forward, 10, 0.2f);
    }

    private Vector3 GetDirection(float degrees, float outwards)
    {
        var (sine, cosine) = MathF.SinCos(degrees * Mathf.Deg2Rad);
        var (sideSine, sideCosine) = MathF.SinCos(outwards * Mathf.Deg2Rad);
        return (_forward * sine - Vector3.up * cosine) * sideCosine + _right * sideSine;
    }

    private void TurnTowards(Type part, Vector3 axis, Vector3 direction, float speed, float strength)
    {
        var body = fighter.GetRigidbody(part)!;
        var currentDirection = body.transform.rotation * axis;
        var turn = Vector3.Cross(currentDirection, direction);
        var sine = turn.magnitude;
        turn = sine > 1e-4f ? turn * (MathF.Atan2(sine, Vector3.Dot(currentDirection, direction)) / sine) : Vector3.zero;
        var spin = body.angularVelocity - _hip.angularVelocity;
        spin -= currentDirection * Vector3.Dot(spin, currentDirection);
        body.AddTorque((turn * speed - spin) * (strength * _strength / Time.fixedDeltaTime), ForceMode.Acceleration);
    }
}
