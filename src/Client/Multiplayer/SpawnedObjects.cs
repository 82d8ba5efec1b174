using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Presentation;

namespace Client.Multiplayer;

/// <summary>Objects that are spawned in a running level by their template's number, like projectiles.</summary>
public sealed class SpawnedObjects
{
    private const float Lifetime = 240;

    /// <summary>At the same time: no level needs so many, and no machine could simulate many more.</summary>
    private const int Most = 300;

    /// <summary>Projectiles leave the place where they appear. Where many objects stay, the physics pushes them apart, which takes long.</summary>
    private const int MostInOnePlace = 4;
    private const float OnePlace = 0.7f;

    private readonly List<GameObject> _all = [];

    /// <summary>Those without an id, which <see cref="MultiPlayerMgr"/> doesn't know.</summary>
    private readonly List<GameObject> _loose = [];

    public IReadOnlyList<GameObject> All => _all;

    /// <summary>Does nothing when there is no such template, or when there are too many objects.</summary>
    public void Spawn(int id, int asset_id, Vector3 position, Vector3 direction)
    {
        _all.RemoveAll(static thing => thing == null);
        if (_all.Count >= Most || _all.Count(thing => Vector3.Distance(thing.transform.position, position) < OnePlace) >= MostInOnePlace)
        {
            return;
        }
        var template = OldResLoader.ins is { } loader ? loader.Load($"Templates/Game/MiscStuff/SpawnObjects/{asset_id}") : null;
        if (template == null)
        {
            Debug.LogError($"can not find asset_id={asset_id} id={id}");
            return;
        }
        var turn = direction == Vector3.zero ? template.transform.rotation : Quaternion.LookRotation(direction);
        var made = Object.Instantiate(template, position, turn);
        made.name = asset_id.ToString(System.Globalization.CultureInfo.InvariantCulture);
        made.SetActive(true);
        _all.Add(made);
        made.FetchComponent<DestroyWhenSceneChanged>();
        if (made.GetComponent<DestroyAfterTime>() == null)
        {
            made.AddComponent<DestroyAfterTime>().time = Lifetime;
        }
        if (made.GetComponentFully<SyncableObjectBase>() is { } part)
        {
            part.SetLevelNumber(id);
            part.SetLevelRunning(true);
        }
        else
        {
            _loose.RemoveAll(static thing => thing == null);
            _loose.Add(made);
        }
    }

    public void Clear()
    {
        _loose.ForEach(static thing => Object.Destroy(thing));
        _loose.Clear();
    }
}
