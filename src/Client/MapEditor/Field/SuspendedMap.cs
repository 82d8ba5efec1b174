using Client.Maps;

namespace Client.MapEditor;

/// <summary>
/// Keeps the pieces of a map during test play. The editor continues with the same objects afterwards, so that earlier changes can still be undone.
/// </summary>
internal sealed class SuspendedMap
{
    private readonly GameObject _holder = new("Suspended map");

    public SuspendedMap(Transform mapRoot, IEnumerable<MapObjectBase> mapObjects, Serializable.Map loadedMap)
    {
        (Objects, LoadedMap) = ([.. mapObjects], loadedMap);
        _holder.SetActive(false);
        Object.DontDestroyOnLoad(_holder);
        MoveChildren(mapRoot, _holder.transform);
    }

    public IReadOnlyList<MapObjectBase> Objects { get; }

    public Serializable.Map LoadedMap { get; }

    public void Restore(Transform mapRoot)
    {
        MoveChildren(_holder.transform, mapRoot);
        Discard();
    }

    public void Discard() => Object.Destroy(_holder);

    private static void MoveChildren(Transform from, Transform to)
    {
        while (from.childCount > 0)
        {
            from.GetChild(0).SetParent(to, false);
        }
    }
}
