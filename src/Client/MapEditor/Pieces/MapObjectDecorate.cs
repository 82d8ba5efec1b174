namespace Client.MapEditor;

/// <summary>A placed piece without colliders. It may overlap everything.</summary>
public sealed class MapObjectDecorate : MapObjectBase
{
    public override void SetBright(bool bright)
    {
    }
}
