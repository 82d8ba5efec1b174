namespace Client.Sdk;

/// <summary>Tells the scripts of adverts, and hands out what players get for them, one after the other. Each frame it looks what is due.</summary>
internal sealed class AdRewards : ScriptBehaviour
{
    /// <summary>Real seconds between two rewards.</summary>
    private const float Pause = 0.7f;

    /// <summary>After so long a show that found nothing is tried once more.</summary>
    private const float Patience = 1;

    private static readonly Queue<int> s_waiting = [];

    /// <summary>The show that found nothing yet; it is told whether an advert has just come.</summary>
    private static Action<bool>? s_retry;
    private static float s_lastReward;
    private static float s_tried;
    private static float s_lastLoad;

    /// <summary>When a player got something; for a moment they see no further advert.</summary>
    public static float LastSendTime { get; private set; } = float.NegativeInfinity;

    public static void Tell(string name, object what) => Base.Events.ins.FireLua("SDK", name, what);

    public static void Add(int network)
    {
        if (s_waiting.Count == 0)
        {
            s_lastReward = Time.realtimeSinceStartup;
        }
        s_waiting.Enqueue(network);
    }

    public static void TryLater(Action<bool>? again) => (s_retry, s_tried) = (again, Time.realtimeSinceStartup);

    public static void Retry(bool hasCome)
    {
        var again = s_retry;
        s_retry = null;
        again?.Invoke(hasCome);
    }

    /// <summary>Forgets what other players left.</summary>
    public static void Clear()
    {
        s_waiting.Clear();
        (s_retry, LastSendTime, s_lastLoad) = (null, float.NegativeInfinity, 0);
    }

    protected override void Awake() => DontDestroyOnLoad(gameObject);

    protected override void Update()
    {
        var now = Time.realtimeSinceStartup;
        if (s_retry is not null && now - s_tried > Patience)
        {
            Retry(false);
        }
        if (ADMgr.IntelligentLoad && now - s_lastLoad > ADMgr.IntelligentInterval)
        {
            s_lastLoad = now;
            ADMgr.ADLoad(-1);
        }
        if (s_waiting.Count > 0 && now - s_lastReward > Pause)
        {
            s_lastReward = LastSendTime = now;
            Tell("AD_SHOW_FINISH", s_waiting.Dequeue());
        }
    }
}
