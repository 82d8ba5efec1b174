namespace Client.Core;

/// <summary>The one component of a type, made on an object of its own when it is first asked for.</summary>
public abstract class TUSingleton<T> : ScriptBehaviour where T : TUSingleton<T>
{
    private static T? instance;

    public static T Singleton
    {
        get
        {
            // Adding the component makes it the instance, unless a subclass doesn't call the base hook.
            if (instance == null)
            {
                instance = new GameObject(typeof(T).FullName!).AddComponent<T>();
            }
            return instance;
        }
        set => instance = value;
    }

    protected override void Awake()
    {
        if (instance == null)
        {
            instance = (T)this;
        }
    }

    protected override void OnDestroy()
    {
        if (ReferenceEquals(instance, this))
        {
            instance = null;
        }
    }
}
