namespace Client.MapEditor;

/// <summary>A placed piece without colliders. It may overlap everything, so it never gets the red outline of misplaced pieces.</summary>
public sealed class MapObjectDecorate : MapObjectBase
{
    public override void SetBright(bool bright)
    {
    }
}
