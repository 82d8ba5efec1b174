using System.Collections;
using System.Globalization;

namespace Client.Data;

/// <summary>
/// Weapons by their number, counted from 0: as players hold them (LoadPlayer, file w) and as they lie in the level (LoadSpawn, file s). A loaded weapon
/// stays in memory until the loader unloads all.
/// </summary>
public sealed class WeaponsLoader : ResourceLoader<WeaponsLoader>
{
    public override string GetAssetPathPreName() => "Weapons/";

    public GameObject? LoadPlayer(int index, bool instantiate, Transform? parent, bool world_position_stay) =>
        Load('w', index, instantiate, parent, world_position_stay);

    public GameObject? LoadSpawn(int index, bool instantiate, Transform? parent, bool world_position_stay) =>
        Load('s', index, instantiate, parent, world_position_stay);

    /// <summary>Reads a weapon before a battle needs it.</summary>
    public void PreLoadIndex(int index)
    {
        LoadPlayer(index, false, null, false);
        LoadSpawn(index, false, null, false);
    }

    /// <summary>A coroutine that reads many weapons, one in each frame, so that no frame takes long.</summary>
    public IEnumerator PreLoad(IEnumerable<int> indices)
    {
        foreach (var index in indices)
        {
            PreLoadIndex(index);
            yield return new WaitForEndOfFrame();
        }
    }

    public AudioClip? LoadAudio(string folder, string name) => Load<AudioClip>(folder, folder + "/" + name);

    private GameObject? Load(char form, int index, bool instantiate, Transform? parent, bool world_position_stay)
    {
        var folder = index.ToString(CultureInfo.InvariantCulture);
        var template = index < 0 ? null : Load<GameObject>(folder, $"{folder}/{form}{folder}.template");
        return template != null && instantiate ? Instantiate(template, parent, world_position_stay) : template;
    }
}
