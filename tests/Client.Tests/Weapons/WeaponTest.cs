using Client.Data;
using Client.Multiplayer;
using Client.Player;
using Client.Tests.Player;

namespace Client.Tests.Weapons;

/// <summary>Has a floor, loaders for content and a <see cref="MultiPlayerMgr"/>, but no match. Each fighter has a layer of their own.</summary>
public abstract class WeaponTest : FighterTest
{
    protected WeaponTest()
    {
        ResourcesMgr.EnsureLoaders();
        new GameObject("Battle").AddComponent<MultiPlayerMgr>();
    }

    /// <param name="index">0 for the local player.</param>
    protected PlayerRootScript CreatePlayer(Vector3 position, int index = 0, int weaponId = 0)
    {
        var fighter = CreateFighter(position);
        foreach (var part in fighter.GetComponentsInChildren<Transform>(true))
        {
            part.gameObject.layer = CharacterLayers.First + index;
        }
        fighter.syncPlayer.id = index + 1;
        fighter.info.luuid = index == 0 ? StaticData.luuid : -index;
        if (weaponId > 0)
        {
            fighter.aggress.AssignArmer(weaponId);
        }
        return fighter;
    }

    protected void Aim(PlayerRootScript fighter, float degrees)
    {
        fighter.playerOpt.aim = Aiming.FromAngle(degrees);
        fighter.isLookRightNow = MathF.Cos(degrees * Mathf.Deg2Rad) >= 0;
    }
}
