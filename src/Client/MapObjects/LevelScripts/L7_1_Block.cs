namespace Client.MapObjects;

/// <summary>A block whose lasers are on for a while and off for a while.</summary>
public sealed class L7_1_Block : SyncableMapObject
{
    private const int Hide = 1;
    private const int Show = 2;

    /// <summary>Seconds for which the lasers are on, and then off.</summary>
    public float ShowTime = 5;
    public float HideTime = 1.5f;

    private bool _visible = true;
    private RayMapObjectStandalone[] _rayLines = [];

    protected override void OnAwake() => _rayLines = GetComponentsInChildren<RayMapObjectStandalone>();

    protected override void OnUpdate()
    {
        if (CurrentTime > (_visible ? ShowTime : HideTime))
        {
            SendMapCustomCmd(_visible ? Hide : Show);
        }
    }

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        CurrentTime = 0;
        _visible = cmd != Hide;
        Array.ForEach(_rayLines, ray => ray.gameObject.SetActive(_visible));
    }
}
