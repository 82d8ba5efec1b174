using Client.Core;
using Client.Links;
using Client.Player;
using Wire.Battle;

namespace Client.MapObjects;

/// <summary>
/// The hat of a boss. It drops into the level after a while; the first to touch it becomes the boss, and all others fight them. The host says who was
/// first.
/// </summary>
public sealed class ChangeToBossTicker : SceneSingleton<ChangeToBossTicker>, ILevelPart
{
    private static readonly Vector3 s_outOfTheWay = new(1000, 1000, 1000);

    /// <summary>Seconds of the level.</summary>
    public float delayShowTime = 5;

    private Rigidbody _rig = null!;
    private Collider _collider = null!;
    private GameObject _hat = null!;
    private float _time;
    private bool _isRunning;
    private bool _hasUse;

    public LevelPartKind Kind => LevelPartKind.MapObject;

    /// <summary>It lies there for somebody to take.</summary>
    public bool IsFree => _hat.activeSelf && !_hasUse;

    public void SetLevelNumber(int number)
    {
    }

    public void ForgetLevelNumber()
    {
    }

    public void SetLevelRunning(bool running) => _isRunning = running;

    internal static void Register(MessageRouter<MultiPlayerMgr> on)
    {
        on.On<PlayerToBoss>(static (room, boss) => Crown(Find(room, boss.Id)));
        on.On<PlayerToPlainBoss>(static (room, other) => Find(room, other.Id)?.ChangeToBossNormal());
        on.On<PlayerBossHealth>(static (_, health) =>
        {
            if (IMatch.Live?.BossController is { } boss && health.FullHp is > 0 and < int.MaxValue)
            {
                boss.health.fullHp = health.FullHp;
            }
        });

        static PlayerRootScript? Find(MultiPlayerMgr room, int id) => room.GetSyncPlayer(id)?.GetComponent<PlayerRootScript>();
    }

    protected override void Awake()
    {
        base.Awake();
        _rig = GetComponent<Rigidbody>()!;
        _collider = GetComponent<Collider>()!;
        _hat = transform.GetChild(0).gameObject;
        Show(false);
    }

    protected override void Update()
    {
        _time += _isRunning ? Time.deltaTime : 0;
        if (!_hat.activeSelf && _time > delayShowTime)
        {
            Show(true);
        }
    }

    protected override void OnCollisionEnter(Collision collision)
    {
        if (!IsFree || !IBattleLink.Live.IsHost || collision.transform.root.GetComponent<PlayerRootScript>() is not { info.isNotAlive: false } first)
        {
            return;
        }
        IBattleLink.Live.Send(new PlayerToBoss(first.syncPlayer.id));
        Crown(first);
        foreach (var other in IBattleLink.Live.IsNetwork ? IMatch.Live?.characterWhoIsNotDeath ?? [] : [])
        {
            if (other != null && other != first)
            {
                IBattleLink.Live.Send(new PlayerToPlainBoss(other.syncPlayer.id));
                other.ChangeToBossNormal();
            }
        }
    }

    private static void Crown(PlayerRootScript? fighter)
    {
        if (fighter == null)
        {
            return;
        }
        fighter.ChangeToBoss();
        if (ins is { } hat)
        {
            hat._hasUse = true;
            hat._rig.isKinematic = true;
            hat._rig.position = s_outOfTheWay;
        }
    }

    private void Show(bool isThere)
    {
        _hat.SetActive(isThere);
        (_collider.enabled, _rig.useGravity) = (isThere, isThere);
    }
}
