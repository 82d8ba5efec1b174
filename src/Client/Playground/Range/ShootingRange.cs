using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Match;
using Client.Player;
using Client.Presentation;

namespace Client.Playground;

/// <summary>One fighter, a dummy that always comes back, all weapons, and things to hit.</summary>
internal static class ShootingRange
{
    private const float LeftEnd = 31;
    private const float RightEnd = -15;

    [PlaygroundScene("range", "the shooting range: take a weapon or change it with 1 and 2; the mouse aims, shoots and throws")]
    private static void Build()
    {
        ResourcesMgr.Ensure();
        var view = Stage.Open(6, 0);
        new GameObject("Battle").AddComponent<MultiPlayerMgr>();
        new GameObject("Systems").AddComponent<SystemRunner>();
        Wall("Floor", new Vector3(0, -2, (LeftEnd + RightEnd) / 2), new Vector3(6, 4, LeftEnd - RightEnd + 8));
        Wall("LeftWall", new Vector3(0, 5, LeftEnd + 2), new Vector3(6, 14, 4));
        Wall("RightWall", new Vector3(0, 5, RightEnd - 2), new Vector3(6, 14, 4));
        Wall("Ledge", new Vector3(0, 3.2f, -11.5f), new Vector3(6, 0.6f, 3));
        Target(new Vector3(0, 7, -6));
        Target(new Vector3(0, 7.5f, -9));

        var fighter = Add(new Vector3(0, 0, 3), 1, 1);
        fighter.gameObject.AddComponent<KeyboardMoves>();
        fighter.gameObject.AddComponent<MouseFight>();
        fighter.gameObject.AddComponent<WeaponChooser>();
        fighter.SetHasControl();
        var follow = view.gameObject.AddComponent<Follow>();
        (follow.target, follow.y, follow.offset_z) = (fighter.hipRig.transform, 2.4f, -3);
        Add(new Vector3(0, 0, -4), 0, 2).gameObject.AddComponent<Dummy>();
        for (var id = 1; Template.Exists($"Weapons/{id - 1}/s{id - 1}.template"); id++)
        {
            new GameObject("Stand") { transform = { position = new Vector3(0, 0, 5.5f + id * 2) } }.AddComponent<WeaponStand>().weaponId = id;
        }
        IDeathRules.Live = new KillMoment();
    }

    private static void Wall(string name, Vector3 center, Vector3 size) => Stage.Block(name, center, size, Stage.Ground).layer = ConstLayers.FixedTerrain;

    /// <summary>A board on a rope.</summary>
    private static void Target(Vector3 hook)
    {
        var board = Stage.Thing(PrimitiveType.Cylinder, hook + Vector3.down * 3, new Vector3(1.6f, 0.2f, 1.6f), Stage.Colour("#FFF8EC"), 12);
        board.gameObject.layer = ConstLayers.Terrain;
        board.gameObject.AddComponent<SyncableObject>();
    }

    private static PlayerRootScript Add(Vector3 place, int colour, int seat)
    {
        var made = Template.Load("Misc/Game/Character/Character.template").Instantiate();
        made.transform.position = place;
        foreach (var part in made.GetComponentsInChildren<Transform>(true))
        {
            part.gameObject.layer = CharacterLayers.First + seat - 1;
        }
        var fighter = made.GetComponent<PlayerRootScript>()!;
        fighter.info.luuid = seat == 1 ? StaticData.luuid : -seat;
        fighter.syncPlayer.id = seat;
        Sketch(made, Stage.Seats[colour]);
        return fighter;
    }

    private static void Sketch(GameObject fighter, Color color)
    {
        foreach (var c in fighter.GetComponentsInChildren<Collider>())
        {
            var s = c.gameObject.FetchComponent<ShapeRenderer>();
            s.color = color;
            s.outlineWidth = 2.5f;
            switch (c)
            {
                case SphereCollider b: s.kind = ShapeKind.Sphere; s.size = Vector3.one * (2 * b.radius); break;
                case BoxCollider b: s.size = b.size; break;
                case CapsuleCollider b: s.size = b.direction == 0 ? new(b.height, b.radius * 2, b.radius * 2) : new(b.radius * 2, b.height, b.radius * 2); break;
            }
        }
    }
}
