namespace Client.MapEditor;

/// <summary>A placed piece that is only looked at. It may overlap everything.</summary>
public sealed class MapObjectDecorate : MapObjectBase
{
    public override void SetBright(bool bright)
    {
    }
}
