namespace Client.Presentation;

/// <summary>Returns the effect of a click to its pool when its time is up.</summary>
public sealed class RecyleClickEffectAfterTime : ScriptBehaviour
{
    /// <summary>Seconds for which the effect is shown.</summary>
    public float time = 10;

    /// <summary>The remaining seconds.</summary>
    public float leftTime = 1;

    /// <summary>Set by the pool of click effects.</summary>
    public static Action<GameObject>? Release { get; set; }

    protected override void Start() => leftTime = time;

    protected override void Update()
    {
        leftTime -= Time.deltaTime;
        if (leftTime <= 0)
        {
            leftTime = time;
            gameObject.SetActive(false);
            Release?.Invoke(gameObject);
        }
    }
}
