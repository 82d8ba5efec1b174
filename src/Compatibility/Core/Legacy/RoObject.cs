namespace Client.Core.Legacy;

/// <summary>The base class of the older framework: has methods for its dispatcher to call, and keeps a list of the objects that aren't disposed yet.</summary>
public class RoObject : IDisposable
{
    /// <summary>The objects for which neither <see cref="Dispose"/> nor <see cref="LazyDispose"/> has been called.</summary>
    private static readonly Vector s_trackList = new();

    private bool _isValid = true;

    public RoObject() => s_trackList.PushBack(this);

    /// <summary>Set by the <see cref="AutoReleasePool"/>, which will dispose the object.</summary>
    internal bool isInAutoReleasePool { get; set; }

    public virtual void Dispose()
    {
        s_trackList.Remove(this);
        OnDispose();
    }

    public virtual void Update() { }

    /// <summary>Nothing calls it: it only exists for older code.</summary>
    public virtual void UpdateMS() { }

    public virtual bool Init() => true;

    public virtual void OnEvent(string type, object? userData) { }

    public virtual void OnEvent(int type, object? userData) { }

    public virtual void OnExit() { }

    public virtual void OnDispose() { }

    public virtual void OnEnter() { }

    /// <summary>Returns the object itself, not a copy.</summary>
    public virtual RoObject Clone() => this;

    public virtual T? Clone<T>() where T : RoObject => this as T;

    /// <summary>Disposes the object when the pool is next cleared.</summary>
    public void LazyDispose()
    {
        s_trackList.Remove(this);
        AutoReleasePool.ins.AddObject(this);
    }

    public void SetInValid() => _isValid = false;

    public bool IsValid() => _isValid && !isInAutoReleasePool;

    public bool IsInValid() => !IsValid();

    public bool IsType<T>() => this is T;

    public static bool IsType<T>(RoObject obj) => obj is T;

    public void log(string title) => Debug.Log(GetType().Name + ":" + title);

    public static RoObject? Create(string class_name)
    {
        var instance = ClassFactory.Create(class_name);
        if (instance is not (null or RoObject))
        {
            Debug.LogError("class " + class_name + " not the subclass of RoObject");
        }
        return instance as RoObject;
    }

    public static T? Create<T>(string class_name) where T : RoObject => Create(class_name) as T;

    /// <summary>Logs all objects that aren't disposed yet, except those in the <see cref="AutoReleasePool"/>.</summary>
    public static void PrintMemoryTrack()
    {
        Debug.LogWarning("[RoObject MemoryTrack]:------------Start------------");
        PrintAlive(s_trackList);
        Debug.LogWarning($"[RoObject MemoryTrack]: {s_trackList.Count} RoObject alive");
        Debug.LogWarning("[RoObject MemoryTrack]:------------End------------");
    }

    /// <summary>Logs the undisposed objects of one class; with <paramref name="subClass"/> also those of derived and base classes.</summary>
    public static void PrintMemoryTrack<T>(bool subClass) where T : RoObject
    {
        var chosen = s_trackList.Where(obj =>
            obj.GetType() == typeof(T) || subClass && (obj is T || obj.GetType().IsAssignableFrom(typeof(T)))).ToList();
        Debug.LogWarning("[RoObject MemoryTrack Of Type=" + typeof(T) + "]:------------Start------------");
        PrintAlive(chosen);
        Debug.LogWarning($"[RoObject MemoryTrack Of Type]: {chosen.Count} RoObject  Of Type({typeof(T)}) alive");
        Debug.LogWarning("[RoObject MemoryTrack Of Type=" + typeof(T) + "]:------------End------------");
    }

    private static void PrintAlive(IEnumerable<RoObject> objects)
    {
        foreach (var obj in objects)
        {
            Debug.LogWarning($"[RoObject MemoryTrack]: class {obj.GetType().Name} alive in HashCode:{obj.GetHashCode()}");
        }
    }
}
