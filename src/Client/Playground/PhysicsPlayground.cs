/*
 * Builds a sandbox between two walls: a ramp with round bodies dropping onto it, a pyramid of
 * cubes and a hanging chain. Build runs once and places everything; from then on physics and
 * MouseDrag do the moving. All of it lies around x = 0, in the plane the camera looks at.
 */
namespace Client.Playground;

/// <summary>Objects that fall, roll, hang from joints and can be dragged with the mouse.</summary>
internal static class PhysicsPlayground
{
    [PlaygroundScene("playground", "Objects that fall, roll and hang; drag them with the mouse.")]
    private static void Build()
    {
        DemoScene.Open();
        new GameObject("Mouse").AddComponent<MouseDrag>();
        DemoScene.CreateBlock("Left wall", new Vector3(0, 4, 12.6f), new Vector3(4, 10, 1), DemoScene.GroundColor);
        DemoScene.CreateBlock("Right wall", new Vector3(0, 4, -12.6f), new Vector3(4, 10, 1), DemoScene.GroundColor);
        var ramp = DemoScene.CreateBlock("Ramp", new Vector3(0, 1.2f, 8), new Vector3(3, 0.5f, 7), DemoScene.ParseColor("#B79BF2"));
        // Raises the left end, so bodies roll to the right, towards the pyramid.
        ramp.transform.rotation = Quaternion.Euler(-22, 0, 0);

        BuildPyramid(new Vector3(0, 0, -5.5f));
        BuildChain(new Vector3(0, 10.5f, 1.5f), 7);
        for (var i = 0; i < 8; i++)
        {
            var size = Random.Range(0.7f, 1.4f);
            // Starting heights rise by 1.6 per body, so they arrive one after another. The frozen
            // x keeps them from rolling out of the plane.
            DemoScene.CreateBody(i % 3 == 0 ? PrimitiveType.Capsule : PrimitiveType.Sphere, new Vector3(0, 7 + i * 1.6f, 9.5f - i % 3),
                Vector3.one * size, DemoScene.Colors[i]).constraints = RigidbodyConstraints.FreezePositionX;
        }
    }

    private static void BuildPyramid(Vector3 foot)
    {
        for (var row = 0; row < 5; row++)
        {
            for (var i = 0; i < 5 - row; i++)
            {
                // Centres each row on the foot: the lowest has offsets from -2.12 to 2.12, the top
                // cube has 0. The factor 1.06 leaves a small gap between neighbours.
                var position = foot + new Vector3(0, 0.5f + row, (i - (4 - row) / 2f) * 1.06f);
                DemoScene.CreateBody(PrimitiveType.Cube, position, new Vector3(1, 1, 1), DemoScene.Colors[(row * 2 + i) % DemoScene.Colors.Length]);
            }
        }
    }

    private static void BuildChain(Vector3 top, int links)
    {
        // Stays null for the first link, whose joint therefore holds on to the world and carries
        // the chain.
        Rigidbody? above = null;
        for (var i = 0; i < links; i++)
        {
            var last = i == links - 1;
            var size = last ? Vector3.one * 1.5f : new Vector3(0.35f, 0.35f, 0.35f);
            var link = DemoScene.CreateBody(last ? PrimitiveType.Sphere : PrimitiveType.Capsule, top + new Vector3(0, 0, i * 0.75f + (last ? 0.5f : 0)), size,
                last ? DemoScene.ParseColor("#FF3B4E") : DemoScene.ParseColor("#A8B4C8"), last ? 12 : 2);
            // Turns the link's y axis along z, the direction in which the chain is laid out. It
            // starts out level and swings down.
            link.transform.rotation = Quaternion.Euler(90, 0, 0);
            var joint = link.gameObject.AddComponent<ConfigurableJoint>();
            // Negative y now points to the previous link. Links are 0.75 apart, so 0.38 is about
            // halfway; the bigger ball sits 0.5 further out and needs 0.9.
            joint.anchor = new Vector3(0, last ? -0.9f : -0.38f, 0);
            // Locks the anchor's position but not the rotation, so the links can still swing.
            joint.xMotion = joint.yMotion = joint.zMotion = ConfigurableJointMotion.Locked;
            joint.connectedBody = above;
            above = link;
        }
    }
}
