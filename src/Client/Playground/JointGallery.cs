/*
 * Sets up four joint demonstrations along the z axis, from positive values on the left to negative
 * ones on the right, and keeps the last one moving. Build creates the bodies once and puts this
 * component on the lift's own object, so transform here is the lift's. Awake stores its resting
 * place, and FixedUpdate swings it around that place beneath the stacked cubes.
 */
namespace Client.Playground;

/// <summary>A scene with a hinge, a fixed joint, a cone joint and a lift, from left to right. As a component, this class moves the lift.</summary>
internal sealed class JointGallery : ScriptBehaviour
{
    private Vector3 _start;

    [PlaygroundScene("joints", "A flap with stops, a welded hammer, a limb in its cone, a lift; drag them with the mouse.")]
    private static void Build()
    {
        DemoScene.Open();
        new GameObject("Mouse").AddComponent<MouseDrag>();

        var flap = Plank(new Vector3(0, 6, 9), DemoScene.Colors[0]);
        var hinge = flap.gameObject.AddComponent<HingeJoint>();
        // Half the plank's length of 3, so the flap turns about its left end. Without a connected
        // body, the hinge holds on to the world.
        hinge.anchor = new Vector3(0, 0, 1.5f);
        hinge.useLimits = true;
        hinge.minAngle = -50;
        hinge.maxAngle = 50;

        var shaft = Plank(new Vector3(0, 5, 3.5f), DemoScene.Colors[1]);
        var head = DemoScene.CreateBody(PrimitiveType.Cube, new Vector3(0, 5, 1.8f), new Vector3(1, 1.6f, 1), DemoScene.Colors[8]);
        shaft.gameObject.AddComponent<FixedJoint>().connectedBody = head;
        shaft.gameObject.AddComponent<HingeJoint>().anchor = new Vector3(0, 0, 1.5f);

        DemoScene.CreateBlock("Shoulder", new Vector3(0, 8, -3), Vector3.one, DemoScene.GroundColor);
        var limb = DemoScene.CreateBody(PrimitiveType.Capsule, new Vector3(0, 6.2f, -3), new Vector3(0.6f, 1.2f, 0.6f), DemoScene.Colors[2]);
        var cone = limb.gameObject.AddComponent<ConeJoint>();
        (cone.anchor, cone.axis, cone.coneAngle) = (new Vector3(0, 1.2f, 0), Vector3.down, 40);
        limb.AddForce(new Vector3(0, 0, 60), ForceMode.Impulse);

        var lift = DemoScene.CreateBody(PrimitiveType.Cube, new Vector3(0, 2, -8), new Vector3(3, 0.5f, 4), DemoScene.Colors[3]);
        // Kinematic, so gravity and the weight of the cubes can't push it off the path that
        // FixedUpdate sets.
        lift.isKinematic = true;
        // Awake runs inside this call, so the lift must already stand in its place.
        lift.gameObject.AddComponent<JointGallery>();
        for (var i = 0; i < 3; i++)
        {
            DemoScene.CreateBody(PrimitiveType.Cube, new Vector3(0, 3 + i * 1.1f, -8), Vector3.one, DemoScene.Colors[4 + i]);
        }
    }

    protected override void Awake() => _start = transform.position;

    /// <summary>
    /// Computed from _start and the time instead of being added up, so no error accumulates: y
    /// swings between 0.8 and 3.2.
    /// </summary>
    protected override void FixedUpdate() =>
        transform.position = _start + new Vector3(0, (float)Math.Sin(Time.time) * 1.2f, (float)Math.Sin(Time.time * 0.7) * 2);

    private static Rigidbody Plank(Vector3 center, Color color)
    {
        var plank = DemoScene.CreateBody(PrimitiveType.Cube, center, new Vector3(1, 0.35f, 3), color);
        plank.constraints = RigidbodyConstraints.FreezePositionX;
        return plank;
    }
}
