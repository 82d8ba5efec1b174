namespace Client.Core;

/// <summary>A component that exists only once. Its first use creates it on an object of its own, unless the scene has one.</summary>
public abstract class TUSingleton<T> : ScriptBehaviour where T : TUSingleton<T>
{
    private static T? _instance;

    public static T Singleton
    {
        get
        {
            // AddComponent calls Awake, which sets the instance, unless a subclass overrides it without calling the base method.
            if (_instance == null)
            {
                _instance = new GameObject(typeof(T).FullName!).AddComponent<T>();
            }
            return _instance;
        }
        set => _instance = value;
    }

    protected override void Awake()
    {
        if (_instance == null)
        {
            _instance = (T)this;
        }
    }

    protected override void OnDestroy()
    {
        if (ReferenceEquals(_instance, this))
        {
            _instance = null;
        }
    }
}
