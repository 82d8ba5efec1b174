namespace Client.Data;

/// <summary>Flashes, smoke, confetti. The game's own templates are all in the folder Battle.</summary>
public sealed class EffectsLoader : ResourceLoader<EffectsLoader>
{
    public override string GetAssetPathPreName() => "Effects/";

    /// <summary>A copy of the effect in the scene, or its template itself.</summary>
    public GameObject? LoadEffect(string folder, string name, bool instantiate = true, Transform? parent = null, bool world_position_stay = false)
    {
        var template = Load<GameObject>(folder, $"{folder}/{name}.template");
        return template != null && instantiate ? Instantiate(template, parent, world_position_stay) : template;
    }

    public GameObject? LoadBattle(string name, bool instantiate = true, Transform? parent = null, bool world_position_stay = false) =>
        LoadEffect("Battle", name, instantiate, parent, world_position_stay);
}
