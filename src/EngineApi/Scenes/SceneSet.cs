/*
 * Queues scene loads and unloads until ApplyChanges carries them out, unloads first. Each request
 * returns an operation that is finished once its change is made; loading an unknown name logs an
 * error and finishes at once. New objects go to the active scene, so BuildScene makes the new
 * scene active while its builder runs. The persistent scene isn't in the loaded list, so a Single
 * load leaves it alone.
 */
namespace EngineApi;

/// <summary>The scenes of an engine, and the changes that wait for the end of the frame.</summary>
internal sealed class SceneSet
{
    private readonly List<(string Name, LoadSceneMode Mode, AsyncOperation Operation)> _loads = [];
    private readonly List<(Scene Scene, AsyncOperation Operation)> _unloads = [];
    private bool _isCreatingOutsideScenes;

    public SceneSet()
    {
        persistent.isLoaded = true;
        active = new Scene("") { isLoaded = true };
        loaded.Add(active);
    }

    /// <summary>Contains the objects that outlive scene changes.</summary>
    public Scene persistent { get; } = new("DontDestroyOnLoad");

    public List<Scene> loaded { get; } = [];

    public Scene active { get; set; }

    /// <summary>The scene for new objects; null while they are created outside all scenes.</summary>
    public Scene? sceneForNewObjects => _isCreatingOutsideScenes ? null : active;

    public IEnumerable<Scene> all => loaded.Append(persistent);

    /// <summary>Objects that the function creates belong to no scene, and don't run until they are added to one.</summary>
    public T CreateOutsideScenes<T>(Func<T> make)
    {
        // Restoring the former value, not false, lets calls be nested.
        var before = _isCreatingOutsideScenes;
        _isCreatingOutsideScenes = true;
        try
        {
            return make();
        }
        finally
        {
            _isCreatingOutsideScenes = before;
        }
    }

    public AsyncOperation Load(string name, LoadSceneMode mode)
    {
        var operation = new AsyncOperation();
        if (SceneManager.FindBuilder(name) is null)
        {
            Debug.LogError($"There is no scene {name}.");
            operation.Finish();
            return operation;
        }
        _loads.Add((name, mode, operation));
        return operation;
    }

    public AsyncOperation Unload(Scene scene)
    {
        var operation = new AsyncOperation();
        _unloads.Add((scene, operation));
        return operation;
    }

    public void ApplyChanges()
    {
        // Scenes may request further changes while they are built; those wait for the next frame.
        for (var n = _unloads.Count; n > 0; n--)
        {
            var (scene, operation) = _unloads[0];
            _unloads.RemoveAt(0);
            Remove(scene);
            operation.Finish();
        }
        // Counted after the unloads, so a load that was requested during them still gets its turn
        // in this call.
        for (var n = _loads.Count; n > 0; n--)
        {
            var (name, mode, operation) = _loads[0];
            if (!operation.allowSceneActivation)
            {
                // The held load stays first in the queue, so later ones can't overtake it.
                break;
            }
            _loads.RemoveAt(0);
            BuildScene(name, mode);
            operation.Finish();
        }
    }

    /// <summary>
    /// Empties the persistent scene too, and unlike Remove raises no unload events.
    /// </summary>
    public void Clear()
    {
        foreach (var scene in all.ToArray())
        {
            scene.Clear();
        }
        loaded.Clear();
    }

    private void BuildScene(string name, LoadSceneMode mode)
    {
        var next = new Scene(name);
        if (mode == LoadSceneMode.Single)
        {
            foreach (var old in loaded.ToArray())
            {
                Remove(old);
            }
            active = next;
            Engine.current.clock.sceneLoadedAt = Engine.current.clock.time;
        }
        loaded.Add(next);
        var before = active;
        active = next;
        // If the builder throws, the exception is logged and the scene still counts as loaded,
        // with whatever was created.
        SafeInvoker.Call(SceneManager.FindBuilder(name)!);
        // After an Additive load the former scene becomes active again, unless the builder
        // activated another one. After a Single load, both are the new scene.
        if (ReferenceEquals(active, next))
        {
            active = before;
        }
        next.isLoaded = true;
        SceneManager.RaiseLoaded(next, mode);
    }

    private void Remove(Scene scene)
    {
        // A second request to unload the same scene ends here without an event; its operation is
        // still finished.
        if (!loaded.Remove(scene))
        {
            return;
        }
        scene.Clear();
        if (ReferenceEquals(active, scene))
        {
            // The most recently added scene takes over, or an empty one if none is left.
            active = loaded.Count > 0 ? loaded[^1] : new Scene("") { isLoaded = true };
        }
        SceneManager.RaiseUnloaded(scene);
    }
}
