using Client.Data;
using Client.MapObjects;
using Client.Match;
using Client.Multiplayer;
using Client.Player;

namespace Client.Ai;

/// <summary>Finds enemies, weapons and other objects for a bot.</summary>
public sealed class BotPerception(PlayerRootScript self)
{
    /// <summary>The bot switches to another enemy only if that one is nearer than this fraction of the current enemy's distance.</summary>
    private const float TargetSwitchRatio = 0.7f;

    private const float ShotRadius = 0.4f;

    private static readonly List<GameObject> s_noWeapons = [];

    private readonly HashSet<GameObject> _ignoredWeapons = [];
    private PlayerRootScript? _enemy;

    private static List<GameObject> Weapons => MultiPlayerMgr.ins?.LooseWeapons ?? s_noWeapons;

    /// <summary>The nearest living enemy. The bot keeps its current one unless another is far nearer.</summary>
    public PlayerRootScript? FindAttack()
    {
        if (GameMgr.ins is not { } match)
        {
            return null;
        }
        var minDistance = float.PositiveInfinity;
        PlayerRootScript? best = null;
        foreach (var other in match.characterAllList)
        {
            if (!IsEnemy(other))
            {
                continue;
            }
            var distance = Distance(other.hipRig.position) * (other == _enemy ? TargetSwitchRatio : 1);
            if (distance < minDistance)
            {
                (best, minDistance) = (other, distance);
            }
        }
        return _enemy = best;
    }

    /// <summary>Fighters who face the same boss aren't enemies.</summary>
    public bool IsEnemy(PlayerRootScript? other) =>
        other != null && other != self && other.info != null && !other.info.isNotAlive && !self.IsSameTeam(other) && MachineBoss is null
        && (GameMgr.ins?.BossController is not { } boss || boss == self || boss == other);

    /// <summary>The behavior that currently takes precedence over all others; null if there is none.</summary>
    public EBehavior? PriorityBehavior =>
        self.flyAble ? EBehavior.BeBoss
        : AIBehaviorFlee.ShouldFlee(self) ? EBehavior.Flee
        : FindObjective() is not null ? EBehavior.FetchObjective
        : MachineBoss is not null ? EBehavior.FightBoss
        : null;

    /// <summary>The machine boss that all players fight together.</summary>
    public static MapObjectBoss3? MachineBoss => MapObjectBoss3.ins is { IsDead: false } boss ? boss : null;

    /// <summary>What the bot should fetch: the hat that turns a fighter into the boss, or the soul of a dead teammate, to revive them.</summary>
    public Transform? FindObjective()
    {
        if (ChangeToBossTicker.ins is { IsHatAvailable: true } hat)
        {
            return hat.transform;
        }
        if (GameMgr.ins is not { Rules.Souls: { } souls } match)
        {
            return null;
        }
        foreach (var other in match.characterAllList)
        {
            if (other != null && other != self && self.IsSameTeam(other) && souls.GetSoul(other) is { } soul)
            {
                return soul;
            }
        }
        return null;
    }

    /// <summary>Whether a loose weapon is within one of the two distances: the horizontal (x) or the vertical one (y).</summary>
    public bool SearchWeapon(Vector2 maxDistances)
    {
        foreach (var weapon in Weapons)
        {
            var offset = weapon.transform.position - self.hipRig.position;
            if ((Math.Abs(offset.z) <= maxDistances.x || Math.Abs(offset.y) <= maxDistances.y) && !_ignoredWeapons.Contains(weapon))
            {
                return true;
            }
        }
        return false;
    }

    public Transform? SearchNearestWeapon()
    {
        Transform? best = null;
        var minDistance = float.PositiveInfinity;
        foreach (var weapon in Weapons)
        {
            if (Distance(weapon.transform.position) is var distance && distance < minDistance && !_ignoredWeapons.Contains(weapon))
            {
                (best, minDistance) = (weapon.transform, distance);
            }
        }
        return best;
    }

    /// <summary>Ignores a weapon from now on, because the bot can't reach it.</summary>
    public void IgnoreWeapon(Transform weapon) => _ignoredWeapons.Add(weapon.gameObject);

    /// <summary>Whether no obstacle stands between the bot and an enemy. Objects whose names mark them as deadly (<see cref="Hazards"/>) don't count.</summary>
    public bool HasClearShot(PlayerRootScript enemy)
    {
        var from = self.hipRig.position + Vector3.up;
        return !Physics.Linecast(from, enemy.hipRig.position, out var hit, ConstLayers.Solid) || !Hazards.StopsShots(hit.collider.gameObject);
    }

    /// <summary>
    /// Whether a shot now would spare teammates and all who fight a boss together with the bot. The machine boss hangs above the fighters, so only a shot
    /// that hits it is safe.
    /// </summary>
    public bool IsShotSafe
    {
        get
        {
            var mayHaveAllies = MachineBoss is not null || GameMgr.ins?.BossController is not null || MatchSetup.CurrentMode.HasTeams;
            if (!mayHaveAllies || self.aggress.attachedArmed is not { } gun)
            {
                return true;
            }
            Physics.SphereCast(gun.transform.position, ShotRadius, gun.transform.forward, out var hit, layerMask: ~(1 << self.gameObject.layer),
                triggers: QueryTriggerInteraction.Ignore);
            return MachineBoss is { } boss ? hit.collider == boss.GetComponent<Collider>()
                : hit.transform?.root.GetComponent<PlayerRootScript>() is not { info.isNotAlive: false } other || IsEnemy(other);
        }
    }

    private float Distance(Vector3 position) => (position - self.hipRig.position).magnitude;
}
