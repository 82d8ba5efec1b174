using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Presentation;

namespace Client.Multiplayer;

/// <summary>Objects, such as projectiles, that are spawned in a running level by the number of their template.</summary>
public sealed class SpawnedObjects
{
    private const float DefaultLifetime = 240;

    /// <summary>The maximum number at a time: no level needs more, and no computer could simulate many more.</summary>
    private const int MaxObjects = 300;

    /// <summary>Projectiles leave their spawn position. Where many objects stay, the physics engine pushes them apart, which takes long.</summary>
    private const int MaxObjectsPerPosition = 4;
    private const float SamePositionDistance = 0.7f;

    private readonly List<GameObject> _objects = [];

    /// <summary>Spawned objects that can't be synchronized, and so aren't registered in <see cref="MultiPlayerMgr"/>.</summary>
    private readonly List<GameObject> _unsyncedObjects = [];

    public IReadOnlyList<GameObject> All => _objects;

    /// <summary>Does nothing if there is no such template, or if there are too many objects.</summary>
    public void Spawn(int id, int asset_id, Vector3 position, Vector3 direction)
    {
        _objects.RemoveAll(static item => item == null);
        if (_objects.Count >= MaxObjects
            || _objects.Count(item => Vector3.Distance(item.transform.position, position) < SamePositionDistance) >= MaxObjectsPerPosition)
        {
            return;
        }
        var template = OldResLoader.ins is { } loader ? loader.Load($"Templates/Game/MiscStuff/SpawnObjects/{asset_id}") : null;
        if (template == null)
        {
            Debug.LogError($"can not find asset_id={asset_id} id={id}");
            return;
        }
        var rotation = direction == Vector3.zero ? template.transform.rotation : Quaternion.LookRotation(direction);
        var spawned = Object.Instantiate(template, position, rotation);
        spawned.name = asset_id.ToString(System.Globalization.CultureInfo.InvariantCulture);
        spawned.SetActive(true);
        _objects.Add(spawned);
        spawned.FetchComponent<DestroyWhenSceneChanged>();
        if (spawned.GetComponent<DestroyAfterTime>() == null)
        {
            spawned.AddComponent<DestroyAfterTime>().time = DefaultLifetime;
        }
        if (spawned.GetComponentFully<SyncableObjectBase>() is { } syncable)
        {
            syncable.SetId(id);
            syncable.SetLevelRunning(true);
        }
        else
        {
            _unsyncedObjects.RemoveAll(static item => item == null);
            _unsyncedObjects.Add(spawned);
        }
    }

    /// <summary>Destroys the unsynchronized objects at once. Synchronized ones disappear when the level changes.</summary>
    public void DestroyUnsynced()
    {
        _unsyncedObjects.ForEach(static item => Object.Destroy(item));
        _unsyncedObjects.Clear();
    }
}
