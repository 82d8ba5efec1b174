namespace Client.Player;

/// <summary>Battles need several fingers, menus only one.</summary>
public sealed class MultiTouchMgr : ScriptBehaviour
{
    public static MultiTouchMgr? ins { get; private set; }

    public static bool NowMultiTouchStatus => Input.multiTouchEnabled;

    public static void StartMultiTouch() => Input.multiTouchEnabled = true;

    public static void StopMultiTouch() => Input.multiTouchEnabled = false;

    protected override void Awake()
    {
        ins = this;
        DontDestroyOnLoad(gameObject);
    }

    protected override void Start() => StopMultiTouch();

    protected override void OnDestroy()
    {
        if (ReferenceEquals(ins, this))
        {
            ins = null;
        }
    }
}
