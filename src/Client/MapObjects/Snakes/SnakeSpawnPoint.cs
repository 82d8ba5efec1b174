namespace Client.MapObjects;

/// <summary>A hole in the ground from which one snake comes, some seconds after the level's start.</summary>
public sealed class SnakeSpawnPoint : SyncableMapObject
{
    public float startSpawnAfterSecond = 3;

    private bool _hasSpawned;

    protected override void OnUpdate()
    {
        if (!_hasSpawned && CurrentTime >= startSpawnAfterSecond)
        {
            _hasSpawned = true;
            Snakes.Spawn(SnakeSpawnType.Normal, transform.position, Vector3.forward);
        }
    }
}
