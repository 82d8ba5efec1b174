namespace EngineApi.Tests.PhysicsTests;

public sealed class JointTests : PhysicsTest
{
    [Fact]
    public void FixedJointToWorldHolds()
    {
        var body = Body<BoxCollider>(new Vector3(0, 5, 0));
        body.gameObject.AddComponent<FixedJoint>().anchor = new Vector3(0, 0, 0.5f);
        Steps(100);
        Assert.Equal(5, body.position.y, 1);

        Object.DestroyImmediate(body.GetComponent<FixedJoint>());
        Steps(20);
        Assert.True(body.position.y < 4.5f);
    }

    [Fact]
    public void JointOfCarriedBodyIsAnchoredOnRelease()
    {
        var ship = Body<BoxCollider>(new Vector3(0, -24, 0));
        ship.isKinematic = true;
        ship.gameObject.AddComponent<HingeJoint>();
        Steps(2);
        ship.transform.position = Vector3.zero;
        ship.isKinematic = false;
        Steps(50);
        Assert.Equal(0, ship.position.y, 0.05f);
    }

    [Theory]
    [InlineData(-31.1f)]
    [InlineData(0)]
    public void AngularLimitWorksWithEitherSign(float limit)
    {
        var hand = Body<SphereCollider>(Vector3.zero);
        hand.isKinematic = true;
        var weapon = Body<BoxCollider>(new Vector3(0, 0, 1));
        var joint = hand.gameObject.AddComponent<ConfigurableJoint>();
        joint.connectedBody = weapon;
        joint.xMotion = joint.yMotion = joint.zMotion = ConfigurableJointMotion.Locked;
        joint.angularXMotion = joint.angularYMotion = joint.angularZMotion = ConfigurableJointMotion.Limited;
        joint.lowAngularXLimit = joint.highAngularXLimit = joint.angularYLimit = joint.angularZLimit = limit;
        joint.anchor = Vector3.zero;
        Steps(200);
        // It hangs down as far as the joint allows.
        Assert.Equal(Math.Abs(limit), Quaternion.Angle(Quaternion.identity, weapon.rotation), 0.5f);
        Assert.Equal(1, weapon.position.magnitude, 0.02f);
    }

    [Fact]
    public void HingeJointRespectsLimitsAndAxis()
    {
        var door = Body<BoxCollider>(Vector3.zero);
        door.useGravity = false;
        var hinge = door.gameObject.AddComponent<HingeJoint>();
        (hinge.axis, hinge.useLimits, hinge.minAngle, hinge.maxAngle) = (Vector3.up, true, -10, 45);
        hinge.anchor = new Vector3(-0.5f, 0, 0);
        for (var i = 0; i < 60; i++)
        {
            door.AddTorque(new Vector3(3, 10, 0));
            Steps(1);
        }
        Assert.Equal(45, door.transform.eulerAngles.y, 1f);
        Assert.InRange(Quaternion.Angle(Quaternion.Euler(0, 45, 0), door.rotation), 0, 1);
    }

    [Fact]
    public void LimitsKeepRestPoseAfterReactivation()
    {
        var root = new GameObject("root");
        var upper = Body<BoxCollider>(Vector3.zero);
        upper.isKinematic = true;
        var lower = Body<BoxCollider>(new Vector3(0, -1, 0));
        upper.transform.SetParent(root.transform);
        lower.transform.SetParent(root.transform);
        var joint = lower.gameObject.AddComponent<ConeJoint>();
        (joint.connectedBody, joint.anchor, joint.axis, joint.coneAngle) = (upper, new Vector3(0, 0.5f, 0), Vector3.down, 30);
        void Push()
        {
            for (var i = 0; i < 60; i++)
            {
                lower.AddForce(new Vector3(0, 0, 200));
                Steps(1);
            }
        }
        Push();
        Assert.Equal(30, Quaternion.Angle(Quaternion.identity, lower.rotation), 3f);

        root.SetActive(false);
        Steps(1);
        root.SetActive(true);
        Push();
        Assert.Equal(30, Quaternion.Angle(Quaternion.identity, lower.rotation), 3f);
    }

    [Fact]
    public void JointIsDestroyedWithConnectedBody()
    {
        var still = Body<BoxCollider>(Vector3.zero);
        still.isKinematic = true;
        var hanging = Body<BoxCollider>(new Vector3(0, -1, 0));
        var joint = hanging.gameObject.AddComponent<FixedJoint>();
        joint.connectedBody = still;
        Steps(10);
        Assert.Equal(-1, hanging.position.y, 1);

        Object.Destroy(still.gameObject);
        Steps(10);
        Assert.True(joint == null);
        Assert.True(hanging.position.y < -1.1f);
    }
}
