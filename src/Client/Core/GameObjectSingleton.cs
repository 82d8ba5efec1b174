namespace Client.Core;

/// <summary>
/// The object that lives as long as the program: it asks the scripts to quit on the back key, and tells the services of
/// the whole program of each frame and each pause.
/// </summary>
public sealed class GameObjectSingleton : SceneSingleton<GameObjectSingleton>
{
    /// <summary>The components that share its object.</summary>
    public static List<Type> Services { get; } = [];

    /// <summary>Once a frame, in the order of subscription.</summary>
    public static event Action? EveryFrame;

    /// <summary>The program is paused, or goes on.</summary>
    public static event Action<bool>? Paused;

    /// <summary>In a battle the back key does nothing here.</summary>
    public static Func<bool> IsInBattle { get; set; } = static () => false;

    protected override void Awake()
    {
        if (ins != null)
        {
            DestroyImmediate(gameObject);
            return;
        }
        DontDestroyOnLoad(gameObject);
        base.Awake();
        foreach (var service in Services)
        {
            gameObject.AddComponent(service);
        }
    }

    protected override void Update()
    {
        if (Input.backKeyUp && !IsInBattle())
        {
            IScriptHost.Live?.CallGlobalFunction("QUITGAME");
        }
        EveryFrame?.Invoke();
    }

    protected override void OnApplicationPause(bool paused)
    {
        Paused?.Invoke(paused);
        IScriptHost.Live?.CallGlobalEvent("Misc", "APPLICATION_ONPAUSE", paused);
    }
}
