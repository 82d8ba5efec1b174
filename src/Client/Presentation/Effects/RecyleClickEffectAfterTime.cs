namespace Client.Presentation;

/// <summary>Gives the sparkle of a click back when it has shown.</summary>
public sealed class RecyleClickEffectAfterTime : ScriptBehaviour
{
    public float time = 10;
    public float leftTime = 1;

    /// <summary>Whoever keeps idle click effects takes them here.</summary>
    public static Action<GameObject>? GiveBack { get; set; }

    protected override void Start() => leftTime = time;

    protected override void Update()
    {
        leftTime -= Time.deltaTime;
        if (leftTime <= 0)
        {
            leftTime = time;
            gameObject.SetActive(false);
            GiveBack?.Invoke(gameObject);
        }
    }
}
