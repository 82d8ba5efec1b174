/*
 * Shows each mover of s_movers in a booth of its own, with a floor and a label. Build places the
 * booths in a grid and hands each table entry's delegate to a RebuildLoop, which passes it the
 * parent for the new object. The delegates create a ball or a plate through the helpers below, add
 * the mover and set its values.
 */
using Client.MapObjects;

namespace Client.Playground;

/// <summary>Some simple movers that templates from elsewhere may contain.</summary>
internal static class MoverGallery
{
    private const int PerRow = 4;
    private const float Width = 8;
    private const float Height = 8;

    private static readonly (string Name, Action<Transform> Build)[] s_movers =
    [
        ("AddTorque", static parent => CreateBall(parent).AddComponent<AddTorque>().force = -0.6f),
        ("AddTorqueAlways", static parent => CreateBall(parent).AddComponent<AddTorqueAlways>().force = 0.03f),
        ("ApplyRigidbodyForce", static parent => CreateBall(parent).AddComponent<ApplyRigidbodyForce>().force = 0.004f),
        ("ApplyRigidbodyForceFully", static parent => SetForce(CreateBall(parent).AddComponent<ApplyRigidbodyForceFully>())),
        ("HostOnlyNormalMoveAlways", static parent =>
        {
            var mover = CreatePlate(parent).AddComponent<HostOnlyNormalMoveAlways>();
            (mover.moveDirection, mover.moveSpeed, mover.startAfterTime) = (Vector3.forward, 1, 1);
        }),
        ("HostOnlyNormalRotateAlways", static parent =>
        {
            var mover = CreatePlate(parent).AddComponent<HostOnlyNormalRotateAlways>();
            (mover.rotationDirection, mover.startAfterTime) = (Vector3.right * 9, 1);
        }),
        ("MapObjectMoveForward", static parent => CreatePlate(parent).AddComponent<MapObjectMoveForward>().speed = 0.5f),
        ("ScaleGameObject", static parent => CreatePlate(parent).AddComponent<ScaleGameObject>().speed = 0.25f),
    ];

    [PlaygroundScene("movers", "The simple movers for objects in maps, each with its name.")]
    private static void Build()
    {
        DemoScene.Open(9.5f, 0);
        for (var i = 0; i < s_movers.Length; i++)
        {
            // The first four movers form the upper row at y = 8, the others the lower row at y =
            // 0. Columns run from z = 12 down to -12: mover 5 has column 1, so z = (1.5 - 1) * 8 =
            // 4.
            var position = new Vector3(0, i < PerRow ? Height : 0, ((PerRow - 1) / 2f - i % PerRow) * Width);
            // Lowering the centre by half the thickness puts the top of the floor exactly at the
            // booth's position. A length of 7.4 in a column of 8 leaves a gap of 0.6 between
            // neighbours.
            DemoScene.CreateBlock("Floor", position + Vector3.down * 0.2f, new Vector3(3, 0.4f, Width - 0.6f), DemoScene.GroundColor);
            var label = new GameObject("Label") { transform = { position = position + new Vector3(-4, -0.8f, 0) } }.AddComponent<TextMesh>();
            (label.text, label.facesCamera, label.characterSize) = (s_movers[i].Name, true, 0.5f);
            new GameObject("Booth") { transform = { position = position } }.AddComponent<RebuildLoop>().Build = s_movers[i].Build;
        }
    }

    /// <summary>
    /// With a diameter of 1.5 the ball's lowest point is at 0.8 - 0.75 = 0.05, just above the
    /// floor.
    /// </summary>
    private static GameObject CreateBall(Transform parent) =>
        Put(parent, DemoScene.CreateBody(PrimitiveType.Sphere, Vector3.up * 0.8f, Vector3.one * 1.5f, DemoScene.Colors[1]).gameObject);

    private static GameObject CreatePlate(Transform parent) =>
        Put(parent, DemoScene.CreateBlock("Plate", Vector3.up * 2, new Vector3(1, 0.5f, 2), DemoScene.Colors[3]));

    private static GameObject Put(Transform parent, GameObject demoObject)
    {
        // Passing false keeps the local position, so the heights given above count from the booth
        // and not from the world's origin.
        demoObject.transform.SetParent(parent, false);
        return demoObject;
    }

    private static void SetForce(InitialImpulse impulse) => impulse.force = 2;
}
