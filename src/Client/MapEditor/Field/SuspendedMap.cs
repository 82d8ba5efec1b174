using Client.Maps;

namespace Client.MapEditor;

/// <summary>
/// Keeps the pieces of a map during test play. The editor goes on with the very same objects afterwards, so that earlier changes can still be
/// undone.
/// </summary>
internal sealed class SuspendedMap
{
    private readonly GameObject _shelf = new("Held map");

    public SuspendedMap(Transform field, IEnumerable<MapObjectBase> things, Serializable.Map source)
    {
        (Things, Source) = ([.. things], source);
        _shelf.SetActive(false);
        Object.DontDestroyOnLoad(_shelf);
        Carry(field, _shelf.transform);
    }

    public IReadOnlyList<MapObjectBase> Things { get; }

    public Serializable.Map Source { get; }

    public void PutBack(Transform field)
    {
        Carry(_shelf.transform, field);
        Discard();
    }

    public void Discard() => Object.Destroy(_shelf);

    private static void Carry(Transform from, Transform to)
    {
        while (from.childCount > 0)
        {
            from.GetChild(0).SetParent(to, false);
        }
    }
}
