/*
 * Holds the components of one scene object and drives their life cycle through the whole tree
 * below it. A component is attached, listed, awakened and then activated, in that order, and the
 * last two steps wait until the object is active in its hierarchy. SetActive leads to
 * RefreshActiveTree, which first updates the flags of the tree and only then calls hooks. Searches
 * and messages walk the tree through the transforms. Destruction ends the components of the tree
 * first, then detaches it and clears its references.
 */
namespace EngineApi;

/// <summary>An object in a scene: a transform, a name, and the components that give it its looks and behavior.</summary>
public sealed class GameObject : Object
{
    /// <summary>
    /// The transform stays at index 0: the constructor adds it first and ReplaceTransform
    /// overwrites that slot.
    /// </summary>
    private readonly List<Component> _components = new(4);
    private string _name;
    /// <summary>
    /// Set before the first hook of a destruction runs. It makes a nested DestroyNow return at once
    /// and keeps Remove from changing the list while EndComponents walks it.
    /// </summary>
    private bool _isBeingDestroyed;

    public GameObject()
        : this("New Game Object")
    {
    }

    public GameObject(string name, params Type[] components)
    {
        _name = name ?? "";
        // Picks the first type derived from Transform. Transform itself is no subclass of itself,
        // so naming it leads to the plain new Transform() below, and the loop at the end skips it.
        var transformType = Array.Find(components, static type => type.IsSubclassOf(typeof(Transform)));
        transform = transformType is null ? new Transform() : (Transform)Activator.CreateInstance(transformType)!;
        transform.Attach(this);
        _components.Add(transform);
        scene = Engine.current.scenes.sceneForNewObjects;
        scene?.Add(transform);
        // A new object has no parent and is switched on, so only the scene decides. Without one it
        // stays inactive, and the calls below run no hooks.
        activeInHierarchy = scene is not null;
        // Must come before RefreshActivation, which treats a component that isn't awake as
        // inactive.
        transform.RunAwake();
        transform.RefreshActivation();
        foreach (var type in components)
        {
            if (!type.IsAssignableTo(typeof(Transform)))
            {
                AddComponent(type);
            }
        }
    }

    public override string name
    {
        get => _name;
        set => _name = value ?? "";
    }

    public Transform transform { get; private set; }

    public GameObject gameObject => this;

    /// <summary>0 to 31: decides which cameras draw it and with what it collides.</summary>
    public int layer { get; set; }

    public string tag { get; set => field = value ?? "Untagged"; } = "Untagged";

    /// <summary>A mark for the game's own use: the engine ignores it.</summary>
    public bool isStatic { get; set; }

    public bool activeSelf { get; private set; } = true;

    /// <summary>
    /// A stored result, not computed on reading: it combines activeSelf with the state of the
    /// parents, or with the presence of a scene for a root. Code that changes the parent or scene
    /// needs RefreshActiveTree to bring it up to date.
    /// </summary>
    public bool activeInHierarchy { get; private set; }

    /// <summary>The scene that holds it; null for a template, which never runs.</summary>
    public Scene? scene { get; private set; }

    public bool CompareTag(string tag) => this.tag == tag;

    /// <summary>
    /// Below an inactive parent only activeSelf changes; the hooks wait until the parent becomes
    /// active.
    /// </summary>
    public void SetActive(bool active)
    {
        if (activeSelf != active)
        {
            activeSelf = active;
            RefreshActiveTree();
        }
    }

    public T AddComponent<T>() where T : Component => (T)AddComponent(typeof(T));

    /// <summary>For scripts that pass no type: adds nothing and returns null.</summary>
    public Component? AddComponent() => null;

    public Component AddComponent(Type type)
    {
        // Component itself is refused as well, since it is no subclass of itself.
        if (type.IsAbstract || !type.IsSubclassOf(typeof(Component)))
        {
            throw new ArgumentException($"{type.Name} is not a component that can be added.", nameof(type));
        }
        if (type.IsAssignableTo(typeof(Transform)))
        {
            // An object has exactly one transform, so asking for another type swaps it instead of
            // adding a second.
            return ReplaceTransform(type);
        }
        // Required components go in first, with their own requirements through the recursion, so
        // they are present when the new component awakes. A component that already fits, derived
        // types included, is kept.
        foreach (var needed in RequireComponentAttribute.GetRequired(type))
        {
            if (GetComponent(needed) == null)
            {
                AddComponent(needed);
            }
        }
        var component = (Component)Activator.CreateInstance(type)!;
        component.Attach(this);
        // Listed before RunAwake so that a search from within the hook already finds it.
        _components.Add(component);
        component.RunAwake();
        component.RefreshActivation();
        return component;
    }

    public Component? GetComponent(string typeName)
    {
        foreach (var component in _components)
        {
            // Compares the exact runtime type, with or without its namespace. The name of a base
            // class finds nothing here, unlike in the overloads that take a type.
            if (component.GetType().Name == typeName || component.GetType().FullName == typeName)
            {
                return component;
            }
        }
        return null;
    }

    public Component? GetComponent(Type type)
    {
        foreach (var component in _components)
        {
            if (type.IsInstanceOfType(component))
            {
                return component;
            }
        }
        return null;
    }

    /// <summary>
    /// T may be an interface as well as a component class; the earliest match in the list wins.
    /// </summary>
    public T? GetComponent<T>() where T : class
    {
        foreach (var component in _components)
        {
            if (component is T found)
            {
                return found;
            }
        }
        return null;
    }

    public T? GetComponentInChildren<T>(bool includeInactive = false) where T : class
    {
        // Looks at its own components first, then goes depth-first through the children and stops
        // at the first match.
        if ((includeInactive || activeInHierarchy) && GetComponent<T>() is { } own)
        {
            return own;
        }
        for (var i = 0; i < transform.childCount; i++)
        {
            if (transform.GetChild(i).gameObject.GetComponentInChildren<T>(includeInactive) is { } found)
            {
                return found;
            }
        }
        return null;
    }

    public Component? GetComponentInChildren(Type type, bool includeInactive = false) =>
        GetComponentsInChildren(type, includeInactive).FirstOrDefault();

    public T? GetComponentInParent<T>(bool includeInactive = false) where T : class
    {
        // Starts at this object itself, so a component of its own wins over one of a parent.
        for (var at = transform; at is not null; at = at.parent)
        {
            if ((includeInactive || at.gameObject.activeInHierarchy) && at.gameObject.GetComponent<T>() is { } found)
            {
                return found;
            }
        }
        return null;
    }

    public Component? GetComponentInParent(Type type) => GetComponentsInParent(type).FirstOrDefault();

    public void GetComponents(Type type, List<Component> results)
    {
        results.Clear();
        AddMatches(type, results);
    }

    public void GetComponents<T>(List<T> results) where T : class
    {
        results.Clear();
        AddMatches(results);
    }

    /// <summary>
    /// The flag is ignored by this search: an object's own components are returned even while it is
    /// inactive.
    /// </summary>
    public Component[] GetComponents(Type type) => Collect(type, static (self, type, _, into) => self.AddMatches(type, into), true);

    public T[] GetComponents<T>() where T : class
    {
        var results = new List<T>();
        AddMatches(results);
        return [.. results];
    }

    public Component[] GetComponentsInChildren(Type type, bool includeInactive = false) =>
        Collect(type, static (self, type, inactive, into) => self.AddInChildren(type, inactive, into), includeInactive);

    public T[] GetComponentsInChildren<T>(bool includeInactive = false) where T : class
    {
        var results = new List<T>();
        AddInChildren(includeInactive, results);
        return [.. results];
    }

    /// <summary>Fills a list of the caller's: parents before children, siblings in order.</summary>
    public void GetComponentsInChildren<T>(bool includeInactive, List<T> results) where T : class
    {
        results.Clear();
        AddInChildren(includeInactive, results);
    }

    public Component[] GetComponentsInParent(Type type, bool includeInactive = false) =>
        Collect(type, static (self, type, inactive, into) => self.AddInParents(type, inactive, into), includeInactive);

    /// <summary>
    /// The cast can't fail, because the search kept only instances of T.
    /// </summary>
    public T[] GetComponentsInParent<T>(bool includeInactive = false) where T : class =>
        [.. GetComponentsInParent(typeof(T), includeInactive).Cast<T>()];

    public void SendMessageUpwards(MethodName methodName) => SendMessageUpwards(methodName, null);

    public void SendMessageUpwards(MethodName methodName, object? value, SendMessageOptions options = SendMessageOptions.RequireReceiver)
    {
        var received = false;
        for (var at = transform; at != null; at = at.parent)
        {
            // The operator |= doesn't short-circuit, so objects further up get the message even
            // after one has received it.
            received |= MethodsByName.Send(at.gameObject, methodName, value);
        }
        WarnIfNotReceived(received, methodName, options);
    }

    public void SendMessage(MethodName methodName) => SendMessage(methodName, null);

    public void SendMessage(MethodName methodName, object? value, SendMessageOptions options = SendMessageOptions.RequireReceiver) =>
        WarnIfNotReceived(MethodsByName.Send(this, methodName, value), methodName, options);

    public void BroadcastMessage(MethodName methodName) => BroadcastMessage(methodName, null);

    public void BroadcastMessage(MethodName methodName, object? value, SendMessageOptions options = SendMessageOptions.RequireReceiver)
    {
        var received = false;
        // The transforms stand for the objects, one each, and inactive objects are left out. The
        // array is filled before the first send, so children added by a receiver don't get this
        // message.
        foreach (var member in GetComponentsInChildren<Transform>())
        {
            received |= member != null && MethodsByName.Send(member.gameObject, methodName, value);
        }
        WarnIfNotReceived(received, methodName, options);
    }

    public static GameObject CreatePrimitive(PrimitiveType type) => Primitives.Create(type);

    public static GameObject? Find(string? name) => SceneSearch.ByName(name);

    public static GameObject? FindWithTag(string tag) => SceneSearch.ByTag(tag).FirstOrDefault();

    public static GameObject? FindGameObjectWithTag(string tag) => FindWithTag(tag);

    public static GameObject[] FindGameObjectsWithTag(string tag) => [.. SceneSearch.ByTag(tag)];

    internal List<Component> components => _components;

    internal void Remove(Component component)
    {
        // During destruction the list is left alone, as ClearReferences empties it at the end.
        if (!_isBeingDestroyed)
        {
            _components.Remove(component);
        }
    }

    /// <summary>Sets the scene of the whole tree; null if it belongs to a template.</summary>
    internal void SetScene(Scene? next)
    {
        scene = next;
        for (var i = 0; i < transform.childCount; i++)
        {
            transform.GetChild(i).gameObject.SetScene(next);
        }
    }

    /// <summary>Updates the tree's active state and calls the hooks: every Awake of the tree runs before the first OnEnable.</summary>
    internal void RefreshActiveTree()
    {
        var changed = ListPool<GameObject>.Rent();
        // A child depends on its parent's state, a root on having a scene. A switched-on root
        // without a scene is therefore inactive.
        var active = activeSelf && (transform.parent is { } parent ? parent.gameObject.activeInHierarchy : scene is not null);
        // Sets the flags of the whole tree before any hook runs, so hooks see the final state of
        // the other objects too.
        CollectChangedObjects(active, changed);
        if (active)
        {
            foreach (var member in changed)
            {
                // Counts by index because a hook may add components, which would make a foreach
                // over the list throw.
                for (var i = 0; i < member._components.Count; i++)
                {
                    member._components[i].RunAwake();
                }
            }
        }
        // Runs for both directions: after the awake pass when switching on, and alone when
        // switching off.
        foreach (var member in changed)
        {
            for (var i = 0; i < member._components.Count; i++)
            {
                var component = member._components[i];
                component.RefreshActivation();
                // Only an inactive object stops its scripts' tasks. Disabling a script alone
                // doesn't come through here, so its tasks are not stopped by it.
                if (!member.activeInHierarchy && component is ScriptBehaviour { isAwake: true } script)
                {
                    Engine.current.tasks.StopAll(script);
                }
            }
        }
        ListPool<GameObject>.Return(changed);
    }

    internal override void DestroyNow()
    {
        if (isDestroyed || _isBeingDestroyed)
        {
            return;
        }
        // The hooks run while the tree still hangs on its parent and its lists are intact;
        // detaching or clearing earlier would hide both from them.
        EndComponents();
        transform.DetachFromParent();
        ClearReferences();
    }

    /// <summary>Clears references within a destroyed tree, so that a forgotten reference to one object doesn't keep the whole tree in memory.</summary>
    private void ClearReferences()
    {
        // Goes down before clearing, since the list of children is the only way to reach them.
        foreach (var child in transform.children)
        {
            child.gameObject.ClearReferences();
        }
        transform.children.Clear();
        _components.Clear();
    }

    private void EndComponents()
    {
        _isBeingDestroyed = true;
        // The hooks may add or remove children, so their number is read each time.
        for (var i = 0; i < transform.childCount; i++)
        {
            var child = transform.GetChild(i).gameObject;
            // A hook may already have started to destroy this child, which must not end twice.
            if (!child._isBeingDestroyed)
            {
                child.EndComponents();
            }
        }
        // Runs after the children have ended, and backwards, so that the transform at index 0 ends
        // last and the other components' hooks can still use it.
        for (var i = _components.Count - 1; i >= 0; i--)
        {
            _components[i].End();
        }
        activeInHierarchy = false;
        isDestroyed = true;
    }

    private void CollectChangedObjects(bool active, List<GameObject> changed)
    {
        // An unchanged object ends the descent, because its children's state depends on it. If a
        // parent is switched off, a child that was already off is skipped with all below it and
        // gets no second call.
        if (activeInHierarchy == active)
        {
            return;
        }
        activeInHierarchy = active;
        changed.Add(this);
        for (var i = 0; i < transform.childCount; i++)
        {
            var child = transform.GetChild(i).gameObject;
            // Passes down the combined state: a child with activeSelf false stays inactive below
            // an active parent.
            child.CollectChangedObjects(active && child.activeSelf, changed);
        }
    }

    private Transform ReplaceTransform(Type type)
    {
        // A transform of this type or one derived from it is kept, so asking for plain Transform
        // returns the present one.
        if (type.IsInstanceOfType(transform))
        {
            return transform;
        }
        var next = (Transform)Activator.CreateInstance(type)!;
        next.Attach(this);
        next.ReplaceTransform(transform);
        var previous = transform;
        // The list and the property point to the new transform before the old one ends, so hooks
        // called by End already find the new one through this object.
        _components[0] = next;
        transform = next;
        previous.End();
        next.RunAwake();
        next.RefreshActivation();
        return next;
    }

    private void WarnIfNotReceived(bool received, MethodName methodName, SendMessageOptions options)
    {
        // Callers that expect no receiver pass another option to avoid the warning.
        if (!received && options == SendMessageOptions.RequireReceiver)
        {
            Debug.LogWarning($"SendMessage: no component has a method {methodName}.", this);
        }
    }

    private Component[] Collect(Type type, Action<GameObject, Type, bool, List<Component>> search, bool includeInactive)
    {
        // Gathers in a pooled list and returns a copy as an array, so the caller never holds the
        // list that goes back to the pool. The search gets this object as an argument, which lets
        // callers pass static lambdas that capture nothing.
        var results = ListPool<Component>.Rent();
        search(this, type, includeInactive, results);
        Component[] found = [.. results];
        ListPool<Component>.Return(results);
        return found;
    }

    private void AddMatches(Type type, List<Component> results)
    {
        foreach (var component in _components)
        {
            if (type.IsInstanceOfType(component))
            {
                results.Add(component);
            }
        }
    }

    private void AddMatches<T>(List<T> results) where T : class
    {
        foreach (var component in _components)
        {
            if (component is T match)
            {
                results.Add(match);
            }
        }
    }

    /// <summary>
    /// Adds parents before children and doesn't clear the list, since the recursion appends to the
    /// same one; public callers pass an empty list.
    /// </summary>
    private void AddInChildren<T>(bool includeInactive, List<T> results) where T : class
    {
        if (includeInactive || activeInHierarchy)
        {
            AddMatches(results);
        }
        for (var i = 0; i < transform.childCount; i++)
        {
            transform.GetChild(i).gameObject.AddInChildren(includeInactive, results);
        }
    }

    private void AddInChildren(Type type, bool includeInactive, List<Component> results)
    {
        if (includeInactive || activeInHierarchy)
        {
            AddMatches(type, results);
        }
        for (var i = 0; i < transform.childCount; i++)
        {
            transform.GetChild(i).gameObject.AddInChildren(type, includeInactive, results);
        }
    }

    private void AddInParents(Type type, bool includeInactive, List<Component> results)
    {
        // Adds the matches of this object first, then those of each parent up to the root.
        for (var at = transform; at is not null; at = at.parent)
        {
            if (includeInactive || at.gameObject.activeInHierarchy)
            {
                at.gameObject.AddMatches(type, results);
            }
        }
    }
}
