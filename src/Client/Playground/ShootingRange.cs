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
        var root = fighter.GetComponent<PlayerRootScript>()!;
        root.SetHasControl();
        MultiPlayerMgr.ins!.OnSpawnWeapon(1, 40)!.transform.position = new Vector3(0, 3, -3);
    }
}
