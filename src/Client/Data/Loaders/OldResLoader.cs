namespace Client.Data;

/// <summary>Loads templates from the folder "oldres" by their paths, such as "Templates/Game/Snake".</summary>
public sealed class OldResLoader : ResourceLoader<OldResLoader>
{
    public GameObject? Load(string path) => Load<GameObject>("oldres", "oldres/" + path + ".template");
}
