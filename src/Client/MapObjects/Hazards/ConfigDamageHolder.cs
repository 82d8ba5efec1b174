using Client.Player;

namespace Client.MapObjects;

/// <summary>Stores whether the object may be destroyed; nothing uses that yet.</summary>
public abstract class ConfigMapObjectBase : ScriptBehaviour
{
    public bool CanDestroy => canDestroy;

    protected bool canDestroy { get; set; }
}

/// <summary>Hurts characters that touch it, each a limited number of times.</summary>
public sealed class ConfigDamageHolder : ConfigMapObjectBase
{
    private readonly Dictionary<PlayerRootScript, int> _hitCounts = [];

    public int damage = 10;

    /// <summary>How many times it hurts the same character.</summary>
    public int damage_per = 1;

    public int GetDamageTimes(PlayerRootScript fighter) => _hitCounts.GetValueOrDefault(fighter);

    protected override void OnCollisionEnter(Collision collision)
    {
        if (!TouchedFighter.TryFind(collision.gameObject, out var touchedFighter) || GetDamageTimes(touchedFighter.Fighter) >= damage_per)
        {
            return;
        }
        // A touch of the character's weapon counts too, though it doesn't hurt.
        _hitCounts[touchedFighter.Fighter] = GetDamageTimes(touchedFighter.Fighter) + 1;
        touchedFighter.Hurt(damage);
        touchedFighter.ShowSparks(damage, transform.position, transform.forward);
    }
}
