/*
 * Checks rays, casts and overlap queries: which colliders they find, in what order, and with what
 * distance, point and normal. Most tests run no step, so the queries have to see objects as they
 * were just created or changed. Boxes have a size of 1 unless stated otherwise, so a box at z = 5
 * is first met at 4.5.
 */
namespace EngineApi.Tests.PhysicsTests;

public sealed class QueryTests : PhysicsTest
{
    [Fact]
    public void RaycastAllReturnsNearestFirst()
    {
        AddBox(new Vector3(0, 0, 20), Vector3.one, "far");
        AddBox(new Vector3(0, 0, 5), Vector3.one, "near");
        AddBox(new Vector3(0, 0, 10), Vector3.one, "middle");

        // The direction has a length of 3, but distances must still be in world units: 4.5 and not
        // 1.5.
        var all = Physics.RaycastAll(Vector3.zero, Vector3.forward * 3);
        Assert.Equal(["near", "middle", "far"], all.Select(hit => hit.collider.name));
        Assert.Equal((4.5f, new Vector3(0, 0, 4.5f), Vector3.back), (all[0].distance, all[0].point, all[0].normal));

        var two = new RaycastHit[2];
        // With room for two of the three hits, the nearest two must be kept, although the far box
        // was added first.
        Assert.Equal(2, Physics.RaycastNonAlloc(Vector3.zero, Vector3.forward, two));
        Assert.Equal("middle", two[1].collider.name);
        Assert.False(Physics.Raycast(Vector3.zero, Vector3.forward, 4.4f));
    }

    [Fact]
    public void QueriesSeeChangesOfThisFrame()
    {
        bool Sees() => Physics.Raycast(new Vector3(0, 0, -5), Vector3.forward, float.PositiveInfinity, ~0, QueryTriggerInteraction.Ignore);
        Assert.False(Sees());
        var parent = new GameObject("parent");
        var box = AddBox(Vector3.zero, Vector3.one);
        box.transform.SetParent(parent.transform);
        Assert.True(Sees());

        parent.transform.position = new Vector3(0, 9, 0);
        Assert.False(Sees());
        parent.transform.position = Vector3.zero;
        Assert.True(Sees());
        parent.transform.localScale = Vector3.one * 0.1f;
        // The box now covers y from 0.15 to 0.25, so the ray at y = 0 passes below it. Back at
        // full size it covers -0.3 to 0.7 and is hit again.
        parent.transform.position = Vector3.up * 0.2f;
        Assert.False(Sees());
        parent.transform.localScale = Vector3.one;
        Assert.True(Sees());
        box.isTrigger = true;
        Assert.False(Sees());
        box.isTrigger = false;
        Assert.True(Sees());
        box.enabled = false;
        Assert.False(Sees());
        box.enabled = true;
        Assert.True(Sees());
        parent.SetActive(false);
        Assert.False(Sees());
        parent.SetActive(true);
        Assert.True(Sees());
        Object.DestroyImmediate(parent);
        Assert.False(Sees());
    }

    [Fact]
    public void OnlySphereCastReportsInitialOverlap()
    {
        AddBox(Vector3.zero, Vector3.one * 2, "around");
        AddBox(new Vector3(0, 0, 5), Vector3.one, "ahead");

        var hits = Physics.SphereCastAll(Vector3.zero, 0.5f, Vector3.forward);
        Assert.Equal(["around", "ahead"], hits.Select(hit => hit.collider.name));
        // The sphere starts inside this box, so there is no real point of impact: distance and
        // point are zero.
        Assert.Equal((0f, Vector3.zero), (hits[0].distance, hits[0].point));
        // The sphere's center stops its radius of 0.5 before the face at 4.5, while the point lies
        // on the face itself.
        Assert.Equal(4, hits[1].distance, 3);
        Assert.Equal(4.5f, hits[1].point.z, 3);
        Assert.Equal(-1, hits[1].normal.z, 3);
        // A ray that starts inside a box does not report it, unlike the sphere.
        Assert.Equal("ahead", Physics.RaycastAll(Vector3.zero, Vector3.forward).Single().collider.name);
    }

    [Fact]
    public void BoxCastWithoutThicknessHitsWhatItReaches()
    {
        AddBox(new Vector3(0, 0.9f, 5), Vector3.one);
        // The target begins at y = 0.9 - 0.5 = 0.4. A half height of 0.5 reaches it and 0.3 does
        // not, even though the cast box is only a line.
        Assert.True(Physics.BoxCast(Vector3.zero, new Vector3(0, 0.5f, 0), Vector3.forward, out var hit));
        Assert.Equal(4.5f, hit.distance, 2);
        Assert.False(Physics.BoxCast(Vector3.zero, new Vector3(0, 0.3f, 0), Vector3.forward, out _));
        // Turned by 45 degrees, the box reaches up to (0.3 + 0.5) * 0.707 = 0.57 and hits again,
        // so the rotation must count.
        Assert.True(Physics.BoxCast(Vector3.zero, new Vector3(0, 0.3f, 0.5f), Vector3.forward, out _, Quaternion.Euler(45, 0, 0)));
    }

    [Fact]
    public void LongRaysArePrecise()
    {
        var ball = AddBody<SphereCollider>(new Vector3(0, 3, 7));
        var capsule = AddBox(new Vector3(4000, 3, 7), Vector3.one).gameObject.AddComponent<CapsuleCollider>();
        // Leaves only the capsule to be hit at this place.
        capsule.GetComponent<BoxCollider>()!.enabled = false;
        var hits = Physics.RaycastAll(new Vector3(-15000, 3, 7), Vector3.right, 30000);
        Assert.Equal([ball.gameObject, capsule.gameObject], hits.Select(hit => hit.collider.gameObject));
        // The hits are about 15000 and 19000 away from the start, yet must be exact to 0.01, which
        // a careless calculation with floats would miss.
        Assert.Equal(-0.5f, hits[0].point.x, 0.01f);
        Assert.Equal(3999.5f, hits[1].point.x, 0.01f);
    }

    [Fact]
    public void OverlapsAreFilteredByLayerAndTrigger()
    {
        AddBox(new Vector3(0, 0, 1), Vector3.one, "b").gameObject.layer = 3;
        AddBox(Vector3.zero, Vector3.one, "a").isTrigger = true;
        var found = new Collider[4];
        Assert.Equal(2, Physics.OverlapSphereNonAlloc(Vector3.zero, 1, found));
        // The closer one comes first although it was added second. It is a trigger, so triggers
        // are included by default.
        Assert.Equal("a", found[0].name);
        Assert.Equal("b", Physics.OverlapBox(Vector3.zero, Vector3.one, null, ~0, QueryTriggerInteraction.Ignore).Single().name);
        Assert.True(Physics.CheckSphere(Vector3.zero, 1, 1 << 3));
        // The box on layer 3 begins at z = 0.5, out of reach for a radius of 0.4.
        Assert.False(Physics.CheckSphere(Vector3.zero, 0.4f, 1 << 3));
    }

    [Fact]
    public void RaysHitMeshesAndHullsAndBallRestsOnMesh()
    {
        var mesh = new GameObject("mesh").AddComponent<MeshCollider>();
        // Two triangles form a square of 10 by 10 at y = 0, facing up.
        mesh.sharedMesh = new Mesh { vertices = [new(-5, 0, -5), new(-5, 0, 5), new(5, 0, 5), new(5, 0, -5)], triangles = [0, 1, 2, 0, 2, 3] };
        var hull = new GameObject("hull") { transform = { position = new Vector3(20, 0, 0) } }.AddComponent<ConvexCollider>();
        hull.points = [new(0, 2, 0), new(-1, 0, -1), new(1, 0, -1), new(0, 0, 1)];
        // The ray meets the edge shared by both triangles, and the mesh must still be reported
        // only once.
        Assert.Equal("mesh", Physics.RaycastAll(new Vector3(0, 5, 0), Vector3.down).Single().collider.name);
        Assert.True(Physics.Raycast(new Vector3(20, 5, 0), Vector3.down, out var hit));
        // The tip of the hull is at y = 2, which is 3 below the start of the ray.
        Assert.Equal(3, hit.distance, 2);

        var ball = AddBody<SphereCollider>(new Vector3(1, 2, 0));
        RunSteps(100);
        Assert.Equal(0.5f, ball.position.y, 1);
    }
}
