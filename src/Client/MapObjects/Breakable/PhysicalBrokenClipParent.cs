namespace Client.MapObjects;

/// <summary>Holds the pieces of one wall, and the snow on it.</summary>
public sealed class PhysicalBrokenClipParent : ScriptBehaviour
{
    private CleanSnowWhenDestroy[] _snow = [];

    /// <summary>Called when a piece has broken out. The first call removes the snow.</summary>
    public void OnBlockHit()
    {
        foreach (var snow in _snow)
        {
            snow.DestroyThis();
        }
        _snow = [];
    }

    protected override void Start()
    {
        if (GetComponent<Collider>() is { } own)
        {
            own.enabled = false;
        }
        _snow = GetComponents<CleanSnowWhenDestroy>();
    }
}
