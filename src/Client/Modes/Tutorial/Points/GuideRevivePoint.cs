using Client.MapObjects;

namespace Client.Modes;

/// <summary>A checkpoint of the tutorial, which disappears when it has been reached.</summary>
public sealed class GuideRevivePoint : SyncMapObjectParkourRevivePoint
{
    protected override void OnSyncMapCustomCmd(int cmd)
    {
        base.OnSyncMapCustomCmd(cmd);
        gameObject.SetActive(false);
    }
}
