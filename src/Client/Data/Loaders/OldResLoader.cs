namespace Client.Data;

/// <summary>Templates by the long names that older code uses.</summary>
public sealed class OldResLoader : ResourceLoader<OldResLoader>
{
    public GameObject? Load(string objName) => Load<GameObject>("oldres", "oldres/" + objName + ".template");
}
