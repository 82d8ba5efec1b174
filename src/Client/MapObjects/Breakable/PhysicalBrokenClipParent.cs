namespace Client.MapObjects;

/// <summary>Holds the pieces into which a wall breaks, and the snow on it.</summary>
public sealed class PhysicalBrokenClipParent : ScriptBehaviour
{
    private CleanSnowWhenDestroy[] _snow = [];

    /// <summary>Removes the snow. Called whenever a hit has broken pieces out of the wall.</summary>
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
