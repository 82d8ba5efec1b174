using Client.Links;
using Client.MapObjects;
using Client.Maps;
using Client.Presentation;
using Wire.Battle;

namespace Client.Player;

/// <summary>A character's hit points. Only the host takes some away; the others follow its word.</summary>
public sealed class PlayerHealth : ScriptBehaviour
{
    /// <summary>Damage from this amount on kills a protected fighter too, unless the protection is whole (<see cref="Shelter.Hold"/>).</summary>
    public const int Deadly = 1000;

    /// <summary>Nobody dies in their first moment.</summary>
    private const float StartGuard = 0.5f;

    /// <summary>Hits that follow each other faster are one flash.</summary>
    private const float FlashPause = 0.201f;

    /// <summary>So much more everything hurts once only bots fight: whoever is out shall soon play again.</summary>
    private const int Haste = 3;

    private const int OutOfField = 2000;
    private const float FieldHeight = 40;
    private const float FieldWidth = 50;

    private const int UsualPoints = 100;

    private int _hp = UsualPoints;

    public float fullHp = UsualPoints;

    /// <summary>Played when the fighter is knocked out.</summary>
    public AudioClip[] deathClips = [];

    /// <summary>How many bars show the hit points.</summary>
    public int curBloodBars = 1;

    /// <summary>Seconds since the fighter came or came back.</summary>
    [NotCopied] public float timeFromAwake;

    /// <summary>Seconds since the fighter last turned red.</summary>
    [NotCopied] public float timeFromReduceHpFormHit = 1;

    /// <summary>Seconds since the fighter died; 0 while alive.</summary>
    [NotCopied] public float timeForDeath;

    private PlayerRootScript _fighter = null!;
    private Action<PlayerHealth>? _dieEvent;

    /// <summary>The one who is played here has died.</summary>
    public static event Action? SelfDied;

    /// <summary>Hit points were lost, and how many.</summary>
    public event Action<int>? Hurt;

    [NotCopied]
    public float hp
    {
        get => _hp;
        set
        {
            _hp = (int)value;
            if (_fighter != null)
            {
                Base.Events.ins.FireLua("Battle", "PLAYER_HP_CHANGE", _fighter.GetTeamId(), _fighter.IsLocal, _hp, fullHp, _fighter.flyAble,
                    curBloodBars, _fighter.info.uuid);
            }
        }
    }

    /// <summary>How much a boss has left, 0 to 1.</summary>
    public float BossHpRate => hp / fullHp;

    /// <summary>In the first moment, and behind the results, whatever is still in the air then.</summary>
    private bool IsGuarded => timeFromAwake < StartGuard || IMatch.IsOver;

    public void TakeDamage(PlayerRootScript? damager, int how) => Take(damager, how, IBattleLink.Live.IsHost);

    /// <summary>The machine that calls it decides, host or not.</summary>
    public void TakeDamageSelf(PlayerRootScript? damager, int how) => Take(damager, how, true);

    /// <summary>The host's word: an attacker's seat, or 0, and what is left.</summary>
    public void TakeDamageNet(int attackerId, int newHealth, int damage = 0)
    {
        if (attackerId > 0 && MultiPlayerMgr.ins?.GetSyncPlayer(attackerId) is { } attacker)
        {
            _fighter.lastTakeDamager = attacker.GetComponent<PlayerRootScript>();
        }
        var lost = _hp - newHealth;
        hp = newHealth;
        Guard.CallAll(Hurt, lost);
        if (_hp <= 0)
        {
            Death();
        }
        if (timeFromReduceHpFormHit > FlashPause)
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
        _fighter.MiscSet.Alive()?.SetTriangle();
        BattleSound.PlayAny(_fighter, deathClips);
        if (_fighter.IsLocal || _fighter.lastTakeDamager is { IsLocal: true })
        {
            SlowMotion.Moment(0.25f, 0.6f);
        }
        _fighter.aggress.DropWeapon(DropWeaponType.SpawnNew);
        IMatch.Live?.SomeoneDied(_fighter);
        if (_fighter.IsLocal)
        {
            _fighter.playerOpt.fire.Cancel();
            Guard.CallAll(SelfDied);
        }
        BroadcastDieEvent();
    }

    /// <summary>The fighter gets up again, whole, and for a moment nothing can hurt them.</summary>
    public void Revive()
    {
        _fighter.info.isNotAlive = false;
        _fighter.MiscSet.Alive()?.SetTriangle();
        _fighter.info.timeForPlayerDropFromSky = 2;
        _fighter.lastTakeDamager = null;
        _fighter.playerOpt.ForgetTaps();
        _fighter.mSkatingWidget.Reset();
        _fighter.physics.move.rateForAdded = PhysicsMisc.Movetivation.FullRate;
        timeFromAwake = 0;
        hp = fullHp;
    }

    /// <summary>Heals the fighter fully, and sets how much that is from now on.</summary>
    public void SetFull(float points, int bars)
    {
        (fullHp, curBloodBars) = (points, bars);
        hp = points;
    }

    public void SetUsual() => SetFull(UsualPoints, 1);

    public void AddDieEvent(Action<PlayerHealth> listener) => _dieEvent += listener;

    public void RemoveDieEvent(Action<PlayerHealth> listener) => _dieEvent -= listener;

    public void BroadcastDieEvent() => Guard.CallAll(_dieEvent, this);

    /// <summary>Once in each physics step.</summary>
    internal void Tick(float dt)
    {
        timeFromAwake += dt;
        timeFromReduceHpFormHit += dt;
        timeForDeath = _fighter.info.isNotAlive ? timeForDeath + dt : 0;
        if (IsLost())
        {
            TakeDamage(null, OutOfField);
        }
    }

    protected override void Awake() => _fighter = GetComponent<PlayerRootScript>()!;

    protected override void Start() => fullHp = hp;

    protected override void OnDestroy() => _dieEvent = null;

    /// <summary>
    /// The fighter has left the field, where levels have no edges of their own that kill. While one level makes way for the next nobody falls:
    /// winners are cheered wherever they are, and the finish of a race lies far outside.
    /// </summary>
    private bool IsLost()
    {
        var place = _fighter.info.playerTransformForTheTop.position;
        if (IMatch.Live is null && !IBattleLink.Live.IsNetwork)
        {
            // Halls are longer than fields. But players who have climbed over the walls of a place without a match would fall for ever.
            return place.y < -FieldHeight && _fighter.hasControl;
        }
        return (Math.Abs(place.y) > FieldHeight || Math.Abs(place.z) > FieldWidth)
            && !_fighter.flyAble
            && IBattleLink.Live is { IsNetwork: true, IsHost: true }
            && IMatch.Live is null or { GameHasStartForMap: true } or { IsGathering: true }
            && SceneLevelInfo.GetLatestMapInfo() is null or { mode: MapGameMode.Normal };
    }

    private void Take(PlayerRootScript? damager, int how, bool decidesHere)
    {
        if (_fighter.info.isNotAlive || _fighter.info.Shelter.Stops(how))
        {
            return;
        }
        if (damager != null)
        {
            _fighter.lastTakeDamager = damager;
        }
        // Only who decides asks for the guard: on the other machines the fighter may have come a moment later.
        if (!decidesHere || IsGuarded)
        {
            return;
        }
        var harm = IMatch.Live is { IsLeftToBots: true } ? (long)how * Haste : how;
        var left = (int)Math.Clamp(_hp - harm, 0, fullHp);
        // Not every machine has seen the push over the edge, so the death itself says whose it is; the fighter's own when it is nobody's.
        if (damager == null && left == 0)
        {
            damager = _fighter.IsHurtLately ? _fighter.lastTakeDamager.Alive() ?? _fighter : _fighter;
        }
        var attacker = damager == null ? 0 : damager.syncPlayer.id;
        if (IBattleLink.Live.IsNetwork)
        {
            _fighter.syncPlayer.SendPlayerTakeDamage(attacker, left, how);
        }
        TakeDamageNet(attacker, left, how);
    }
}
