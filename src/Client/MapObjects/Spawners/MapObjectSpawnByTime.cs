using System.Collections;

namespace Client.MapObjects;

/// <summary>Makes its entries one after the other, each in its time.</summary>
public sealed class MapObjectSpawnByTime : MapObjectSpawn
{
    /// <summary>Seconds before it begins to count to the first entry.</summary>
    public float startTime = 4;

    private bool _isCanUpdate;
    private float _currentSpawnMarkTime;

    protected override void OnStart()
    {
        base.OnStart();
        StartCoroutine(Begin());
    }

    protected override void OnUpdate()
    {
        if (!_isCanUpdate || !IsHost || currentSpawnIndex >= mSpawnDatas.Length
            || Time.time <= _currentSpawnMarkTime + mSpawnDatas[currentSpawnIndex].spawnIntervalTime)
        {
            return;
        }
        SendMapCustomCmd(currentSpawnIndex);
    }

    /// <summary>All machines count along, since each may become the host.</summary>
    protected override void OnSyncMapCustomCmd(int cmd)
    {
        base.OnSyncMapCustomCmd(cmd);
        if (cmd >= 0 && cmd < mSpawnDatas.Length)
        {
            _currentSpawnMarkTime = Time.time;
            currentSpawnIndex = isLoop ? (cmd + 1) % mSpawnDatas.Length : cmd + 1;
        }
    }

    private IEnumerator Begin()
    {
        yield return new WaitForSeconds(startTime);
        _isCanUpdate = true;
        _currentSpawnMarkTime = Time.time;
    }
}
