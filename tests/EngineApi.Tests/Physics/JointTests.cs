/*
 * Checks joints between two bodies or between a body and the world: what they hold, how far their
 * limits let them turn, and when they are anchored or destroyed. The tests set up a joint, let
 * gravity, torque or force work against it for many steps, and then compare the pose with the
 * limit. Where a body is joined to a kinematic one, that one stays in place and serves as the
 * fixed reference.
 */
namespace EngineApi.Tests.PhysicsTests;

public sealed class JointTests : PhysicsTest
{
    [Fact]
    public void FixedJointToWorldHoldsUntilDestroyed()
    {
        var body = AddBody<BoxCollider>(new Vector3(0, 5, 0));
        // Without a connected body the joint holds on to the world.
        body.gameObject.AddComponent<FixedJoint>().anchor = new Vector3(0, 0, 0.5f);
        RunSteps(100);
        Assert.Equal(5, body.position.y, 1);

        Object.DestroyImmediate(body.GetComponent<FixedJoint>());
        RunSteps(20);
        Assert.True(body.position.y < 4.5f);
    }

    [Fact]
    public void JointIsAnchoredWhenBodyStopsBeingKinematic()
    {
        var ship = AddBody<BoxCollider>(new Vector3(0, -24, 0));
        ship.isKinematic = true;
        ship.gameObject.AddComponent<HingeJoint>();
        RunSteps(2);
        ship.transform.position = Vector3.zero;
        ship.isKinematic = false;
        RunSteps(50);
        // The joint was added at y = -24. Had it kept that anchor, it would pull the ship back
        // down; it has to hold the place where the ship was released.
        Assert.Equal(0, ship.position.y, 0.05f);
    }

    [Theory]
    [InlineData(-31.1f)]
    [InlineData(0)]
    public void NegativeAndZeroAngularLimitsWork(float limit)
    {
        var hand = AddBody<SphereCollider>(Vector3.zero);
        hand.isKinematic = true;
        var weapon = AddBody<BoxCollider>(new Vector3(0, 0, 1));
        var joint = hand.gameObject.AddComponent<ConfigurableJoint>();
        joint.connectedBody = weapon;
        joint.xMotion = joint.yMotion = joint.zMotion = ConfigurableJointMotion.Locked;
        joint.angularXMotion = joint.angularYMotion = joint.angularZMotion = ConfigurableJointMotion.Limited;
        // Low and high get the same value, even a negative one, so the size of the limit has to
        // count and not its sign.
        joint.lowAngularXLimit = joint.highAngularXLimit = joint.angularYLimit = joint.angularZLimit = limit;
        joint.anchor = Vector3.zero;
        RunSteps(200);
        // It hangs down as far as the joint allows.
        Assert.Equal(Math.Abs(limit), Quaternion.Angle(Quaternion.identity, weapon.rotation), 0.5f);
        // The weapon may turn about the hand but not slip away from it, so its distance stays 1.
        Assert.Equal(1, weapon.position.magnitude, 0.02f);
    }

    [Fact]
    public void HingeJointRespectsLimitsAndAxis()
    {
        var door = AddBody<BoxCollider>(Vector3.zero);
        door.useGravity = false;
        var hinge = door.gameObject.AddComponent<HingeJoint>();
        hinge.axis = Vector3.up;
        hinge.useLimits = true;
        hinge.minAngle = -10;
        hinge.maxAngle = 45;
        hinge.anchor = new Vector3(-0.5f, 0, 0);
        for (var i = 0; i < 60; i++)
        {
            // The part about x works against the hinge, which only allows turning about y.
            door.AddTorque(new Vector3(3, 10, 0));
            RunSteps(1);
        }
        Assert.Equal(45, door.transform.eulerAngles.y, 1f);
        // The angle about y alone would not show a tilt, so this compares the whole rotation.
        Assert.InRange(Quaternion.Angle(Quaternion.Euler(0, 45, 0), door.rotation), 0, 1);
    }

    [Fact]
    public void JointKeepsRestRotationAfterReactivation()
    {
        var root = new GameObject("root");
        var upper = AddBody<BoxCollider>(Vector3.zero);
        upper.isKinematic = true;
        var lower = AddBody<BoxCollider>(new Vector3(0, -1, 0));
        upper.transform.SetParent(root.transform);
        lower.transform.SetParent(root.transform);
        var joint = lower.gameObject.AddComponent<ConeJoint>();
        joint.connectedBody = upper;
        joint.anchor = new Vector3(0, 0.5f, 0);
        joint.axis = Vector3.down;
        joint.coneAngle = 30;
        void Push()
        {
            for (var i = 0; i < 60; i++)
            {
                lower.AddForce(new Vector3(0, 0, 200));
                RunSteps(1);
            }
        }
        Push();
        Assert.Equal(30, Quaternion.Angle(Quaternion.identity, lower.rotation), 3f);

        // Switched off while the lower body is tilted by about 30 degrees. If the joint took this
        // pose as its new rest, the second push could reach about 60.
        root.SetActive(false);
        RunSteps(1);
        root.SetActive(true);
        Push();
        Assert.Equal(30, Quaternion.Angle(Quaternion.identity, lower.rotation), 3f);
    }

    [Fact]
    public void JointIsDestroyedWithConnectedBody()
    {
        var kinematicBody = AddBody<BoxCollider>(Vector3.zero);
        kinematicBody.isKinematic = true;
        var hanging = AddBody<BoxCollider>(new Vector3(0, -1, 0));
        var joint = hanging.gameObject.AddComponent<FixedJoint>();
        joint.connectedBody = kinematicBody;
        RunSteps(10);
        Assert.Equal(-1, hanging.position.y, 1);

        Object.Destroy(kinematicBody.gameObject);
        RunSteps(10);
        // The joint sits on the hanging body, which still exists, yet it must go together with the
        // body it was connected to.
        Assert.True(joint == null);
        Assert.True(hanging.position.y < -1.1f);
    }
}
