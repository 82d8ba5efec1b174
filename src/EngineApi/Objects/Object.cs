using System.Diagnostics.CodeAnalysis;

namespace EngineApi;

/// <summary>The base of scene objects, components and assets. A destroyed one equals null.</summary>
public class Object
{
    [ThreadStatic]
    private static ScriptCallContext? s_scriptCallContext;

    private static int s_lastId;

    private readonly int _instanceId = ++s_lastId;

    /// <summary>The scripts on whose behalf this thread is running code.</summary>
    internal static ScriptCallContext scriptContext => s_scriptCallContext ??= new();

    /// <summary>The id of the scripts that created it, or 0.</summary>
    internal int creatorId { get; } = scriptContext is { sandbox: { } sandbox } ? sandbox.CountObjectAndGetId() : scriptContext.id;

    public virtual string name { get; set; } = "";

    public HideFlags hideFlags { get; set; }

    /// <summary>True once it is destroyed; write <c>== null</c> to test it.</summary>
    internal bool isDestroyed { get; private protected set; }

    /// <summary>Whether it is waiting to be destroyed.</summary>
    internal bool isPendingDestroy { get; set; }

    public int GetInstanceID() => _instanceId;

    /// <summary>A deep copy; references inside the copied tree point into the copy.</summary>
    public static T Instantiate<T>(T original) where T : Object => Cloner.Clone(original, null, false);

    public static T Instantiate<T>(T original, Transform? parent, bool worldPositionStays = false) where T : Object =>
        Cloner.Clone(original, parent, worldPositionStays);

    public static T Instantiate<T>(T original, Vector3 position, Quaternion rotation, Transform? parent = null) where T : Object =>
        Cloner.Clone(original, position, rotation, parent);

    // Scripts can't pass type arguments, so there are also versions without.

    public static Object Instantiate(Object original, Transform? parent = null, bool worldPositionStays = false) =>
        Cloner.Clone(original, parent, worldPositionStays);

    public static Object Instantiate(Object original, Vector3 position, Quaternion rotation, Transform? parent = null) =>
        Cloner.Clone(original, position, rotation, parent);

    /// <summary>
    /// Destroys at the end of this frame, or of the frame in which <paramref name="delay"/> scaled seconds have passed. What an early Update destroys
    /// (<see cref="ExecutionOrderAttribute.BeforeSteps"/>) is gone before the physics steps.
    /// </summary>
    public static void Destroy(Object? target, float delay = 0)
    {
        if (target != null && target.CanBeDestroyed())
        {
            Engine.current.destroyQueue.Add(target, delay);
        }
    }

    /// <summary>Destroys before the call returns.</summary>
    public static void DestroyImmediate(Object? target)
    {
        if (target != null && target.CanBeDestroyed())
        {
            target.DestroyNow();
        }
    }

    /// <summary>The second argument has no effect: loaded assets can be destroyed too, since <see cref="Assets"/> loads them again on request.</summary>
    public static void DestroyImmediate(Object? target, bool allowDestroyingAssets) => DestroyImmediate(target);

    /// <summary>Keeps the object's whole tree alive when scenes are replaced.</summary>
    public static void DontDestroyOnLoad(Object target)
    {
        var root = (target as GameObject ?? (target as Component)?.gameObject)?.transform.root;
        if (root != null)
        {
            SceneManager.MoveToScene(root.gameObject, Engine.current.scenes.persistent);
        }
    }

    private bool CanBeDestroyed()
    {
        if (scriptContext.sandbox is not null && this is not (GameObject or Component))
        {
            throw new InvalidOperationException($"Scripts can't destroy {name}: it may be in use elsewhere.");
        }
        if (this is Transform)
        {
            Debug.LogError($"The transform of {name} can't be destroyed alone. Destroy its gameObject instead.", this);
            return false;
        }
        return true;
    }

    public static T? FindObjectOfType<T>(bool includeInactive = false) where T : class
    {
        foreach (var found in SceneSearch.OfType(typeof(T), includeInactive))
        {
            return (T)(object)found;
        }
        return null;
    }

    public static Object? FindObjectOfType() => FindObjectOfType(typeof(Object));

    public static Object? FindObjectOfType(Type type, bool includeInactive = false) =>
        SceneSearch.ForScripts(type, includeInactive).FirstOrDefault();

    public static T[] FindObjectsOfType<T>(bool includeInactive = false) where T : class =>
        [.. SceneSearch.OfType(typeof(T), includeInactive).Select(found => (T)(object)found)];

    /// <summary>All active objects of the loaded scenes that the caller may see, with their components.</summary>
    public static Object[] FindObjectsOfType() => FindObjectsOfType(typeof(Object));

    public static Object[] FindObjectsOfType(Type type, bool includeInactive = false) =>
        [.. SceneSearch.ForScripts(type, includeInactive)];

    internal virtual void DestroyNow()
    {
        if (!isDestroyed)
        {
            isDestroyed = true;
            OnDestroyed();
        }
    }

    /// <summary>Called once when an object such as an asset is destroyed: release what the garbage collector can't.</summary>
    protected virtual void OnDestroyed()
    {
    }

    public static bool operator ==([NotNullWhen(false)] Object? a, Object? b)
    {
        if (ReferenceEquals(a, b))
        {
            return true;
        }
        return (a is null || a.isDestroyed) && (b is null || b.isDestroyed);
    }

    public static bool operator !=([NotNullWhen(true)] Object? a, Object? b) => !(a == b);

    public override bool Equals(object? other) => other is null ? isDestroyed : ReferenceEquals(this, other);

    public override int GetHashCode() => _instanceId;

    public override string ToString() => isDestroyed ? "null" : $"{name} ({GetType().Name})";
}
