/*
 * Sets up four scenes in which fighters are moved, piled up, compared or sent over obstacles. Each
 * opens a DemoScene and adds fighters through Fighters, which readies the loaders they need. The
 * course runs from larger to smaller z, left to right, and its helpers Floor, Slope and Ice place
 * blocks along that axis.
 */
using Client.Data;
using Client.Player;
using Client.Presentation;

namespace Client.Playground;

/// <summary>Scenes for trying out fighters.</summary>
internal static class FighterScenes
{
    [PlaygroundScene("fighter", "One fighter: A and D walk, W or space jumps, S crouches; the mouse throws the fighter about.")]
    private static void SingleFighter()
    {
        var view = DemoScene.Open(2.4f, floorWidth: 200).gameObject.AddComponent<Follow>();
        view.target = Fighters.GiveControl(Fighters.Add(Vector3.zero)).hipRig.transform;
        view.y = 0.9f;
        new GameObject("Mouse").AddComponent<MouseDrag>();
    }

    [PlaygroundScene("pile", "Ten fighters fall into a pile and struggle out of it.")]
    private static void Pile()
    {
        DemoScene.Open(5);
        DemoScene.CreateBlock("Left wall", new Vector3(0, 4, 8.5f), new Vector3(4, 10, 1), DemoScene.GroundColor);
        DemoScene.CreateBlock("Right wall", new Vector3(0, 4, -8.5f), new Vector3(4, 10, 1), DemoScene.GroundColor);
        for (var i = 0; i < 10; i++)
        {
            var fighter = Fighters.Add(new Vector3(0, 1 + i * 1.4f, Random.Range(-1.5f, 1.5f)), i);
            // With the account of the local player: copies would ignore the input that RandomMover sets, and bots would never crouch.
            fighter.info.luuid = StaticData.luuid;
            fighter.gameObject.AddComponent<RandomMover>();
        }
        new GameObject("Mouse").AddComponent<MouseDrag>();
    }

    [PlaygroundScene("crowns", "All crowns: red for kills, gold for levels won, purple for both.")]
    private static void CrownedFighters()
    {
        DemoScene.Open(2.2f);
        // Each value doubles as the fighter's index and sets its place, 1.6 further right per
        // step, so gaps in the enum would show up as fighters without a valid crown.
        for (var king = KingType.None0; king <= KingType.Purple3; king++)
        {
            Fighters.Add(new Vector3(0, 0, 2.4f - (int)king * 1.6f), (int)king).GetComponentInChildren<KingHead>()!.SetKing(king);
        }
    }

    [PlaygroundScene("course", "Steps, slopes, gaps, ice and walls to jump off.")]
    private static void Course()
    {
        var view = DemoScene.Open(5, floorWidth: 0).gameObject.AddComponent<Follow>();
        view.target = Fighters.GiveControl(Fighters.Add(new Vector3(0, 0, 12), 1)).hipRig.transform;
        view.y = 1.5f;
        Floor(14, 4);
        for (var i = 0; i < 4; i++)
        {
            // The tops rise from 0.5 to 2, the height of the next floor, while the bottoms stay at
            // -2: the last step is 4 high around y = 0.
            DemoScene.CreateBlock(
                "Step", new Vector3(0, (i + 1) * 0.25f - 1, 1.5f - i * 1.2f), new Vector3(6, 2 + (i + 1) * 0.5f, 1.2f), DemoScene.GroundColor);
        }
        Floor(-3, -6, 2);
        Slope(-8, 1, 25);
        Floor(-10, -14);
        Floor(-17, -20);
        Ice(-20, -32);
        Floor(-32, -40);
        // Its lower edge is 2.5 above the floor, which leaves a way into the 2.8 wide shaft.
        DemoScene.CreateBlock("Shaft wall", new Vector3(0, 6, -36.4f), new Vector3(4, 7, 0.8f), DemoScene.GroundColor);
        DemoScene.CreateBlock("Shaft wall", new Vector3(0, 4.5f, -40), new Vector3(4, 11, 0.8f), DemoScene.GroundColor);
        new GameObject("Mouse").AddComponent<MouseDrag>();
    }

    /// <summary>
    /// The length is from - to, so from has to be the larger one. Floor(-3, -6, 2) is 3 long,
    /// centered at z = -4.5, with its top at 2.
    /// </summary>
    private static void Floor(float from, float to, float top = 0) =>
        DemoScene.CreateBlock("Floor", new Vector3(0, top - 3, (from + to) / 2), new Vector3(6, 6, from - to), DemoScene.GroundColor);

    /// <summary>
    /// Falls towards smaller z. At 25 degrees, a length of 5 drops by about 2.1, which links the
    /// floors at heights 2 and 0.
    /// </summary>
    private static void Slope(float middle, float height, float degrees) =>
        DemoScene.CreateBlock("Slope", new Vector3(0, height - 1, middle), new Vector3(6, 2, 5), DemoScene.GroundColor).transform.rotation =
            Quaternion.Euler(-degrees, 0, 0);

    private static void Ice(float from, float to)
    {
        var ice = DemoScene.CreateBlock("Ice", new Vector3(0, -3, (from + to) / 2), new Vector3(6, 6, from - to), DemoScene.ParseColor("#BFE9FF"));
        // Minimum lets the low friction of the ice count even against a body with more grip.
        ice.GetComponent<Collider>()!.material = new PhysicMaterial { friction = 0.02f, frictionCombine = PhysicMaterialCombine.Minimum };
        // The zone reaches from the surface of the ice at y = 0 up to 0.6.
        var zone = new GameObject("Slide") { transform = { position = new Vector3(0, 0.3f, (from + to) / 2) } };
        var collider = zone.AddComponent<BoxCollider>();
        (collider.isTrigger, collider.size) = (true, new Vector3(6, 0.6f, from - to));
        zone.AddComponent<Skating>().forceFactor = 1400;
    }
}
