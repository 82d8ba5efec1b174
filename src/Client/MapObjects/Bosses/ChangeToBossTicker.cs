using Client.Multiplayer;
using Client.Player;
using Wire.Battle;

namespace Client.MapObjects;

/// <summary>
/// The hat that makes a player the boss. It drops into the level after a while; the first to touch it has to fight all others. The host decides who
/// was first.
/// </summary>
public sealed class ChangeToBossTicker : LevelSingleton<ChangeToBossTicker>
{
    /// <summary>Seconds after the level's start.</summary>
    public float delayShowTime = 5;

    private Rigidbody _body = null!;
    private Collider _collider = null!;
    private GameObject _hat = null!;
    private Vector3? _startPosition;

    /// <summary>Whether the hat lies in the level and can be taken.</summary>
    public bool IsHatAvailable => _hat.activeSelf;

    private static bool HasBoss => IMatch.Live?.BossController.Alive() is not null;

    /// <summary>Makes a fighter the boss, and the previous boss an ordinary fighter.</summary>
    public static void MakeBoss(PlayerRootScript fighter)
    {
        // This flag marks the boss.
        if (!fighter.flyAble)
        {
            IMatch.Live?.BossController.Alive()?.CancleBoss();
            fighter.ChangeToBoss();
        }
    }

    internal static void Register(MessageRouter<MultiPlayerMgr> router)
    {
        router.On<PlayerBecameBoss>(static (manager, boss) =>
        {
            if (Find(manager, boss.Id) is { } fighter)
            {
                MakeBoss(fighter);
            }
        });
        router.On<PlayerBecameBossOpponent>(static (manager, other) => Find(manager, other.Id)?.ChangeToBossNormal());
        router.On<PlayerBossMaxHealth>(static (_, health) =>
        {
            if (IMatch.Live?.BossController is { } boss && health.MaxHp is > 0 and < int.MaxValue)
            {
                boss.health.fullHp = health.MaxHp;
            }
        });

        static PlayerRootScript? Find(MultiPlayerMgr manager, int id) => manager.GetSyncPlayer(id)?.GetComponent<PlayerRootScript>();
    }

    protected override void OnAwake()
    {
        (mSyncMapObjectType, method) = (SyncMapObjectType.Lerp_Linear, RotationMethod.Smooth);
        _body = GetComponent<Rigidbody>()!;
        _collider = GetComponent<Collider>()!;
        _hat = transform.GetChild(0).gameObject;
        Show(false);
    }

    protected override void OnUpdate()
    {
        _startPosition ??= transform.position;
        var isAvailable = CurrentTime > delayShowTime && !HasBoss;
        if (isAvailable != IsHatAvailable)
        {
            Show(isAvailable);
        }
    }

    protected override void OnCollisionEnter(Collision collision)
    {
        if (!IsHatAvailable || HasBoss || !IsHost)
        {
            return;
        }
        if (collision.collider.GetComponent<EdgeBox>() != null)
        {
            ResetHat();
            return;
        }
        if (collision.transform.root.GetComponent<PlayerRootScript>() is not { info.isNotAlive: false } first)
        {
            return;
        }
        IBattleConnection.Live.Send(new PlayerBecameBoss(first.syncPlayer.id));
        MakeBoss(first);
        // The others who are still alive get more hit points than usual.
        foreach (var other in IBattleConnection.Live.IsNetwork ? IMatch.Live?.characterWhoIsNotDeath ?? [] : [])
        {
            if (other != null && other != first)
            {
                IBattleConnection.Live.Send(new PlayerBecameBossOpponent(other.syncPlayer.id));
                other.ChangeToBossNormal();
            }
        }
    }

    /// <summary>Returns the hat to its start when it is knocked out of the level: without it no player could become the boss.</summary>
    private void ResetHat()
    {
        (_body.velocity, _body.angularVelocity) = (Vector3.zero, Vector3.zero);
        _body.position = _startPosition ?? transform.position;
    }

    private void Show(bool isAvailable)
    {
        _hat.SetActive(isAvailable);
        (_collider.enabled, _body.useGravity) = (isAvailable, isAvailable);
    }
}
