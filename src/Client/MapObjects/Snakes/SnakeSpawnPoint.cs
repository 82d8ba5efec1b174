namespace Client.MapObjects;

/// <summary>A hole in the ground from which one snake comes, some seconds after the level's start.</summary>
public sealed class SnakeSpawnPoint : SyncableMapObject
{
    public float startSpawnAfterSecond = 3;

    private bool _isSpawn;

    protected override void OnUpdate()
    {
        if (!_isSpawn && CurrentTime >= startSpawnAfterSecond)
        {
            _isSpawn = true;
            Snakes.Request(SnakeSpawnType.Normal, transform.position, Vector3.forward);
        }
    }
}
