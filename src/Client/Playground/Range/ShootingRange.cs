/*
 * Builds a walled range from code: floor, walls and ledge first, then targets, a controlled
 * fighter, a dummy to attack and one weapon stand for each weapon. Build makes the loaders,
 * settings and MultiPlayerMgr before the objects that depend on them; the stands, for example, ask
 * MultiPlayerMgr for their weapons. WithControls runs the same Build and adds the on-screen
 * controls.
 */
using Client.Data;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;
using Client.Ui;

namespace Client.Playground;

/// <summary>One fighter, a dummy that always comes back, all weapons, and targets.</summary>
internal static class ShootingRange
{
    /// <summary>
    /// The z positions of the walls' inner faces. The greater z is on the left, because the view
    /// looks along the x axis.
    /// </summary>
    private const float LeftEnd = 31;
    private const float RightEnd = -15;

    [PlaygroundScene("range", "The shooting range: take a weapon or change it with 1 and 2; the mouse aims, shoots and throws.")]
    private static void Build()
    {
        ResourcesMgr.EnsureLoaders();
        new GameObject("Settings").AddComponent<Settings>();
        var view = DemoScene.AddCameraShake(DemoScene.Open(6, floorWidth: 0));
        new GameObject("Battle").AddComponent<MultiPlayerMgr>();
        // The top of the floor is at y = 0 (centre -2, height 4). It is 31 + 15 + 8 = 54 long
        // around z = 8, from -19 to 35, and so ends at the outer faces of the 4 thick walls.
        Wall("Floor", new Vector3(0, -2, (LeftEnd + RightEnd) / 2), new Vector3(6, 4, LeftEnd - RightEnd + 8));
        Wall("LeftWall", new Vector3(0, 5, LeftEnd + 2), new Vector3(6, 14, 4));
        Wall("RightWall", new Vector3(0, 5, RightEnd - 2), new Vector3(6, 14, 4));
        Wall("Ledge", new Vector3(0, 3.2f, -11.5f), new Vector3(6, 0.6f, 3));
        foreach (var position in (ReadOnlySpan<Vector3>)[new(0, 2.6f, -7.5f), new(0, 5.4f, -9), new(0, 6, 0)])
        {
            Template.Load("playground/target.template").Instantiate().transform.position = position;
        }

        var fighter = Fighters.GiveControl(Fighters.Add(new Vector3(0, 0, 3)));
        fighter.gameObject.AddComponent<WeaponChooser>();
        var follow = view.AddComponent<Follow>();
        (follow.target, follow.y, follow.offset_z) = (fighter.hipRig.transform, 2.4f, -3);
        Fighters.Add(new Vector3(0, 0, -4), index: 1).gameObject.AddComponent<Dummy>();
        foreach (var id in WeaponNumbers.All().Select(static index => WeaponNumbers.ToOneBased(index)))
        {
            // Stands are 2.1 apart, starting at z = 6.6 for weapon 1. The number is set right
            // after the component is added, before its first FixedUpdate asks for a weapon.
            new GameObject("Stand") { transform = { position = new Vector3(0, 3, 4.5f + id * 2.1f) } }.AddComponent<WeaponStand>().weaponId = id;
        }
        new GameObject("Time").AddComponent<SlowMotion>();
    }

    [PlaygroundScene("touch", "The shooting range with the controls on the screen.")]
    private static void WithControls()
    {
        Build();
        // Shows the controls whatever the settings say, and the shield button with them.
        UIMovementUI.IsVisibilitySettingIgnored = DevConfig.IsEnableBlockJoystick = true;
        new GameObject("Controls").AddComponent<OnScreenControls>();
    }

    /// <summary>
    /// Puts the block on the FixedTerrain layer, which is what sets these blocks apart from plain
    /// scenery made with CreateBlock.
    /// </summary>
    private static void Wall(string name, Vector3 center, Vector3 size) =>
        DemoScene.CreateBlock(name, center, size, DemoScene.GroundColor).layer = ConstLayers.FixedTerrain;
}
