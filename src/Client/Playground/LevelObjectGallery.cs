/*
 * Lays out a table of level objects as a grid of labelled stands, seven to a row, and frames the
 * whole grid with one camera. Build creates the managers and the mouse tool, sizes the view by the
 * number of rows, and calls AddStand for each entry. AddStand makes the label and the optional
 * floor itself, then hands the loaded template and the entry's settings to a DemoStand component.
 * That component must have its settings before it wakes, so its object stays inactive until they
 * are assigned.
 */
using Client.Data;
using Client.MapObjects;
using Client.Multiplayer;
using Client.Player;
using static Client.Playground.DemoStand;

namespace Client.Playground;

/// <summary>A gallery of interactive level objects, each on its own stand with its name.</summary>
internal static class LevelObjectGallery
{
    private const float StandWidth = 10;
    private const float StandHeight = 8.2f;
    private const int StandsPerRow = 7;

    /// <summary>
    /// The order here is the order on screen: left to right, then down. A new entry needs no other
    /// change, as rows and camera follow from the length.
    /// </summary>
    private static readonly DemoObject[] s_demoObjects =
    [
        new("Moving platform", "movingplatform", 2.5f, DemoAction.FighterOnObject, HasFloor: false),
        new("Lift", "lift", 0.5f, DemoAction.FighterOnObject, HasFloor: false),
        new("Conveyor belt", "belt", 0.6f, DemoAction.Crates, HasFloor: false, Stretch: 8),
        new("Flipper", "flipper", 0.8f, DemoAction.Crates, SideOffset: 1.4f),
        new("Launcher", "launcher", 0.6f, DemoAction.FighterOnObject),
        new("Crumbling platform", "crumble", 3, DemoAction.FighterOnObject),
        new("Blinking platforms", "blinkingplatforms", 2.4f, HasFloor: false),
        new("Saw", "saw", 1, DemoAction.FighterOnFloor),
        new("Laser", "laser", 5.6f, DemoAction.FighterOnFloor),
        new("Laser lighthouse", "lighthouse", 3.2f, DemoAction.FighterOnFloor),
        new("Jaws", "jaws", 0.3f, DemoAction.FighterOnFloor),
        new("Vortex", "vortex", 3, DemoAction.Crates),
        new("Bomb", "bomb", 0.8f, DemoAction.Hit),
        new("Time bomb", "timebomb", 0.6f, DemoAction.Crates),
        new("Mine", "mine", 0, DemoAction.Crates),
        new("Brick wall", "bricks", 0, DemoAction.Blast),
        new("Ice wall", "icewall", 0, DemoAction.Blast),
        new("Hanging table", "hangingtable", 1, DemoAction.Hit),
        new("Floating block", "floatingblock", 3, DemoAction.Hit),
        new("Cannon", "cannon", 0.9f, SideOffset: -3.4f),
        new("Rock dropper", "dropper", 5.4f),
        new("Checkpoint", "checkpoint", 0, DemoAction.FighterOnFloor),
        new("Finish", "finish", 0, DemoAction.FighterOnFloor),
        new("Raft", "raft", 1, DemoAction.Crates),
        new("Balloon platform", "floater", 0.6f, DemoAction.FighterOnObject, HasFloor: false),
        new("Millstone", "wheel", 1.3f, DemoAction.FighterOnFloor, SideOffset: -3.5f),
        new("Beam block", "beamer", 3, DemoAction.FighterOnFloor),
        new("Loose lamp", "lamp", 4, DemoAction.FighterOnObject),
        new("Laser arm", "laserarm", 4.8f, DemoAction.FighterOnFloor),
        new("Pop-up spikes", "popspikes", 0.9f, DemoAction.FighterOnFloor),
        new("Cactus", "cactus", 0, DemoAction.FighterOnObject),
        new("Parcel chute", "chute", 5.4f),
        new("Silly bird", "bird", 0, DemoAction.Crates),
    ];

    /// <summary>
    /// Height and SideOffset are measured from the stand's origin, which lies on top of the floor.
    /// An entry that names no demo, floor, stretch or offset gets a floor, normal length and no
    /// action.
    /// </summary>
    private readonly record struct DemoObject(
        string Name, string Piece, float Height, DemoAction Demo = DemoAction.Nothing, bool HasFloor = true, float Stretch = 1, float SideOffset = 0);

    [PlaygroundScene("things", "All interactive level objects with their names; drag objects with the mouse.")]
    private static void Build()
    {
        ResourcesMgr.EnsureLoaders();
        new GameObject("Match").AddComponent<MultiPlayerMgr>();
        new GameObject("Characters").AddComponent<SystemRunner>();
        new GameObject("Mouse").AddComponent<MouseDrag>();
        // Rounds up, so that a partly filled last row counts: 33 objects give 39 / 7 = 5 rows.
        var rows = (s_demoObjects.Length + StandsPerRow - 1) / StandsPerRow;
        // Half the height of all rows plus a margin of 0.4, which is 20.9 for five rows.
        var camera = DemoScene.Open(rows * StandHeight / 2 + 0.4f, floorWidth: 0);
        // Rows grow downwards from y = 0, so five of them are centred on -16.4; the 2.6 on top
        // allows for objects rising above their floors.
        camera.transform.position = new Vector3(-10000, (1 - rows) * StandHeight / 2 + 2.6f, 0);
        for (var i = 0; i < s_demoObjects.Length; i++)
        {
            // The first division is meant to drop the remainder: object 7 starts the second row at
            // y = -8.2 and z = 30. Columns run from z = 30 on the left to -30 on the right.
            AddStand(s_demoObjects[i], new Vector3(0, -(i / StandsPerRow) * StandHeight, ((StandsPerRow - 1) / 2f - i % StandsPerRow) * StandWidth));
        }
    }

    private static void AddStand(in DemoObject demoObject, Vector3 position)
    {
        var label = new GameObject("Label") { transform = { position = position + new Vector3(-4, -0.95f, 0) } }.AddComponent<TextMesh>();
        label.text = demoObject.Name;
        label.facesCamera = true;
        label.characterSize = 0.8f;
        if (demoObject.HasFloor)
        {
            // The slab is 0.4 thick and centred 0.2 below the origin, so its top is level with the
            // origin. Its length of 9 leaves a gap of 1 to the next stand.
            DemoScene.CreateBlock("Floor", position + new Vector3(0, -0.2f, 0), new Vector3(3, 0.4f, StandWidth - 1), DemoScene.GroundColor).layer =
                ConstLayers.FixedTerrain;
        }
        // If the piece can't be loaded, the stand keeps its label and floor but stays empty.
        if (MapLoader.ins!.LoadMapObjectV1("common/" + demoObject.Piece) is { } template)
        {
            var root = new GameObject(demoObject.Name) { transform = { position = position } };
            // On an inactive object, AddComponent doesn't run Awake yet, which leaves time to set
            // the fields below.
            root.SetActive(false);
            var stand = root.AddComponent<DemoStand>();
            (stand.Template, stand.Position) = (template, new Vector3(0, demoObject.Height, demoObject.SideOffset));
            (stand.Stretch, stand.Demo) = (demoObject.Stretch, demoObject.Demo);
            root.SetActive(true);
        }
    }
}
