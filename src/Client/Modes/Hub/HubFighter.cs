using Client.Core;
using Client.Data;
using Client.Match;
using Client.Player;

namespace Client.Modes;

/// <summary>The player's own fighter in the hub, who drops in from the sky after each death.</summary>
internal sealed class HubFighter(SceneGameLogin hub)
{
    private const float SlowMotion = 0.3f;

    /// <summary>Seconds of game time until the revival; slow motion stretches them.</summary>
    private const float DeathDuration = 0.5f;

    private static readonly Vector3 s_revivePos = new(0, 10, 6);

    private float _sinceDeath;
    private PlayerRootScript? _fighter;

    public PlayerRootScript? Fighter => _fighter.Alive();

    public bool HoldsWeapon => Fighter is { } fighter && fighter.aggress.attachedArmed is not null;

    /// <summary>Creates the fighter, or gives an existing one the account's current outfit and color, and puts it into the sky.</summary>
    public void Revive()
    {
        if (Fighter is not null)
        {
            Wardrobe.DressSelf();
        }
        else if (CharacterFactory.CreateLocal(seat: 1) is { } created)
        {
            created.gameObject.name += "Local";
            _fighter = created;
        }
        if (_fighter == null)
        {
            return;
        }
        _fighter.transform.position = s_revivePos;
        // This only protects from hits: a fighter who falls off the town's edge has to die.
        _fighter.info.Invulnerability.Hold(_fighter);
        PlayerRootScript.SetColor(_fighter, StaticData.colorId, ConstLayers.Player20);
    }

    public void Remove()
    {
        Object.Destroy(_fighter == null ? null : _fighter.gameObject);
        _fighter = null;
        EndDeath();
    }

    /// <summary>Called in each frame.</summary>
    public void ReviveAfterDeath()
    {
        if (Fighter is not { info.isNotAlive: true } dead)
        {
            return;
        }
        GameSpeed.Hold(hub, SlowMotion);
        _sinceDeath += Time.deltaTime;
        if (_sinceDeath > DeathDuration)
        {
            EndDeath();
            Object.DestroyImmediate(dead.gameObject);
            Revive();
        }
    }

    private void EndDeath()
    {
        _sinceDeath = 0;
        GameSpeed.Release(hub);
    }
}
