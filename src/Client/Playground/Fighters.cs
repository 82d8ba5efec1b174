using Client.Data;
using Client.Match;
using Client.Player;

namespace Client.Playground;

/// <summary>Puts fighters into playground scenes.</summary>
internal static class Fighters
{
    /// <summary>The index counts from 0 and also determines the color.</summary>
    public static PlayerRootScript Add(Vector3 position, int index = 0)
    {
        ResourcesMgr.EnsureLoaders();
        if (SystemRunner.ins == null)
        {
            new GameObject("Systems").AddComponent<SystemRunner>();
        }
        var fighter = CharacterFactory.Create(index + 1)!;
        fighter.transform.position = position;
        PlayerRootScript.SetColor(fighter, 1 + index % WCommonDefine.COLOR_MAX, fighter.info.layer);
        return fighter;
    }

    /// <summary>Lets the local player control the fighter.</summary>
    public static PlayerRootScript GiveControl(PlayerRootScript fighter)
    {
        fighter.SetHasControl();
        return fighter;
    }
}
