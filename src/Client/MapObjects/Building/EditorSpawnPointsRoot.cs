using Client.Maps;

namespace Client.MapObjects;

/// <summary>Has a child for each of the map's own start points.</summary>
public sealed class EditorSpawnPointsRoot : EditorSerializeBase
{
    public override bool DeSerializeObject(Serializable.Map map)
    {
        if (!map.spawn.IsValid() || map.spawn.points.Count != transform.childCount)
        {
            return false;
        }
        // Moves the children to the map's points.
        map.spawn.Emplace(transform.Cast<Transform>());
        return true;
    }
}
