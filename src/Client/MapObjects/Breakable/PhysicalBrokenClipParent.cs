namespace Client.MapObjects;

/// <summary>Holds the pieces of one wall, and the snow on it.</summary>
public sealed class PhysicalBrokenClipParent : ScriptBehaviour
{
    private CleanSnowWhenDestroy[] _clean = [];

    /// <summary>Called when a piece has broken out. The first call removes the snow.</summary>
    public void OnBlockHit()
    {
        foreach (var snow in _clean)
        {
            snow.DestroyThis();
        }
        _clean = [];
    }

    protected override void Start()
    {
        if (GetComponent<Collider>() is { } own)
        {
            own.enabled = false;
        }
        _clean = GetComponents<CleanSnowWhenDestroy>();
    }
}
