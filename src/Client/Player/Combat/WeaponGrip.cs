using Client.Weapons;

namespace Client.Player;

/// <summary>Lets a hand hold a weapon: it reaches for the weapon, is joined to it, and follows it to where the fighter aims.</summary>
internal sealed class WeaponGrip(ArmedForcesGun weapon, Rigidbody hand, Rigidbody chest, Transform aim)
{
    private const float Reach = 1;
    private const int MaxReachSteps = 20;

    /// <summary>Damps the rotation of a weapon that turns fast.</summary>
    private const float SpinDamping = 3;

    private readonly Rigidbody _body = weapon.GetComponent<Rigidbody>()!;
    private ConfigurableJoint? _joint;
    private int _reachSteps;

    /// <summary>One physics step.</summary>
    public void UpdateGrip(float dt)
    {
        if (_joint == null)
        {
            Grab(dt);
        }
        var target = aim.position + aim.forward * 0.05f;
        var pull = (target - _body.worldCenterOfMass) * (weapon.holdThisArmerNeededForceForV3Pos * dt * _body.mass);
        _body.AddForce(pull);
        // The counterforce: without it, fighters who stand still would be dragged along by their weapon.
        chest.AddForce(-pull);
        // The weapon's drag is only meant to steady it in the hand. Without this, the drag would slow down fighters in the air.
        _body.AddForce(chest.velocity * _body.drag, ForceMode.Acceleration);
        var (current, wanted) = (_body.transform.forward, weapon.GetHoldDirection(aim.forward));
        var turn = Vector3.Cross(current, wanted);
        if (!weapon.isSwinging)
        {
            // Without this the weapon would turn past the aim and back, and guns would miss.
            _body.angularVelocity /= 1 + SpinDamping * _body.angularVelocity.magnitude * dt;
            // A weapon that points straight backwards would hardly begin to turn.
            if (Vector3.Dot(current, wanted) < 0)
            {
                turn = turn.x < 0 ? Vector3.left : Vector3.right;
            }
        }
        _body.AddTorque(turn * (Vector3.Angle(current, wanted) * weapon.holdThisArmerNeededForceForV3Rot * dt), ForceMode.Acceleration);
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
        // Until the hand is joined to it, the weapon stays close to the fighter: reaching for a distant weapon would drag the fighter along.
        weapon.transform.SetPositionAndRotation(aim.position, aim.rotation);
        var offset = aim.position - hand.position;
        if (offset.magnitude > Reach && _reachSteps++ < MaxReachSteps)
        {
            hand.AddForce(offset * (50000 * dt), ForceMode.Acceleration);
            return;
        }
        if (weapon.transform.childCount > 0)
        {
            var grip = weapon.transform.GetChild(0);
            hand.transform.SetPositionAndRotation(grip.position, grip.rotation);
        }
        CreateJoint();
    }

    private void CreateJoint()
    {
        _joint = hand.gameObject.AddComponent<ConfigurableJoint>();
        _joint.xMotion = _joint.yMotion = _joint.zMotion = ConfigurableJointMotion.Locked;
        // A stiff wrist would spoil the aim: arms are as soft as strings.
        _joint.angularXMotion = _joint.angularYMotion = _joint.angularZMotion = ConfigurableJointMotion.Free;
        _joint.projectionMode = JointProjectionMode.PositionAndRotation;
        _joint.anchor = hand.transform.InverseTransformPoint(_body.position);
        // Otherwise, a status message that moves the hand before the joint takes effect would also move the joint away from the weapon's origin.
        _joint.autoConfigureConnectedAnchor = false;
        _joint.connectedBody = _body;
    }
}
