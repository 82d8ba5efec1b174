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
        _currentSpawnMarkTime = Time.time;
        SendMapCustomCmd(currentSpawnIndex);
        currentSpawnIndex++;
        if (currentSpawnIndex == mSpawnDatas.Length && isLoop)
        {
            currentSpawnIndex = 0;
        }
    }

    private IEnumerator Begin()
    {
        yield return new WaitForSeconds(startTime);
        _isCanUpdate = true;
        _currentSpawnMarkTime = Time.time;
    }
}
