using System.Collections;

namespace Client.MapObjects;

/// <summary>Creates the pieces of its entries one after the other, each after its own interval.</summary>
public sealed class MapObjectSpawnByTime : MapObjectSpawn
{
    /// <summary>Seconds until the countdown to the first entry begins.</summary>
    public float startTime = 4;

    private bool _hasBegun;
    private double _lastSpawnTime;

    protected override void OnStart()
    {
        base.OnStart();
        StartCoroutine(Begin());
    }

    protected override void OnUpdate()
    {
        if (!_hasBegun || !IsHost || currentSpawnIndex >= mSpawnDatas.Length
            || Time.time <= _lastSpawnTime + mSpawnDatas[currentSpawnIndex].spawnIntervalTime
            || GetMaps() is { HasSpawnedThisFrame: true })
        {
            return;
        }
        SendSpawnCommand(currentSpawnIndex);
    }

    /// <summary>All clients keep the current index and time, since each may become the host.</summary>
    protected override void SpawnEntry(int index)
    {
        base.SpawnEntry(index);
        _lastSpawnTime = Time.time;
        currentSpawnIndex = isLoop ? (index + 1) % mSpawnDatas.Length : index + 1;
    }

    private IEnumerator Begin()
    {
        yield return new WaitForSeconds(startTime);
        _hasBegun = true;
        _lastSpawnTime = Time.time;
    }
}
