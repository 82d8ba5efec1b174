/*
 * Turns a weapon's number into the path of its held or lying template, and returns that template
 * or a new instance of it.
 */
using Client.Data;

namespace Client.Weapons;

/// <summary>Weapons by their number, counted from 0: as they are held, and as they lie in the level.</summary>
public sealed class WeaponsLoader : ResourceLoaderBase
{
    /// <summary>
    /// Null until an instance has awoken; a later one replaces it.
    /// </summary>
    public static WeaponsLoader? ins { get; private set; }

    public override string GetAssetPathPreName() => "Weapons/";

    public GameObject? LoadPlayer(int index, bool instantiate, Transform? parent, bool world_position_stay) =>
        Load(index, $"{index}/w{index}.template", instantiate, parent, world_position_stay);

    public GameObject? LoadSpawn(int index, bool instantiate, Transform? parent, bool world_position_stay) =>
        Load(index, $"{index}/s{index}.template", instantiate, parent, world_position_stay);

    protected override void Awake() => ins = this;

    private GameObject? Load(int index, string name, bool instantiate, Transform? parent, bool world_position_stay)
    {
        // A negative number gives null without a lookup; LoadPlayer with 3 asks for
        // "3/w3.template".
        var template = index < 0 ? null : Load<GameObject>(index.ToString(System.Globalization.CultureInfo.InvariantCulture), name);
        // Without instantiate, the caller gets the template itself, and parent and
        // world_position_stay have no effect.
        return template != null && instantiate ? Instantiate(template, parent, world_position_stay) : template;
    }
}
