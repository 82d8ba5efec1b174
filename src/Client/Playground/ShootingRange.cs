/*
 * Sets up a stage with one controllable fighter and a weapon to pick up. The fighter comes from
 * the character template, gets keyboard and mouse components, and is made visible by Sketch, which
 * draws its colliders. MultiPlayerMgr has to be created before the weapon is requested from it.
 */
using Client.Data;
using Client.Match;
using Client.Player;

namespace Client.Playground;

/// <summary>One fighter, a dummy, and all weapons.</summary>
internal static class ShootingRange
{
    [PlaygroundScene("range", "the shooting range")]
    private static void Build()
    {
        ResourcesMgr.Ensure();
        Stage.Open(6, 60);
        new GameObject("Battle").AddComponent<MultiPlayerMgr>();
        new GameObject("Systems").AddComponent<SystemRunner>();
        var fighter = Template.Load("Misc/Game/Character/Character.template").Instantiate();
        fighter.AddComponent<KeyboardMoves>();
        fighter.AddComponent<MouseFight>();
        Sketch(fighter);
        var root = fighter.GetComponent<PlayerRootScript>()!;
        root.SetHasControl();
        // The first argument is the weapon's number, the second its spawn id.
        MultiPlayerMgr.ins!.OnSpawnWeapon(1, 40)!.transform.position = new Vector3(0, 3, -3);
    }

    /// <summary>
    /// Adds a ShapeRenderer to the object of each collider, sized from the collider, so that what
    /// is seen matches what is hit.
    /// </summary>
    private static void Sketch(GameObject fighter)
    {
        foreach (var c in fighter.GetComponentsInChildren<Collider>())
        {
            var s = c.gameObject.AddComponent<ShapeRenderer>();
            s.color = Stage.Seats[1];
            s.outlineWidth = 2.5f;
            switch (c)
            {
                // A sphere's size is its diameter, hence twice the radius.
                case SphereCollider b: s.kind = ShapeKind.Sphere; s.size = Vector3.one * (2 * b.radius); break;
                case BoxCollider b: s.size = b.size; break;
                // Direction 0 is a capsule lying along x, so its height goes into x: height 1 and
                // radius 0.2 give (1, 0.4, 0.4). Otherwise the height goes into y.
                case CapsuleCollider b: s.size = b.direction == 0 ? new(b.height, b.radius * 2, b.radius * 2) : new(b.radius * 2, b.height, b.radius * 2); break;
            }
        }
    }
}
