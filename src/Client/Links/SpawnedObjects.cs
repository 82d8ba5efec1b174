using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Presentation;

namespace Client.Links;

/// <summary>Things that appear in a running level by their template's number, like what a shooter shoots.</summary>
public sealed class SpawnedObjects
{
    private const float Lifetime = 240;

    /// <summary>At one time: no level shoots or drops so many, and no machine could bear many more.</summary>
    private const int Most = 300;

    /// <summary>Shots leave the place where they appear. From where many stay, the physics pushes them apart, which takes long.</summary>
    private const int MostInOnePlace = 4;
    private const float OnePlace = 0.7f;

    private readonly List<GameObject> _all = [];

    /// <summary>Those that no registry knows.</summary>
    private readonly List<GameObject> _loose = [];

    public IReadOnlyList<GameObject> All => _all;

    /// <summary>Nothing appears when there is no such template, or no room.</summary>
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
