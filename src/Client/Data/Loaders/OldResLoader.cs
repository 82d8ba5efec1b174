namespace Client.Data;

/// <summary>Loads templates from the folder "oldres" by their paths, such as "Templates/Game/Snake".</summary>
public sealed class OldResLoader : ResourceLoader<OldResLoader>
{
    public GameObject? Load(string objName) => Load<GameObject>("oldres", "oldres/" + objName + ".template");
}
