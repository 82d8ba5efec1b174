/*
 * Builds three fights in the same ring. Each scene calls BuildRing first, for the loaders,
 * settings, shaking camera, walls and slow motion, then adds fighters and gives the local player
 * control of one. Opponents get their behavior from components on the fighter's own object.
 * Fighters line up along z, with larger values to the left, and have to start between the inner
 * wall faces at 6.3 and -6.3.
 */
using Client.Data;
using Client.Player;
using Client.Presentation;

namespace Client.Playground;

/// <summary>Fights without weapons to pick up.</summary>
internal static class FightScenes
{
    [PlaygroundScene("fight", "Punch a dummy that gets up again: the mouse aims and punches, shift raises the shield.")]
    private static void Sparring()
    {
        BuildRing();
        Fighters.GiveControl(Fighters.Add(new Vector3(0, 0, 1)));
        Fighters.Add(new Vector3(0, 0, -0.6f), 1).gameObject.AddComponent<Dummy>();
    }

    [PlaygroundScene("brawl", "Four hotheads go at each other; watch, or join in as the first of them.")]
    private static void Brawl()
    {
        BuildRing();
        Fighters.GiveControl(Fighters.Add(new Vector3(0, 0, 5)));
        for (var index = 1; index < 4; index++)
        {
            // Indexes 1 to 3 start at z = 1.4, -1.2 and -3.8, all to the right of the player.
            Fighters.Add(new Vector3(0, 0, 4 - index * 2.6f), index).gameObject.AddComponent<AttackNearest>();
        }
        // Has to follow the last Add, as it finds only fighters that exist by now; the player's is
        // among them.
        foreach (var fighter in Object.FindObjectsOfType<PlayerRootScript>())
        {
            fighter.gameObject.AddComponent<ReviveAfterDelay>();
        }
    }

    [PlaygroundScene("boss", "You are the boss: fly with A, D, W and S, and shoot at three hotheads.")]
    private static void Boss()
    {
        BuildRing();
        DemoScene.CreateBlock("Ceiling", new Vector3(0, 6.8f, 0), new Vector3(4, 1, 13), DemoScene.GroundColor);
        // Index 4 keeps the player's number and color index apart from those of opponents 1 to 3.
        Fighters.GiveControl(Fighters.Add(new Vector3(0, 0, 5), 4)).ChangeToBoss();
        for (var index = 1; index < 4; index++)
        {
            var fighter = Fighters.Add(new Vector3(0, 0, 4 - index * 2.6f), index);
            // Gives an opponent of the boss more hit points.
            fighter.ChangeToBossNormal();
            fighter.gameObject.AddComponent<AttackNearest>();
            fighter.gameObject.AddComponent<ReviveAfterDelay>();
        }
    }

    private static void BuildRing()
    {
        ResourcesMgr.EnsureLoaders();
        new GameObject("Settings").AddComponent<Settings>();
        DemoScene.AddCameraShake(DemoScene.Open(3.6f));
        DemoScene.CreateBlock("Left wall", new Vector3(0, 4, 6.8f), new Vector3(4, 10, 1), DemoScene.GroundColor);
        DemoScene.CreateBlock("Right wall", new Vector3(0, 4, -6.8f), new Vector3(4, 10, 1), DemoScene.GroundColor);
        new GameObject("Time").AddComponent<SlowMotion>();
    }
}
