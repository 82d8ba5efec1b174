/*
 * Arranges the entries of s_exhibits in rows of seven booths and points one camera at all of them.
 * Build sets up the managers and mouse dragging, derives the number of rows from the table, and
 * opens a booth for each entry. Open places the name and floor directly, while the exhibit itself
 * is left to a Booth component that receives the template, place, length and trial. Its object is
 * switched on last, once these values are in place.
 */
using Client.Data;
using Client.MapObjects;
using Client.Multiplayer;
using Client.Player;
using static Client.Playground.Booth;

namespace Client.Playground;

/// <summary>A gallery of all objects that do something in a level, each in its booth with its name.</summary>
internal static class LevelThings
{
    private const float BoothWidth = 10;
    private const float BoothHeight = 8.2f;
    private const int BoothsInARow = 7;

    /// <summary>
    /// An entry's index decides its booth, so inserting one moves all later ones along. Piece is
    /// the name looked up under "common/", while Name is used for display and as the booth's object
    /// name.
    /// </summary>
    private static readonly Exhibit[] s_exhibits =
    [
        new("Glider", "glider", 2.5f, Trial.Visitor, HasFloor: false),
        new("Lift", "lift", 0.5f, Trial.Visitor, HasFloor: false),
        new("Conveyor belt", "belt", 0.6f, Trial.Crates, HasFloor: false, Length: 8),
        new("Flipper", "flipper", 0.8f, Trial.Crates, Aside: 1.4f),
        new("Launcher", "launcher", 0.6f, Trial.Visitor),
        new("Crumbling plate", "crumble", 3, Trial.Visitor),
        new("Taking turns", "ghosts", 2.4f, HasFloor: false),
        new("Saw", "saw", 1, Trial.Passer),
        new("Laser", "laser", 5.6f, Trial.Passer),
        new("Lighthouse", "lighthouse", 3.2f, Trial.Passer),
        new("Jaws", "jaws", 0.3f, Trial.Passer),
        new("Whirl", "vortex", 3, Trial.Crates),
        new("Bomb", "bomb", 0.8f, Trial.Hit),
        new("Time bomb", "timebomb", 0.6f, Trial.Crates),
        new("Mine", "mine", 0, Trial.Crates),
        new("Brick wall", "bricks", 0, Trial.Blast),
        new("Ice wall", "icewall", 0, Trial.Blast),
        new("Hanging table", "chandelier", 1, Trial.Hit),
        new("Cork", "cork", 3, Trial.Hit),
        new("Cannon", "cannon", 0.9f, Aside: -3.4f),
        new("Hatch", "dropper", 5.4f),
        new("Checkpoint", "checkpoint", 0, Trial.Passer),
        new("Finish line", "finish", 0, Trial.Passer),
        new("Raft", "raft", 1, Trial.Crates),
        new("Floater", "floater", 0.6f, Trial.Visitor, HasFloor: false),
        new("Millstone", "wheel", 1.3f, Trial.Passer, Aside: -3.5f),
        new("Beamer", "beamer", 3, Trial.Passer),
        new("Lamp", "lamp", 4, Trial.Visitor),
        new("Snapper", "snapper", 4.8f, Trial.Passer),
        new("Pop-up spikes", "popspikes", 0.9f, Trial.Passer),
        new("Cactus", "cactus", 0, Trial.Visitor),
        new("Chute", "chute", 5.4f),
        new("Foolish bird", "bird", 0, Trial.Crates),
    ];

    /// <summary>
    /// The defaults describe a plain exhibit: on a floor, of length 1, centred in its booth and
    /// without a trial. Entries override just what differs.
    /// </summary>
    private readonly record struct Exhibit(
        string Name, string Piece, float Height, Trial Try = Trial.Nothing, bool HasFloor = true, float Length = 1, float Aside = 0);

    [PlaygroundScene("things", "Everything in levels that moves, breaks or bites, each with its name; drag things with the mouse.")]
    private static void Build()
    {
        ResourcesMgr.EnsureLoaders();
        new GameObject("Match").AddComponent<MultiPlayerMgr>();
        new GameObject("Characters").AddComponent<SystemRunner>();
        new GameObject("Mouse").AddComponent<MouseDrag>();
        // Integer division that rounds up: 35 exhibits would still fit in five rows, and a 36th
        // would start a sixth.
        var rows = (s_exhibits.Length + BoothsInARow - 1) / BoothsInARow;
        var camera = Stage.Open(rows * BoothHeight / 2 + 0.4f, 0);
        // The mean height of the rows, raised by 2.6 because exhibits stand above their booth's
        // origin. With five rows, y is -16.4 + 2.6 = -13.8.
        camera.transform.position = new Vector3(-10000, (1 - rows) * BoothHeight / 2 + 2.6f, 0);
        for (var i = 0; i < s_exhibits.Length; i++)
        {
            // Row and column come from quotient and remainder: exhibit 10 is in row 1, column 3,
            // at y = -8.2 and z = 0. The 2f keeps the centre exact if the row length becomes even.
            Open(s_exhibits[i], new Vector3(0, -(i / BoothsInARow) * BoothHeight, ((BoothsInARow - 1) / 2f - i % BoothsInARow) * BoothWidth));
        }
    }

    private static void Open(in Exhibit exhibit, Vector3 place)
    {
        // Shifted towards the camera, which looks from negative x, and below the floor, so that
        // the exhibit doesn't cover the name.
        var label = new GameObject("Label") { transform = { position = place + new Vector3(-4, -0.95f, 0) } }.AddComponent<TextMesh>();
        label.text = exhibit.Name;
        label.facesCamera = true;
        label.characterSize = 0.8f;
        if (exhibit.HasFloor)
        {
            // The top of the floor lies at the booth's origin, so an exhibit's Height counts from
            // the ground.
            Stage.Block("Floor", place + new Vector3(0, -0.2f, 0), new Vector3(3, 0.4f, BoothWidth - 1), Stage.Ground).layer = ConstLayers.FixedTerrain;
        }
        // A piece without a template leaves a booth with just its name and, if wanted, its floor.
        if (MapLoader.ins!.LoadMapObjectV1("common/" + exhibit.Piece) is { } template)
        {
            var booth = new GameObject(exhibit.Name) { transform = { position = place } };
            // Must come before AddComponent: on an active object, Booth would wake with its fields
            // still unset.
            booth.SetActive(false);
            var show = booth.AddComponent<Booth>();
            (show.Template, show.Place) = (template, new Vector3(0, exhibit.Height, exhibit.Aside));
            (show.Length, show.Try) = (exhibit.Length, exhibit.Try);
            // Wakes the booth, now that its fields are filled.
            booth.SetActive(true);
        }
    }
}
