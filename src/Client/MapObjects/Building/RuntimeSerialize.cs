using System.Globalization;
using Client.Maps;
using Client.Presentation;

namespace Client.MapObjects;

/// <summary>
/// Builds a map into its level, once: a second map needs a new level. The map document stays available: cameras and rules read the level's edges
/// from it.
/// </summary>
public sealed class RuntimeSerialize : ScriptBehaviour
{
    /// <summary>Null until a map is built.</summary>
    public Serializable.Map? CurrentSerializeMap { get; private set; }

    /// <summary>Also true if a map couldn't be built: there is no second attempt.</summary>
    public bool loaded { get; private set; }

    /// <summary>Builds a downloaded map. Ids below 1 are invalid.</summary>
    public void Load(long mapId)
    {
        if (loaded)
        {
            return;
        }
        if (mapId <= 0)
        {
            loaded = true;
            Debug.LogError("can not find curstom id=" + mapId);
            return;
        }
        LoadFromJson(Serializable.LoadFromFile(mapId.ToString(CultureInfo.InvariantCulture) + ".json"));
    }

    /// <summary>Builds a map from its JSON text. An invalid one is logged, and nothing is built.</summary>
    /// <param name="isOwn">Whether the player has built it on this computer.</param>
    public void LoadFromJson(string json, bool isOwn = false)
    {
        if (loaded)
        {
            return;
        }
        loaded = true;
        Serializable.Map? map;
        try
        {
            map = MapValidator.ReadForPlay(json, isOwn);
        }
        catch (FormatException e)
        {
            Debug.LogError("Invalid map: " + e.Message);
            return;
        }
        if (map is null)
        {
            return;
        }
        foreach (var part in GetComponentsInChildren<EditorSerializeBase>())
        {
            part.DeSerializeObject(map);
        }
        CurrentSerializeMap = map;
        ThemeBackground.Show(GetComponentInChildren<SceneLevelBackwardsRenderer>(), MapValidator.GetTheme(map));
    }
}
