using Client.Multiplayer;

namespace Client.Player;

/// <summary>A character that something has touched, and the touched part of its body, or its weapon.</summary>
public readonly struct TouchedFighter
{
    private readonly RigidbodiesBodyUnit? _part;

    private TouchedFighter(PlayerRootScript fighter, RigidbodiesBodyUnit? part) => (Fighter, _part) = (fighter, part);

    public PlayerRootScript Fighter { get; }

    public bool IsOnlyWeaponTouched => _part.Alive() is { thisIsWeapon: true };

    /// <summary>False if the object isn't part of a character.</summary>
    public static bool TryFind(GameObject touched, out TouchedFighter touchedFighter)
    {
        var fighter = touched.transform.root.GetComponent<PlayerRootScript>();
        touchedFighter = fighter == null ? default : new TouchedFighter(fighter, touched.GetComponent<RigidbodiesBodyUnit>());
        return fighter != null;
    }

    /// <summary>The host subtracts the hit points, unless only the weapon was touched.</summary>
    public void Hurt(int damage)
    {
        if (IBattleConnection.Live.IsHost && !IsOnlyWeaponTouched)
        {
            Fighter.GetComponent<PlayerHealth>()?.TakeDamage(damager: null, damage);
        }
    }

    /// <summary>Like <see cref="Hurt"/>, with sparks that all clients show.</summary>
    public void HurtWithSparks(int damage, Vector3 position, Vector3 direction)
    {
        if (_part == null)
        {
            Hurt(damage);
        }
        else if (!IsOnlyWeaponTouched)
        {
            _part.Hurt(damage, position, direction, damager: null);
        }
    }

    public void ShowSparks(int damage, Vector3 position, Vector3 direction)
    {
        if (!IsOnlyWeaponTouched)
        {
            _part.Alive()?.TakeDamageWithParticlePreShow(damage, position, direction);
        }
    }
}
