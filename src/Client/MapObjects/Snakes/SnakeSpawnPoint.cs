namespace Client.MapObjects;

/// <summary>A hole in the ground: some seconds into the level a snake comes out of it, and that was all.</summary>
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
