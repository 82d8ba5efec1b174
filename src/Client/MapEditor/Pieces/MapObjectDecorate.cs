namespace Client.MapEditor;

/// <summary>A placed piece without colliders. It may overlap everything, so it is never highlighted.</summary>
public sealed class MapObjectDecorate : MapObjectBase
{
    public override void SetBright(bool bright)
    {
    }
}
