using Client.Multiplayer;
using Wire.Battle;

namespace Client.Player;

/// <summary>
/// A character's identity in its room, and the messages about it: <c>Send...</c> sends one, <c>Sync...</c> applies one that has arrived.
/// </summary>
public sealed partial class SyncablePlayer : ScriptBehaviour
{
    /// <summary>The player's seat: their number in the room, counted from 1.</summary>
    [NotCloned] public int id;

    /// <summary>The kind of weapon in the fighter's hand, numbered from 1; 0 for none.</summary>
    public int HeldWeapon => _aggress.WeaponId;

    private Rigidbody[] _bodies = [];
    private PlayerRootScript _fighter = null!;
    private PlayerHealth _health = null!;

    /// <summary>The fighter's attacks, and the weapon in its hand.</summary>
    private PlayerAggress _aggress = null!;

    /// <summary>Sends a decision about the fighter's hit points.</summary>
    public void SendPlayerTakeDamage(int attacker, int new_hp, int damage) =>
        IBattleConnection.Live.Send(new PlayerTakeDamage(id, attacker, new_hp, damage));

    public void SyncPlayerTakeDamage(int attacker, int new_hp, int damage)
    {
        MultiPlayerMgr.ins?.GetSyncPlayer(attacker)?._aggress.OnDamageReported(_fighter, damage);
        _health.TakeDamageNet(attacker, new_hp, damage);
    }

    /// <summary>Sends a push on one of the fighter's bodies to the other clients; the caller applies it on this one.</summary>
    public void SendPlayerAddForce(int index, Vector3 force, ForceMode mode) =>
        IBattleConnection.Live.Send(new PlayerAddForce(id, index, new(force), (byte)mode));

    public void SyncPlayerAddForce(int index, Vector3 force, int mode)
    {
        if ((uint)index >= _bodies.Length)
        {
            Debug.LogError("SyncPlayerAddForce error can not find index  " + index);
        }
        else if (Enum.IsDefined((ForceMode)mode))
        {
            _bodies[index].AddForce(BodyPush.ClampImpulse(_bodies[index], force), (ForceMode)mode);
        }
    }

    protected override void Awake()
    {
        _bodies = transform.Find(PlayerRigidbodiesRoot.HolderName)?.GetComponentsInChildren<Rigidbody>(true) ?? [];
        for (var i = 0; i < _bodies.Length; i++)
        {
            _bodies[i].gameObject.AddComponent<RigidBodyIdentMapping>().Index = i;
        }
        _fighter = GetComponent<PlayerRootScript>()!;
        _aggress = GetComponent<PlayerAggress>()!;
        _health = GetComponent<PlayerHealth>()!;
    }
}
