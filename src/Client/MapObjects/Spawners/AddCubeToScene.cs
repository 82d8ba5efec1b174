using Client.Multiplayer;

namespace Client.MapObjects;

/// <summary>Adds new copies of its objects to the level again and again. Each client has its own copies.</summary>
public sealed class AddCubeToScene : SyncableMapObject
{
    /// <summary>Each copy appears where its original stands.</summary>
    public GameObject[] GameObjects = [];

    /// <summary>Seconds.</summary>
    public float TimeInterval = 10;

    private (Vector3 Position, Quaternion Rotation, Vector3 Scale)[] _poses = [];
    private MapSceneRoot? _level;

    protected internal override bool ReplaysLastCommand => false;

    // Not earlier: the object gets its position only after its creation.
    protected override void OnStart()
    {
        _poses = Array.ConvertAll(GameObjects, source => (source.transform.position, source.transform.rotation, source.transform.localScale));
        _level = transform.root.GetComponent<MapSceneRoot>();
    }

    protected override void OnUpdate()
    {
        if (IMatch.IsWaitingForLevel)
        {
            CurrentTime = 0;
        }
        else if (CurrentTime > TimeInterval && IsHost && _level.Alive() is not { HasSpawnedThisFrame: true })
        {
            SendMapCustomCmd(1);
        }
    }

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        CurrentTime = 0;
        for (var i = 0; cmd == 1 && i < GameObjects.Length; i++)
        {
            if (GameObjects[i] != null)
            {
                var copy = Instantiate(GameObjects[i], _poses[i].Position, _poses[i].Rotation, transform);
                copy.transform.localScale = _poses[i].Scale;
                copy.SetActive(true);
                _level.Alive()?.Track(copy);
            }
        }
    }
}
