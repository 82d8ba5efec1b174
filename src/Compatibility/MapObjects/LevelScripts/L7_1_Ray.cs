using System.Collections;

namespace Client.MapObjects;

/// <summary>Switches a group of lasers off for five seconds, then on for five, again and again.</summary>
public sealed class L7_1_Ray : SyncableMapObject
{
    private const float Interval = 5;

    /// <summary>Objects with lasers.</summary>
    public GameObject[] rayMap = [];

    /// <summary>Objects that are only visible while the lasers are on.</summary>
    public GameObject[] rayLine = [];

    protected override void OnStart() => StartCoroutine(Switch());

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        var isOn = cmd % 2 == 0;
        foreach (var ray in rayMap.SelectMany(target => target.GetComponentsInChildren<RayMapObject>(includeInactive: true)))
        {
            ray.enabled = isOn;
        }
        foreach (var line in rayLine.SelectMany(target => target.GetComponentsInChildren<Renderer>(includeInactive: true)))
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
