/*
 * Checks which contacts and triggers are reported to scripts, and which pairs are allowed to touch
 * by layer, collision group or material. ContactLogger components write the callbacks to a list,
 * so comparing whole lists also catches repeated or surplus events. The filter tests have no log;
 * they show by the movement of the bodies whether a contact acted.
 */
namespace EngineApi.Tests.PhysicsTests;

public sealed class ContactTests : PhysicsTest
{
    [Fact]
    public void CollisionIsReportedToBothSides()
    {
        var floor = AddFloor().gameObject.AddComponent<ContactLogger>();
        var body = AddBody<BoxCollider>(new Vector3(0, 1.5f, 0));
        var onBody = body.gameObject.AddComponent<ContactLogger>();
        body.velocity = new Vector3(0, -10, 0);
        RunSteps(30);
        Assert.Equal(["enter floor"], onBody.Log);
        Assert.Equal(["enter body"], floor.Log);
        // The box falls by 1 with a starting speed of 10, so it lands at about the root of 100 + 2
        // * 20 * 1, or 11.8. The logger must get the speed before the impact, not after it.
        Assert.InRange(onBody.HitSpeed, 11, 13);
        Assert.Equal(1, onBody.Normal.y, 2);
        // The normal points towards the object that receives the report, so the two sides see
        // opposite signs.
        Assert.Equal(-1, floor.Normal.y, 2);
        Assert.Equal(0, onBody.Point.y, 1);

        body.transform.position += Vector3.up * 5;
        RunSteps(1);
        Assert.Equal(["enter floor", "exit floor"], onBody.Log);
    }

    [Fact]
    public void BounceWithinOneStepIsReported()
    {
        AddFloor().material = new PhysicMaterial { bounciness = 1 };
        var body = AddBody<SphereCollider>(new Vector3(0, 2, 0));
        var onBody = body.gameObject.AddComponent<ContactLogger>();
        RunSteps(25);
        // A bounce may begin and end in one step. Both events must be reported even if no step
        // ends in contact.
        Assert.Equal(["enter floor", "exit floor"], onBody.Log);
        Assert.True(body.velocity.y > 2);
    }

    [Fact]
    public void TriggersReportBodiesWithoutStoppingThem()
    {
        var zone = AddBox(Vector3.zero, Vector3.one * 2, "zone");
        zone.isTrigger = true;
        var inZone = zone.gameObject.AddComponent<ContactLogger>();
        var body = AddBody<SphereCollider>(new Vector3(0, 0, -3));
        var onBody = body.gameObject.AddComponent<ContactLogger>();
        body.useGravity = false;
        body.velocity = new Vector3(0, 0, 5);
        // 30 steps at speed 5 cover 3, so the ball stops at the middle of the zone, still inside.
        RunSteps(30);
        Assert.Equal(["in body"], inZone.Log);
        Assert.Equal(["in zone"], onBody.Log);

        // Disabling the zone has to end the overlap just as leaving it would.
        zone.enabled = false;
        RunSteps(1);
        Assert.Equal(["in zone", "out zone"], onBody.Log);
        Assert.Equal(5, body.velocity.z, 3);
    }

    [Fact]
    public void LayerChangeEndsContactsImmediately()
    {
        Physics.IgnoreLayerCollision(1, 2);
        var floor = AddFloor();
        var body = AddBody<BoxCollider>(new Vector3(0, 0.5f, 0));
        RunSteps(100);
        floor.gameObject.layer = 1;
        body.gameObject.layer = 2;
        // The body may have fallen asleep during the 100 steps; awake, it tests only whether the
        // old contact still holds it.
        body.WakeUp();
        RunSteps(20);
        Assert.True(body.position.y < -0.3f);
    }

    [Fact]
    public void BodiesInSameCollisionGroupDontCollide()
    {
        var still = AddBody<BoxCollider>(Vector3.zero);
        var moving = AddBody<BoxCollider>(new Vector3(0, 0, -3));
        still.collisionGroup = moving.collisionGroup = 7;
        still.useGravity = moving.useGravity = false;
        moving.velocity = new Vector3(0, 0, 5);
        RunSteps(100);
        Assert.Equal(Vector3.zero, still.position);
        // From -3 the body travels 5 * 2 s = 10, straight through the other one.
        Assert.Equal(7, moving.position.z, 2);
    }

    [Fact]
    public void BodyCollidesAfterLeavingCollisionGroup()
    {
        var lower = AddBody<BoxCollider>(Vector3.zero);
        // Placed with an overlap of 0.1. In one group nothing happens, and after leaving it the
        // boxes are pushed apart.
        var upper = AddBody<BoxCollider>(new Vector3(0, 0.9f, 0));
        lower.collisionGroup = upper.collisionGroup = 7;
        lower.useGravity = upper.useGravity = false;
        RunSteps(10);
        Assert.Equal(0.9f, upper.position.y);
        upper.collisionGroup = 0;
        RunSteps(50);
        Assert.True(upper.position.y - lower.position.y > 0.95f);
    }

    /// <summary>
    /// Maximum uses the body's own higher friction and stops it. Minimum uses 0.01, which takes off
    /// about 0.01 * 20 = 0.2 in one second and leaves the speed near 2.8.
    /// </summary>
    [Theory]
    [InlineData(PhysicMaterialCombine.Maximum, false)]
    [InlineData(PhysicMaterialCombine.Minimum, true)]
    public void FrictionCombineIsApplied(PhysicMaterialCombine combine, bool slides)
    {
        AddFloor().material = new PhysicMaterial { friction = 0.01f, frictionCombine = combine };
        var body = AddBody<BoxCollider>(new Vector3(0, 0.5f, 0));
        RunSteps(5);
        body.velocity = new Vector3(0, 0, 3);
        RunSteps(50);
        Assert.Equal(slides, body.velocity.z > 2);
    }
}
