using System.Collections;
using Client.Ai;
using Client.Core;
using Client.Data;
using Client.Match;
using Client.Player;
using Client.Weapons;

namespace Client.Modes;

/// <summary>The other characters of the tutorial. They appear frozen, then get a weapon and a behavior if they need them, and are then released.</summary>
public sealed class GuideNpcMgr : ScriptBehaviour
{
    private const int Seat = 2;
    private const int Green = 3;

    /// <summary>Seconds until a new character is armed, and then until it is released.</summary>
    private const float StateDuration = 0.1f;

    /// <summary>Slightly different from the green that players can choose.</summary>
    private static readonly Color s_green = new Color32(145, 235, 15, 255);

    private readonly Dictionary<PlayerRootScript, NpcState> _npcs = [];

    private enum NpcState
    {
        Start,
        Armed,
        Live,
        Dead,
    }

    /// <summary>Creates all characters of a configuration.</summary>
    public void CreateNpc(int npcConfigId)
    {
        if (ConfigLoader.ins is not { } loader)
        {
            return;
        }
        if (loader.GetConfig<ConfigNPC>($"{npcConfigId}") is { } config)
        {
            config.npcList.ForEach(CreateOneNpc);
        }
        else
        {
            Debug.LogError($"CreateNpc error can not find config:{npcConfigId}");
        }
    }

    public void CreateOneNpc(NpcData data)
    {
        if (GuideNpcRevivePoint.GetPoint(data.posId) is not { } point)
        {
            Debug.LogError($"can not find npc revive point :{data.posId}");
            return;
        }
        if (CharacterFactory.Create(Seat) is not { } fighter)
        {
            return;
        }
        // A character who should be fought with fists mustn't find the gun that the player has just thrown away.
        if (data is { weaponId: < 0, ai: > 0 })
        {
            Array.ForEach(FindObjectsOfType<WeaponArmer>(), static weapon => Destroy(weapon.gameObject));
        }
        // The player has just tried the shield, and needs it again in this fight.
        if (data.ai > 0)
        {
            PlayerRootScript.self?.playerOpt.shieldCooldown.End();
        }
        // This component would give the character a player's color later.
        Object.DestroyImmediate(fighter.GetComponent<PlayerColor>());
        var color = StaticData.GetOpponentColor(preferred: Green);
        PlayerRootScript.SetColor(fighter, color == Green ? s_green : WCommonDefine.RoleColors[color - 1], ConstLayers.Player21, colorId: 0);
        fighter.SetFrozen(true);
        fighter.MoveHipTo(point.transform.position);
        // Marks a character of the tutorial, which then handles its death.
        fighter.isRobot = true;
        _npcs[fighter] = NpcState.Start;
        if (data.skinId > 0)
        {
            StaticData.LoadSingleSkinInfo(data.skinId);
            StaticData.SetPlayerSingleSkin(fighter);
        }
        if (data.hp > 0)
        {
            fighter.health.hp = data.hp;
        }
        if (data.npcFixedPosition)
        {
            fighter.FetchComponent<CreateFixedJointWhenTouchGround>();
        }
        StartCoroutine(Activate(fighter, data));
    }

    /// <summary>The character's body stays. After the death of the last one the tutorial continues.</summary>
    public void NpcDie(PlayerRootScript fighter)
    {
        if (!_npcs.ContainsKey(fighter))
        {
            return;
        }
        _npcs[fighter] = NpcState.Dead;
        if (_npcs.Values.All(static state => state == NpcState.Dead))
        {
            GuideMgr.ins?.TriggerDrama(GuideTriggerType.NpcAllDead);
        }
    }

    public Transform? FindLiving() => _npcs.Keys.FirstOrDefault(IsLiving)?.hip.transform;

    /// <summary>Removes all characters.</summary>
    public void RemoveNpc()
    {
        foreach (var fighter in _npcs.Keys)
        {
            Destroy(fighter == null ? null : fighter.gameObject);
        }
        _npcs.Clear();
    }

    private bool IsLiving(PlayerRootScript fighter) => fighter != null && _npcs.GetValueOrDefault(fighter, NpcState.Dead) != NpcState.Dead;

    private IEnumerator Activate(PlayerRootScript fighter, NpcData data)
    {
        yield return new WaitForSeconds(StateDuration);
        if (!IsLiving(fighter))
        {
            yield break;
        }
        _npcs[fighter] = NpcState.Armed;
        if (data.weaponId >= 0)
        {
            fighter.aggress.AssignArmer(WeaponNumbers.ToOneBased(data.weaponId));
        }
        if (data.ai > 0)
        {
            APCCommon.AddAI(fighter, data.ai);
        }
        yield return new WaitForSeconds(StateDuration);
        if (IsLiving(fighter))
        {
            _npcs[fighter] = NpcState.Live;
            fighter.SetFrozen(false);
        }
    }
}
