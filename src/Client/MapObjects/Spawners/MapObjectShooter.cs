using Client.Multiplayer;

namespace Client.MapObjects;

/// <summary>Fires projectiles along its forward axis.</summary>
public sealed class MapObjectShooter : SyncableMapObject
{
    private const float WarningSeconds = 0.8f;

    /// <summary>The number of the projectile's template.</summary>
    public int asset_id = 1;

    /// <summary>Seconds until the countdown to the first shot begins.</summary>
    public float start_time = 5;

    /// <summary>Seconds between two shots.</summary>
    public float per_time = 2;

    /// <summary>Shown before each shot, so that players can dodge it.</summary>
    public GameObject? warning;

    private float _sinceShot;

    public override void SetLevelRunning(bool running)
    {
        base.SetLevelRunning(running);
        // Otherwise the warning would go on glowing after the level has ended.
        warning.Alive()?.SetActive(false);
    }

    protected override void OnAwake() => mSyncMapObjectType = SyncMapObjectType.Cmd;

    protected override void OnUpdate()
    {
        if (CurrentTime <= start_time)
        {
            return;
        }
        _sinceShot += Time.deltaTime;
        warning.Alive()?.SetActive(_sinceShot > per_time - WarningSeconds);
        if (_sinceShot > per_time)
        {
            _sinceShot = 0;
            SendMapCustomCmd(1);
            MultiPlayerMgr.ins?.RequestSpawnObject(asset_id, transform.position, transform.forward);
        }
    }

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        if (cmd == 1)
        {
            _sinceShot = 0;
            // Latecomers have missed the start delay.
            CurrentTime = Math.Max(CurrentTime, start_time);
        }
    }
}
