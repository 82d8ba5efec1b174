using System.Collections;

namespace Client.MapObjects;

/// <summary>A block whose lasers are on for a while and off for a while.</summary>
public sealed class L7_1_Block : SyncableMapObject
{
    private const int Hide = 1;
    private const int Show = 2;

    /// <summary>Seconds.</summary>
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

/// <summary>Switches a group of lasers every five seconds, off first.</summary>
[Spare]
public sealed class L7_1_Ray : SyncableMapObject
{
    private const float Interval = 5;

    /// <summary>Things with lasers.</summary>
    public GameObject[] rayMap = [];

    /// <summary>Things that are only drawn while the lasers are on.</summary>
    public GameObject[] rayLine = [];

    protected override void OnStart() => StartCoroutine(Switch());

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        var isOn = cmd % 2 == 0;
        foreach (var ray in rayMap.SelectMany(thing => thing.GetComponentsInChildren<RayMapObject>(true)))
        {
            ray.enabled = isOn;
        }
        foreach (var line in rayLine.SelectMany(thing => thing.GetComponentsInChildren<Renderer>(true)))
        {
            line.enabled = isOn;
        }
    }

    private IEnumerator Switch()
    {
        for (var count = 1; ; count++)
        {
            yield return new WaitForSecondsRealtime(Interval);
            SendMapCustomCmd(count);
        }
    }
}
