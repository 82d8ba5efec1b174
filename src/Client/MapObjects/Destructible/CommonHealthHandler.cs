using Client.Core;
using Client.Multiplayer;
using Client.Player;

namespace Client.MapObjects;

/// <summary>The hit points of a map object, such as a boss. In network matches only the host reduces them.</summary>
public sealed class CommonHealthHandler : ScriptBehaviour
{
    public int max_hp = 6000;
    public int hp = 6000;
    public Tag _Tag;

    /// <summary>The number of health bars that show the hit points.</summary>
    public int curBloodBars = 1;

    private bool _isDead;
    private SyncableMapObject? _sync;

    public enum Tag
    {
        None,
        MapObjectBoss3,
    }

    public void TakeDamage(PlayerRootScript? fighter, DamageTaker.DamageType type, int damage)
    {
        if (IBattleConnection.Live.IsNetwork && (!IBattleConnection.Live.IsHost || fighter == null))
        {
            return;
        }
        hp = Math.Clamp(hp - damage, 0, max_hp);
        if (_sync != null)
        {
            _sync.SendTakeDamage((int)type, IBattleConnection.Live.IsNetwork ? fighter!.info.luuid : 0, hp);
        }
    }

    /// <summary>Applies the hit points that the host has determined.</summary>
    public void TakeDamageNet(int type, long attacker, int new_hp)
    {
        if (new_hp < 1 && !_isDead)
        {
            _isDead = true;
            if (_sync != null)
            {
                _sync.Die(attacker);
            }
        }
        hp = new_hp;
        Base.Events.ins.FireLua("uib", "CommonHealthHandlerHpChange", (int)_Tag, hp, max_hp, curBloodBars);
    }

    protected override void Awake()
    {
        _sync = this.GetComponentFully<SyncableMapObject>();
        if (_sync == null)
        {
            Debug.LogError("The hit points can't be sent: there is no SyncableMapObject", this);
        }
    }
}
