using Client.Weapons;

namespace Client.Player;

/// <summary>How a hand holds a weapon: it reaches for it, is tied to it, and from then on follows it to where its owner aims.</summary>
internal sealed class WeaponGrip(ArmedForcesGun weapon, Rigidbody hand, Rigidbody chest, Transform aim)
{
    private const float Reach = 1;
    private const int LongestReach = 20;

    /// <summary>How much a weapon that turns fast is slowed down.</summary>
    private const float Brake = 3;

    private readonly Rigidbody _body = weapon.GetComponent<Rigidbody>()!;
    private ConfigurableJoint? _joint;
    private int _steps;

    /// <summary>One physics step.</summary>
    public void Hold(float dt)
    {
        if (_joint == null)
        {
            Grab(dt);
        }
        var target = aim.position + aim.forward * 0.05f;
        var pull = (target - _body.worldCenterOfMass) * (weapon.holdThisArmerNeededForceForV3Pos * dt * _body.mass);
        _body.AddForce(pull);
        // It pushes back, or fighters who stand still would be drawn along by what they hold.
        chest.AddForce(-pull);
        // Its drag calms it in their hands only. Through the air it would hold them back.
        _body.AddForce(chest.velocity * _body.drag, ForceMode.Acceleration);
        var (present, wanted) = (_body.transform.forward, weapon.HoldDirection(aim.forward));
        var turn = Vector3.Cross(present, wanted);
        if (!weapon.isSwinging)
        {
            // It would go past its aim and back, and guns would shoot there.
            _body.angularVelocity /= 1 + Brake * _body.angularVelocity.magnitude * dt;
            // What points straight backwards would hardly begin to turn.
            turn = Vector3.Dot(present, wanted) < 0 ? turn.x < 0 ? Vector3.left : Vector3.right : turn;
        }
        _body.AddTorque(turn * (Vector3.Angle(present, wanted) * weapon.holdThisArmerNeededForceForV3Rot * dt), ForceMode.Acceleration);
    }

    public void Release()
    {
        if (_joint != null)
        {
            Object.Destroy(_joint);
            _joint = null;
        }
    }

    private void Grab(float dt)
    {
        // Until both are tied it goes along with the aim: reaching far, the hand would tear its owner along.
        weapon.transform.SetPositionAndRotation(aim.position, aim.rotation);
        var way = aim.position - hand.position;
        if (way.magnitude > Reach && _steps++ < LongestReach)
        {
            hand.AddForce(way * (50000 * dt), ForceMode.Acceleration);
            return;
        }
        if (weapon.transform.childCount > 0)
        {
            var grip = weapon.transform.GetChild(0);
            hand.transform.SetPositionAndRotation(grip.position, grip.rotation);
        }
        Tie();
    }

    private void Tie()
    {
        _joint = hand.gameObject.AddComponent<ConfigurableJoint>();
        _joint.xMotion = _joint.yMotion = _joint.zMotion = ConfigurableJointMotion.Locked;
        // A stiff wrist would spoil the aim: arms are as soft as strings.
        _joint.angularXMotion = _joint.angularYMotion = _joint.angularZMotion = ConfigurableJointMotion.Free;
        _joint.projectionMode = JointProjectionMode.PositionAndRotation;
        _joint.anchor = hand.transform.InverseTransformPoint(_body.position);
        // Reports of its owner may move the hand away before the joint is built. It holds the weapon by its middle nevertheless.
        _joint.autoConfigureConnectedAnchor = false;
        _joint.connectedBody = _body;
    }
}
