using Client.MapObjects;
using Client.Maps;
using Client.Multiplayer;
using Client.Presentation;
using Wire.Battle;

namespace Client.Player;

/// <summary>
/// A character's hit points. The host decides about damage, except for some deaths in races, which the runner's own client reports. Other clients apply the
/// messages.
/// </summary>
public sealed class PlayerHealth : ScriptBehaviour
{
    /// <summary>Damage from this amount on also hurts invulnerable fighters unless <see cref="Invulnerability.Hold"/> blocks it, too.</summary>
    public const int MinDeadlyDamage = 1000;

    /// <summary>Seconds after a fighter appears or is revived in which nothing hurts them.</summary>
    private const float SpawnProtectionSeconds = 0.5f;

    /// <summary>Seconds; hits that follow each other faster cause only one flash.</summary>
    private const float FlashInterval = 0.201f;

    /// <summary>The factor on all damage once only bots are alive: it shortens the time for which dead players have to watch.</summary>
    private const int BotsOnlyDamageFactor = 3;

    private const int OutsideFieldDamage = 2000;
    private const float HalfFieldHeight = 40;
    private const float HalfFieldWidth = 50;

    private const int DefaultHealth = 100;

    private int _hp = DefaultHealth;

    public float fullHp = DefaultHealth;

    /// <summary>One of them is played when the fighter dies.</summary>
    public AudioClip[] deathClips = [];

    /// <summary>The number of bars that show the hit points.</summary>
    public int curBloodBars = 1;

    /// <summary>Seconds since the fighter appeared or was revived.</summary>
    [NotCloned] public float timeFromAwake;

    /// <summary>Seconds since the last hit that made the fighter flash.</summary>
    [NotCloned] public float timeFromReduceHpFormHit = 1;

    /// <summary>Seconds since the fighter died; 0 while alive.</summary>
    [NotCloned] public float timeForDeath;

    private PlayerRootScript _fighter = null!;
    private Action<PlayerHealth>? _dieEvent;

    /// <summary>Raised when the local player's fighter has died.</summary>
    public static event Action? SelfDied;

    /// <summary>Raised after a hit, with the lost hit points, which may be 0.</summary>
    public event Action<int>? Hurt;

    [NotCloned]
    public float hp
    {
        get => _hp;
        set
        {
            _hp = (int)value;
            if (_fighter != null)
            {
                Base.Events.ins.FireLua("Battle", "PLAYER_HP_CHANGE", _fighter.GetTeamId(), _fighter.IsLocalPlayer, _hp, fullHp, _fighter.flyAble,
                    curBloodBars, _fighter.info.uuid);
            }
        }
    }

    /// <summary>The part of a boss's hit points that is left, from 0 to 1.</summary>
    public float BossHpRate => hp / fullHp;

    /// <summary>True just after the fighter has appeared or was revived, and after the match, when projectiles may still be in the air.</summary>
    private bool IsProtected => timeFromAwake < SpawnProtectionSeconds || IMatch.IsOver;

    public void TakeDamage(PlayerRootScript? damager, int damage) => ApplyDamage(damager, damage, IBattleConnection.Live.IsHost);

    /// <summary>Like <see cref="TakeDamage"/>, but the client that calls it decides, even if it isn't the host.</summary>
    public void TakeDamageSelf(PlayerRootScript? damager, int damage) => ApplyDamage(damager, damage, decidesHere: true);

    /// <summary>Applies a decision: the attacker's seat in the room, or 0 for none, and the remaining hit points. The damage itself isn't used.</summary>
    public void TakeDamageNet(int attackerId, int newHealth, int damage = 0)
    {
        if (attackerId > 0 && MultiPlayerMgr.ins?.GetSyncPlayer(attackerId) is { } attacker)
        {
            _fighter.lastTakeDamager = attacker.GetComponent<PlayerRootScript>();
        }
        var lost = _hp - newHealth;
        hp = newHealth;
        SafeInvoker.CallAll(Hurt, lost);
        if (_hp <= 0)
        {
            Death();
        }
        if (timeFromReduceHpFormHit > FlashInterval)
        {
            timeFromReduceHpFormHit = 0;
        }
    }

    public void Death()
    {
        if (_fighter.info.isNotAlive)
        {
            return;
        }
        _fighter.info.isNotAlive = true;
        _fighter.playerDefence.Over();
        // The dead have no triangle over their heads.
        _fighter.MiscSet.Alive()?.SetTriangle();
        BattleSound.PlayRandom(_fighter, deathClips);
        if (_fighter.IsLocalPlayer || _fighter.lastTakeDamager is { IsLocalPlayer: true })
        {
            SlowMotion.Run(timeScale: 0.25f, seconds: 0.6f);
        }
        _fighter.aggress.DropWeapon(DropWeaponType.SpawnNew);
        IMatch.Live?.OnFighterDied(_fighter);
        if (_fighter.IsLocalPlayer)
        {
            _fighter.playerOpt.fire.Cancel();
            // Players who are out hear the fight from where they see it, not from where they lie.
            Settings.SetAudioListenerParentTranform(null);
            SafeInvoker.CallAll(SelfDied);
        }
        BroadcastDieEvent();
    }

    /// <summary>Revives the fighter with all hit points; for a moment nothing can hurt them.</summary>
    public void Revive()
    {
        _fighter.info.isNotAlive = false;
        _fighter.MiscSet.Alive()?.SetTriangle();
        _fighter.info.timeForPlayerDropFromSky = 2;
        _fighter.lastTakeDamager = null;
        _fighter.playerOpt.ClearTaps();
        _fighter.mSkatingWidget.Reset();
        _fighter.physics.move.rateForAdded = PhysicsMisc.Movetivation.FullRate;
        timeFromAwake = 0;
        hp = fullHp;
        if (_fighter.IsLocalPlayer)
        {
            Settings.SetAudioListenerParentTranform(_fighter.hip.transform);
        }
    }

    /// <summary>Sets the highest number of hit points, and heals the fighter fully.</summary>
    public void SetMaxHealth(float points, int bars)
    {
        (fullHp, curBloodBars) = (points, bars);
        hp = points;
    }

    public void ResetMaxHealth() => SetMaxHealth(DefaultHealth, 1);

    public void AddDieEvent(Action<PlayerHealth> listener) => _dieEvent += listener;

    public void RemoveDieEvent(Action<PlayerHealth> listener) => _dieEvent -= listener;

    /// <summary>Calls the listeners on this client; sends nothing to others.</summary>
    public void BroadcastDieEvent() => SafeInvoker.CallAll(_dieEvent, this);

    /// <summary>Once in each physics step.</summary>
    internal void Tick(float dt)
    {
        timeFromAwake += dt;
        timeFromReduceHpFormHit += dt;
        timeForDeath = _fighter.info.isNotAlive ? timeForDeath + dt : 0;
        if (IsOutsideField())
        {
            TakeDamage(null, OutsideFieldDamage);
        }
    }

    protected override void Awake() => _fighter = GetComponent<PlayerRootScript>()!;

    protected override void Start() => fullHp = hp;

    protected override void OnDestroy() => _dieEvent = null;

    /// <summary>
    /// True if the fighter is outside the field, which kills where a level has no deadly edges. False between two levels, since winners are cheered where they
    /// are, and in races, whose finish may lie far outside.
    /// </summary>
    private bool IsOutsideField()
    {
        var position = _fighter.info.playerTransformForTheTop.position;
        if (IMatch.Live is null && !IBattleConnection.Live.IsNetwork)
        {
            // Places without a match may be longer than a field. Only players who have climbed over the walls have to die, or they would fall for ever.
            return position.y < -HalfFieldHeight && _fighter.hasControl;
        }
        return (Math.Abs(position.y) > HalfFieldHeight || Math.Abs(position.z) > HalfFieldWidth)
            && !_fighter.flyAble
            && IBattleConnection.Live is { IsNetwork: true, IsHost: true }
            && IMatch.Live is null or { GameHasStartForMap: true } or { IsInRoomLobby: true }
            && SceneLevelInfo.GetLatestMapInfo() is null or { mode: MapGameMode.Normal };
    }

    private void ApplyDamage(PlayerRootScript? damager, int damage, bool decidesHere)
    {
        if (_fighter.info.isNotAlive || _fighter.info.Invulnerability.Blocks(damage))
        {
            return;
        }
        if (damager != null)
        {
            _fighter.lastTakeDamager = damager;
        }
        // Only the client that decides checks the protection: on the others the fighter may have appeared a moment later.
        if (!decidesHere || IsProtected)
        {
            return;
        }
        var harm = IMatch.Live is { AreOnlyBotsLeft: true } ? (long)damage * BotsOnlyDamageFactor : damage;
        var remaining = (int)Math.Clamp(_hp - harm, 0, fullHp);
        // The message names who gets the credit, since not every client has seen the push over the edge. Without an attacker, it names the fighter.
        if (damager == null && remaining == 0)
        {
            damager = _fighter.WasHurtRecently ? _fighter.lastTakeDamager.Alive() ?? _fighter : _fighter;
        }
        var attacker = damager == null ? 0 : damager.syncPlayer.id;
        if (IBattleConnection.Live.IsNetwork)
        {
            _fighter.syncPlayer.SendPlayerTakeDamage(attacker, remaining, damage);
        }
        TakeDamageNet(attacker, remaining, damage);
    }
}
