/*
 * Checks how rigid bodies and the character controller move: forces, sleeping, frozen axes,
 * kinematic bodies, teleports, centers of mass and invalid input. A test builds a small scene with
 * the inherited helpers, advances it with RunSteps and compares positions or velocities with
 * values worked out by hand. Those values rest on a step of 0.02 s and a gravity of 20 downwards,
 * so one step of free fall adds 0.4 to the speed and 50 steps are one second. A change of either
 * setting shifts many of the expected numbers.
 */
namespace EngineApi.Tests.PhysicsTests;

public sealed class BodyTests : PhysicsTest
{
    [Fact]
    public void CharacterControllerSlidesAlongObstacles()
    {
        AddFloor();
        AddBox(new Vector3(3, 1, 0), new Vector3(1, 0.2f, 20), "bar");
        var walker = new GameObject("walker") { transform = { position = new Vector3(0, 3, 0) } }.AddComponent<CharacterController>();
        // SimpleMove with no velocity lets the walker sink until it returns true on the ground.
        // The limit of 100 keeps a walker that never lands from hanging the test; the height check
        // below then fails instead.
        for (var i = 0; i < 100 && !walker.SimpleMove(Vector3.zero); i++)
        {
            RunSteps(1);
        }
        Assert.Equal(1, walker.transform.position.y, 0.05f);

        // The bar touches the capsule between its round ends, where it is widest.
        Assert.Equal(CollisionFlags.Sides, walker.Move(new Vector3(5, 0, 5)));
        // The near face of the bar is at x = 3 - 0.5 = 2.5, and the capsule's radius of 0.5 stops
        // its center at 2. The bar runs along z, so that part of the move is made in full.
        Assert.Equal((2, 5), (walker.transform.position.x, walker.transform.position.z), Near);
        Assert.Equal(CollisionFlags.None, walker.Move(new Vector3(-2, 0, 0)));

        static bool Near((float X, float Z) a, (float X, float Z) b) => Math.Abs(a.X - b.X) < 0.05f && Math.Abs(a.Z - b.Z) < 0.05f;
    }

    [Fact]
    public void BodyFallsAndSleepsOnFloor()
    {
        AddFloor();
        var body = AddBody<BoxCollider>(new Vector3(0, 3, 0));
        RunSteps(10);
        // 10 steps of 0.4 each give a speed of 4; the lower bound leaves room for a little drag.
        Assert.InRange(body.velocity.y, -4.01f, -3.9f);

        RunSteps(190);
        // The box has a half height of 0.5, so it rests with its center near 0.5. The range allows
        // it to sink in slightly.
        Assert.InRange(body.position.y, 0.47f, 0.51f);
        Assert.True(body.IsSleeping());
    }

    /// <summary>
    /// Both forces add up to 50 on a mass of 2. Force gives 50 / 2 * 0.02 = 0.5, Impulse 50 / 2 =
    /// 25, VelocityChange 50, and Acceleration 50 * 0.02 = 1.
    /// </summary>
    [Theory]
    [InlineData(ForceMode.Force, 0.5f)]
    [InlineData(ForceMode.Impulse, 25)]
    [InlineData(ForceMode.VelocityChange, 50)]
    [InlineData(ForceMode.Acceleration, 1)]
    public void AddForceActsInNextStep(ForceMode mode, float expected)
    {
        var body = AddBody<SphereCollider>(Vector3.zero);
        body.useGravity = false;
        body.mass = 2;
        body.AddForce(new Vector3(0, 0, 20), mode);
        body.AddForce(new Vector3(0, 0, 30), mode);
        // Forces are collected until the step, so the velocity is still untouched here.
        Assert.Equal(0, body.velocity.z);

        RunSteps(1);
        Assert.Equal(expected, body.velocity.z, 3);
        // A second step without new forces must not change the speed, which shows that the
        // collected force was used up by the first.
        RunSteps(1);
        Assert.Equal(expected, body.velocity.z, 3);
    }

    [Fact]
    public void FrozenAxesDontMove()
    {
        AddFloor();
        var body = AddBody<SphereCollider>(new Vector3(0, 2, 0));
        body.constraints = RigidbodyConstraints.FreezePositionX | RigidbodyConstraints.FreezeRotationY;
        body.AddForce(new Vector3(500, 0, 100));
        body.AddTorque(new Vector3(0, 100, 0));
        // The turned box stands in the ball's way along z, so the contact pushes it sideways and
        // tries to spin it. The frozen axes must withstand contacts as well as the direct force
        // and torque.
        AddBox(new Vector3(0.3f, 0.5f, 2), new Vector3(1, 1, 1)).transform.rotation = Quaternion.Euler(0, 30, 0);
        RunSteps(100);
        // Compared without tolerance: a frozen axis may not drift by even a rounding error.
        Assert.Equal(0, body.position.x);
        Assert.Equal(0, body.angularVelocity.y);
        Assert.True(body.position.z > 0.5f);
    }

    /// <summary>Friction moves no ball out of the plane.</summary>
    [Fact]
    public void PlanarBallsStayInTheirPlane()
    {
        AddBox(new Vector3(0, -14, 0), new Vector3(10, 4, 60));
        // The top of the ground is at -14 + 2 = -12. Balls are 1.7 apart with a diameter of 1.4,
        // so they start without touching, and slightly different heights and speeds make them land
        // at different moments.
        var balls = Enumerable.Range(0, 24).Select(i => AddBody<SphereCollider>(new Vector3(0, -10 - i * 0.01f, i * 1.7f - 20))).ToArray();
        for (var i = 0; i < balls.Length; i++)
        {
            balls[i].constraints = RigidbodyConstraints.FreezePositionX | RigidbodyConstraints.FreezeRotationY | RigidbodyConstraints.FreezeRotationZ;
            balls[i].velocity = new Vector3(0, -10 - i * 0.2f, 2);
            balls[i].angularDrag = 0.4f;
            balls[i].GetComponent<SphereCollider>()!.radius = 0.7f;
        }
        RunSteps(100);
        Assert.Equal(0, Debug.errorCount);
        Assert.All(balls, ball => Assert.Equal(0, ball.position.x));
    }

    /// <summary>Like a held gun between the legs of a character that freezes at this moment: no push can free the gun.</summary>
    [Fact]
    public void SqueezedPlanarBodyStaysStable()
    {
        var hand = AddBody<SphereCollider>(new Vector3(0, 0, -1.2f));
        var gun = AddBody<BoxCollider>(Vector3.zero);
        gun.constraints = RigidbodyConstraints.FreezePositionX | RigidbodyConstraints.FreezeRotationY | RigidbodyConstraints.FreezeRotationZ;
        var joint = hand.gameObject.AddComponent<ConfigurableJoint>();
        joint.xMotion = joint.yMotion = joint.zMotion = ConfigurableJointMotion.Locked;
        joint.connectedBody = gun;
        // The inner faces of the legs are at x = -0.4 and 0.4, while the gun reaches from -0.5 to
        // 0.5. It overlaps both legs by 0.1 and cannot give way, as its x axis is frozen.
        Rigidbody[] legs = [AddBody<BoxCollider>(new Vector3(-0.9f, 0, 0)), AddBody<BoxCollider>(new Vector3(0.9f, 0, 0))];
        foreach (var body in legs.Append(gun).Append(hand))
        {
            body.useGravity = false;
        }
        RunSteps(2);
        // From here on the legs cannot give way either, so the overlap has no solution. The solver
        // must not answer it with ever larger impulses.
        legs[0].isKinematic = legs[1].isKinematic = true;
        hand.velocity = new Vector3(0, 3, 0);
        RunSteps(20);
        Assert.Equal(0, Debug.errorCount);
        // The hand starts 1.2 from the gun and is joined to it. An unstable solver would throw it
        // out of this range, and the next check shows that it still follows its upward push.
        Assert.InRange(hand.position.magnitude, 0.5f, 2.5f);
        Assert.True(hand.position.y > 0.2f);
    }

    [Fact]
    public void MaxAngularVelocityIsApplied()
    {
        var body = AddBody<BoxCollider>(Vector3.zero);
        body.maxAngularVelocity = 7;
        body.angularVelocity = new Vector3(0, 0, 50);
        // The limit already holds when the velocity is assigned, before any step; the torque below
        // checks it for the step itself.
        Assert.Equal(7, body.angularVelocity.z, 3);
        body.AddTorque(new Vector3(0, 0, 5000), ForceMode.VelocityChange);
        RunSteps(1);
        Assert.InRange(body.angularVelocity.magnitude, 6, 7.001f);
    }

    /// <summary>
    /// The explosion has a radius of 5. A body at distance 2 is pushed away, a negative force pulls
    /// it closer, and at distance 20 nothing happens.
    /// </summary>
    [Theory]
    [InlineData(10, 2, 1)]
    [InlineData(-10, 2, -1)]
    [InlineData(10, 20, 0)]
    public void ExplosionForceActsWithinRadius(float force, float distance, int direction)
    {
        var body = AddBody<SphereCollider>(new Vector3(0, 0, distance));
        body.useGravity = false;
        body.AddExplosionForce(force, Vector3.zero, 5, 0, ForceMode.Impulse);
        RunSteps(1);
        Assert.Equal(direction, Math.Sign(body.velocity.z));
    }

    [Fact]
    public void MovedBodyKeepsItsVelocity()
    {
        var body = AddBody<SphereCollider>(Vector3.zero);
        body.useGravity = false;
        body.velocity = new Vector3(0, 0, 5);
        RunSteps(1);
        body.transform.position = new Vector3(0, 100, 0);
        // The ray finds the ball at its new place although no step has run since the move.
        Assert.True(Physics.Raycast(new Vector3(0, 100, -5), Vector3.forward));
        RunSteps(1);
        Assert.Equal(100, body.position.y, 4);
        // The move put z back to 0, and one step at the kept speed of 5 adds 5 * 0.02 = 0.1.
        Assert.Equal(0.1f, body.position.z, 4);
    }

    [Fact]
    public void MovingPlatformCarriesBodies()
    {
        var platform = AddBody<BoxCollider>(new Vector3(0, -0.5f, 0), "platform");
        platform.isKinematic = true;
        platform.transform.localScale = new Vector3(10, 1, 10);
        var rider = AddBody<BoxCollider>(new Vector3(0, 0.5f, 0));
        RunSteps(100);
        Assert.True(rider.IsSleeping());
        for (var i = 0; i < 100; i++)
        {
            // Moved through its transform, not by a velocity. The physics has to derive 0.04 /
            // 0.02 = 2 along z from the change of place, or friction could not carry the rider.
            platform.transform.position += new Vector3(0, 0.02f, 0.04f);
            RunSteps(1);
        }
        // The platform travels 4 along z and 2 up in 100 steps. The rider may lag a little along z
        // while friction brings it up to speed.
        Assert.InRange(rider.position.z, 3.6f, 4.1f);
        Assert.InRange(rider.position.y, 2.4f, 2.6f);
        Assert.Equal(2, platform.velocity.z, 2);
    }

    [Fact]
    public void NewPlatformPushesNothingWhilePlaced()
    {
        var platform = AddBody<BoxCollider>(Vector3.zero, "platform");
        platform.isKinematic = true;
        // Placed before the first step, so this must count as its starting point. Taken as
        // movement, the jump of 2.8 in one step would sweep through the bystander at 0.8.
        platform.transform.position = new Vector3(0, 0, 2.8f);
        var bystander = AddBody<BoxCollider>(new Vector3(0, 0, 0.8f));
        bystander.useGravity = false;
        RunSteps(10);
        Assert.Equal(0.8f, bystander.position.z);
    }

    [Fact]
    public void KinematicBodyIsReleasedWithoutVelocity()
    {
        var body = AddBody<SphereCollider>(new Vector3(0, 5, 0));
        body.velocity = Vector3.up;
        body.isKinematic = true;
        body.AddForce(Vector3.up, ForceMode.VelocityChange);
        RunSteps(10);
        Assert.Equal(5, body.position.y);

        body.isKinematic = false;
        RunSteps(1);
        // Only the gravity of one step, 20 * 0.02 = 0.4. The velocity set before and the one added
        // while kinematic would both have shown up here as an upward part.
        Assert.Equal(-0.4f, body.velocity.y, 3);
    }

    [Fact]
    public void ChildCollidersMoveCenterOfMass()
    {
        var body = new GameObject("dumbbell").AddComponent<Rigidbody>();
        foreach (var side in new[] { 1, 3 })
        {
            var part = AddBox(new Vector3(0, 0, side), Vector3.one);
            part.transform.SetParent(body.transform);
            // Joining the parent is enough to make the box part of the body; no step is needed.
            Assert.Same(body, part.attachedRigidbody);
        }
        // Two equal boxes at z = 1 and z = 3 balance at 2, away from the body's own origin.
        Assert.Equal(2, body.centerOfMass.z, 4);

        body.useGravity = false;
        body.angularVelocity = new Vector3(MathF.PI, 0, 0);
        body.angularDrag = 0;
        RunSteps(50);
        // Half a turn about the center of mass.
        Assert.Equal(4, body.position.z, 1);
        Assert.Equal(0, body.position.y, 1);
    }

    [Fact]
    public void ChildBodyIgnoresParentMovement()
    {
        var upper = AddBody<SphereCollider>(new Vector3(0, 50, 0));
        var lower = AddBody<SphereCollider>(new Vector3(0, 10, 0));
        lower.useGravity = false;
        lower.transform.SetParent(upper.transform);
        RunSteps(20);
        // 20 steps are 0.4 s, in which the parent falls by about 1.6. The child has no gravity and
        // must keep its world height instead of following.
        Assert.True(upper.position.y < 49.5f);
        Assert.Equal(10, lower.position.y, 3);
    }

    [Fact]
    public void NonFiniteValuesAreRejected()
    {
        var body = AddBody<SphereCollider>(Vector3.zero);
        body.useGravity = false;
        body.AddForce(new Vector3(float.NaN, 0, 0));
        body.velocity = new Vector3(0, float.PositiveInfinity, 0);
        // One error for the force and one for the velocity. Neither value may reach the body,
        // since a single NaN would spread to its position.
        Assert.Equal(2, Debug.errorCount);
        RunSteps(2);
        Assert.Equal(Vector3.zero, body.position);
    }

    [Fact]
    public void BodyWithInvalidPositionWaitsForAValidOne()
    {
        var nowhere = new Vector3(0, float.NaN, 0);
        var body = AddBody<BoxCollider>(nowhere);
        var wall = AddBox(nowhere, Vector3.one);
        RunSteps(2);
        Assert.True(Debug.errorCount > 0);
        // Valid values are given after steps with an invalid position, so nothing of the NaN may
        // remain in the body or in the wall.
        body.velocity = Vector3.zero;
        body.transform.position = new Vector3(0, 2, 0);
        wall.transform.position = new Vector3(0, 0.5f, 0);
        RunSteps(100);
        // The wall's top is at 0.5 + 0.5 = 1 and the box adds its half height of 0.5.
        Assert.InRange(body.position.y, 1.4f, 1.6f);
    }

    [Fact]
    public void ContinuousCollisionStopsFastBodyAtThinWall()
    {
        AddBox(new Vector3(0, 0, 10), new Vector3(5, 5, 0.1f));
        var body = AddBody<SphereCollider>(Vector3.zero);
        body.useGravity = false;
        body.continuousCollision = true;
        // A speed of 200 covers 4 per step, so the ball would go from z = 8 to 12 and miss a wall
        // 0.1 thick at 10.
        body.velocity = new Vector3(0, 0, 200);
        var contactLogger = body.gameObject.AddComponent<ContactLogger>();
        RunSteps(20);
        Assert.True(body.position.z < 10);
        Assert.Equal(200, contactLogger.HitSpeed, 1);
    }

    [Fact]
    public void SleepingBodyFallsWhenFloorIsRemoved()
    {
        var floor = AddFloor();
        var body = AddBody<BoxCollider>(new Vector3(0, 0.5f, 0));
        RunSteps(100);
        // A trigger no longer carries the body, which must wake up by itself: the test does not
        // call WakeUp. Destroying the floor below has to have the same effect.
        floor.isTrigger = true;
        RunSteps(20);
        Assert.True(body.position.y < 0);

        floor.isTrigger = false;
        body.position = new Vector3(0, 0.5f, 0);
        RunSteps(100);
        Assert.True(body.IsSleeping());
        Object.DestroyImmediate(floor.gameObject);
        RunSteps(20);
        Assert.True(body.position.y < 0);
    }

    [Fact]
    public void SmallPositionCorrectionsKeepContacts()
    {
        AddFloor();
        var body = AddBody<BoxCollider>(new Vector3(0, 0.5f, 0));
        var contactLogger = body.gameObject.AddComponent<ContactLogger>();
        RunSteps(10);
        for (var i = 0; i < 50; i++)
        {
            body.transform.position += new Vector3(0, 0, 0.03f);
            RunSteps(1);
        }
        // Moving the transform 50 times must not end and restart the contact, so there is one
        // entry and no exit. The moves add up to 50 * 0.03 = 1.5.
        Assert.Equal(["enter floor"], contactLogger.Log);
        Assert.Equal(1.5f, body.position.z, 1);
    }

    [Fact]
    public void ActivatedBodyKeepsAssignedVelocity()
    {
        var body = AddBody<SphereCollider>(Vector3.zero);
        body.useGravity = false;
        body.gameObject.SetActive(false);
        // Assigned while the object is inactive, and must still be there after activation: 50
        // steps at speed 1 give z = 1.
        body.velocity = Vector3.forward;
        body.gameObject.SetActive(true);
        RunSteps(50);
        Assert.Equal(1, body.position.z, 3);
    }
}
