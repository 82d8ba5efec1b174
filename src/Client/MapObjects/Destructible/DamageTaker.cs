using Client.Core;
using Client.Player;

namespace Client.MapObjects;

/// <summary>Passes hits on to the hit points of its map object.</summary>
public sealed class DamageTaker : ScriptBehaviour
{
    private CommonHealthHandler? _health;

    /// <summary>Who has done the damage: a player, or anything else.</summary>
    public enum DamageType
    {
        Normal = 1,
        Player = 2,
    }

    /// <param name="how">How much damage it is.</param>
    public readonly record struct DamageData(DamageType type, int how, PlayerRootScript? who);

    /// <summary>False if the object has no <see cref="CommonHealthHandler"/>.</summary>
    public bool TakeDamage(DamageData data)
    {
        if (_health == null)
        {
            return false;
        }
        _health.TakeDamage(data.who, data.type, data.how);
        return true;
    }

    protected override void Awake()
    {
        _health = this.GetComponentFully<CommonHealthHandler>();
        if (_health == null)
        {
            // Means that the object lacks a CommonHealthHandler.
            Debug.LogError("make sure this has not health", this);
        }
    }
}
