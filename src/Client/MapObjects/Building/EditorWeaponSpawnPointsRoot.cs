using Client.Maps;

namespace Client.MapObjects;

/// <summary>Has a child for each point where weapons appear.</summary>
public sealed class EditorWeaponSpawnPointsRoot : EditorSerializeBase
{
    public override bool DeSerializeObject(Serializable.Map map)
    {
        var points = map.weapon_spawn_points;
        var count = points.points.Count;
        if (count == 0 || transform.childCount == 0)
        {
            return false;
        }
        while (transform.childCount < count)
        {
            var copy = Instantiate(transform.GetChild(0), transform);
            copy.name = "p" + (transform.childCount + 1);
        }
        // Moves each marker to a point of the map, and gives it the weapons of that point.
        points.Emplace(Enumerable.Range(0, count).Select(i => FetchTag(transform.GetChild(i))).ToArray());
        return true;
    }

    private static EditorWeaponSpawnPointTag FetchTag(Transform marker) =>
        marker.GetComponent<EditorWeaponSpawnPointTag>() is { } tag ? tag : marker.gameObject.AddComponent<EditorWeaponSpawnPointTag>();
}
