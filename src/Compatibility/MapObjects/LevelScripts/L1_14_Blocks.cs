namespace Client.MapObjects;

/// <summary>A block that is removed shortly after the start with a probability of one half.</summary>
public sealed class L1_14_Blocks : SyncableMapObject
{
    private bool _hasDecided;

    protected override void OnUpdate()
    {
        if (!_hasDecided && IsHost && CurrentTime > 1)
        {
            _hasDecided = true;
            if (Random.value > 0.5f)
            {
                SendMapCustomCmd(1);
            }
        }
    }

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        if (cmd == 1)
        {
            _hasDecided = true;
            transform.position = new Vector3(1000, 1000, 1000);
        }
    }
}
