using Client.Core;
using Client.Data;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;
using Wire.Battle;

namespace Client.MapObjects;

/// <summary>
/// A large machine that all players fight together. The host chooses its attacks, never the same twice in a row, and sends their numbers to the
/// other clients.
/// </summary>
public sealed class MapObjectBoss3 : LevelSingleton<MapObjectBoss3>
{
    private const int SweepCommand = 4;
    private const int BombCommand = 5;

    /// <summary>Seconds before it starts to fight, so that players can get ready. Its first attack also waits for the cooldown.</summary>
    private const float StartDelay = 3;
    private const float AttackCooldown = 1;

    private const float AttackDuration = 6.08f;
    private const float BombDelay = 2.4f;
    private const float BombAttackDuration = 3.8f;
    private const float SweepInterval = 1.5f;
    private const int MaxSweeps = 3;
    private const float BeamStart = 1.76f;
    private const float BeamEnd = 4.8f;
    private const float AttackObjectLifetime = 4;

    /// <summary>The distance within which bots avoid a bomb; it is a little more than the bomb's reach.</summary>
    private const float BombDangerDistance = 1.5f;

    private static readonly string[] s_animations = ["boss2_idle", "boss2_skill02", "boss2_skill01", "boss2_skill03"];

    public Animator ani = null!;
    public Boss3RayLines lines = null!;

    /// <summary>The warning glow before the beams.</summary>
    public ParticleSystem head = null!;
    public ParticleSystem damagePart = null!;
    public ParticleSystem diePart = null!;

    private Status _status;
    private Status _lastAttack;
    private float _time;
    private int _sweeps;
    private bool _hasThrownBombs;
    private bool _hasStarted;
    private Boss3BoomBlastObject[] _bombs = [];

    /// <summary>Raised when the current level's boss has died, with the id of the player who killed it.</summary>
    public static event Action<long>? Died;

    /// <summary>The numbers are sent to other clients as commands.</summary>
    public enum Status
    {
        Idle = 0,
        RayLine = 1,
        Boom = 2,
        Sweep = 3,
    }

    [NotCloned] public bool IsDead { get; private set; }

    /// <summary>The part of its hit points that is left, 0 to 1.</summary>
    public float HpRate => health.Alive() is { } points ? (float)points.hp / points.max_hp : 1;

    /// <summary>The machine's hit points: the base value for four or more players, and more for fewer.</summary>
    public static int GetMaxHealth(int players, int baseHealth) => (int)(players switch { 1 => 1.3f, 2 => 1.2f, 3 => 1.1f, _ => 1 } * baseHealth);

    /// <summary>Whether its beams are on or about to start. They don't reach the spot right below it.</summary>
    public bool IsUsingBeams => _status == Status.RayLine && _time < BeamEnd;

    /// <summary>The z coordinate of a bomb that is about to explode near this position; null if there is none.</summary>
    public float? FindBombNear(Vector3 position)
    {
        // A bomb's object only becomes active when the bomb explodes.
        foreach (var bomb in _bombs)
        {
            if (bomb != null && !bomb.gameObject.activeInHierarchy && Vector3.Distance(bomb.transform.position, position) < BombDangerDistance)
            {
                return bomb.transform.position.z;
            }
        }
        return null;
    }

    internal static void Register(MessageRouter<MultiPlayerMgr> router) => router.On<BossMaxHealth>(static (_, health) => ins?.SetMaxHealth(health.Max));

    /// <summary>Ends its attack when the level stops.</summary>
    public override void SetLevelRunning(bool running)
    {
        base.SetLevelRunning(running);
        if (!running && !IsDead)
        {
            Enter(Status.Idle);
        }
    }

    protected override void OnAwake()
    {
        mSyncMapObjectType = SyncMapObjectType.Cmd;
        _lastAttack = (Status)Random.Range(1, 4);
        lines.Reset();
        Enter(Status.Idle);
    }

    protected override void OnStart()
    {
        if (health.Alive() is { } points && ConfigLoader.ins?.GetConfig<ConfigBoss>() is { } config)
        {
            points.curBloodBars = config._4VNPCBossBloodBars;
            points.hp = points.max_hp = GetMaxHealth(IMatch.Live?.characterAllList.Count ?? 0, config._4VNPCBossHp);
        }
        SetMaxHealth(health.Alive()?.max_hp ?? 0);
        if (IsHost)
        {
            IBattleConnection.Live.Send(new BossMaxHealth(health.Alive()?.max_hp ?? 0));
        }
    }

    protected override void OnDestroy()
    {
        if (ins == this)
        {
            IMatch.Live?.characterAllList.ForEach(static fighter =>
            {
                fighter.health.ResetMaxHealth();
                if (fighter.info.specialSkinid == 1)
                {
                    Costumes.TakeOff(fighter);
                }
            });
            Base.Events.ins.FireLua("uib", "BossSpecialLevelNpcBossDeInit");
        }
        base.OnDestroy();
    }

    protected override void OnUpdate()
    {
        if (CurrentTime <= StartDelay || IsDead)
        {
            return;
        }
        if (!_hasStarted)
        {
            _hasStarted = true;
            PreparePlayers();
        }
        _time += Time.deltaTime;
        switch (_status)
        {
            case Status.Idle when _time > AttackCooldown:
                SendMapCustomCmd((int)ChooseAttack());
                break;
            case Status.Sweep when _sweeps < MaxSweeps && _time > (_sweeps + 1) * SweepInterval:
                SendMapCustomCmd(SweepCommand);
                break;
            case Status.Boom when !_hasThrownBombs && _time >= BombDelay:
                SendMapCustomCmd(BombCommand);
                break;
            case Status.Boom when _time > BombAttackDuration:
            case Status.Sweep or Status.RayLine when _time > AttackDuration:
                SendMapCustomCmd((int)Status.Idle);
                break;
            case Status.RayLine when _time is >= BeamStart and <= BeamEnd:
                lines.Run();
                break;
            case Status.RayLine:
                lines.Reset();
                break;
        }
    }

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        switch (cmd)
        {
            case >= (int)Status.Idle and <= (int)Status.Sweep when !IsDead:
                Enter((Status)cmd);
                break;
            case SweepCommand:
                _sweeps++;
                SpawnAttack("BulletSweep");
                break;
            case BombCommand:
                _hasThrownBombs = true;
                _bombs = SpawnAttack("BoomRoot")?.GetComponentsInChildren<Boss3BoomBlastObject>(true) ?? [];
                break;
        }
    }

    protected override void TakeDamaged(long attacker) => damagePart.Play();

    protected internal override void Die(long attacker)
    {
        IsDead = true;
        lines.Reset();
        ani.Play("boss2_Die");
        diePart.Play();
        SafeInvoker.CallAll(Died, attacker);
    }

    private Status ChooseAttack()
    {
        var next = (Status)Random.Range(1, 3);
        return _lastAttack = next >= _lastAttack ? next + 1 : next;
    }

    private void Enter(Status status)
    {
        _status = status;
        _time = 0;
        _sweeps = 0;
        _hasThrownBombs = false;
        lines.Reset();
        ani.Play(s_animations[(int)status]);
        if (status == Status.RayLine)
        {
            head.Play();
        }
    }

    private void SetMaxHealth(int points)
    {
        if (health != null && points > 0)
        {
            health.max_hp = points;
            Base.Events.ins.FireLua("uib", "BossSpecialLevelNpcBossInit", points, health.curBloodBars);
        }
    }

    /// <summary>Gives the players more hit points for this fight, and festival costumes to those who wear no suit.</summary>
    private static void PreparePlayers()
    {
        if (ConfigLoader.ins?.GetConfig<ConfigBoss>() is { } config)
        {
            IMatch.Live?.characterAllList.ForEach(fighter =>
            {
                // Whoever took the hat that turns a fighter into a boss has more hit points. Latecomers may learn of that before the machine starts.
                if (fighter.health.fullHp < config._4VNPCNoneBossHp)
                {
                    fighter.health.SetMaxHealth(config._4VNPCNoneBossHp, config._4VNPCNoneBossBloodBars);
                }
                if (fighter.info.specialSkinid == 1)
                {
                    Costumes.PutOn(fighter);
                }
            });
        }
    }

    private static GameObject? SpawnAttack(string attack)
    {
        if (OldResLoader.ins?.Load($"Templates/Game/Boss/Boss3/{attack}") is not { } template)
        {
            return null;
        }
        var spawned = Instantiate(template);
        spawned.SetActive(true);
        spawned.FetchComponent<DestroyWhenSceneChanged>();
        spawned.FetchComponent<DestroyAfterTime>().time = AttackObjectLifetime;
        return spawned;
    }
}
