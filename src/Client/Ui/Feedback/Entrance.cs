using Client.Presentation;
using EngineApi.EventSystems;

namespace Client.Ui;

/// <summary>
/// Animates its object whenever it appears, with a small overshoot, and faster when it leaves. With different delays, objects appear one after another.
/// </summary>
public sealed class Entrance : UIBehaviour
{
    private const float LeavingTime = 0.12f;

    private CanvasGroup _group = null!;
    private Vector2 _place;

    public enum Way
    {
        /// <summary>Grows from nothing.</summary>
        Pop,

        /// <summary>Only becomes visible.</summary>
        Fade,
        FromLeft,
        FromRight,
        FromAbove,
        FromBelow,
    }

    public Way way { get; set; }

    public float delay { get; set; }

    public float seconds { get; set; } = 0.28f;

    /// <summary>How far it slides.</summary>
    public float distance { get; set; } = 120;

    /// <summary>Plays when it comes in.</summary>
    public string sound { get; set; } = "";

    public void Leave() => Run(0, LeavingTime, 0, Ease.InQuad);

    protected override void Awake() => _group = gameObject.GetComponent<CanvasGroup>() ?? gameObject.AddComponent<CanvasGroup>();

    protected override void OnEnable()
    {
        // It may have been moved since the last time.
        _place = ((RectTransform)transform).anchoredPosition;
        Show(0);
        Run(1, seconds, delay, Ease.OutBack).OnStart(() => UISounds.Play(sound));
    }

    protected override void OnDisable()
    {
        Tween.Kill(this);
        Show(1);
    }

    private float _shown;

    private Tween Run(float end, float duration, float wait, Ease ease)
    {
        Tween.Kill(this);
        return Tween.To(() => _shown, Show, end, duration).SetTarget(this).SetDelay(wait).SetEase(way == Way.Fade ? Ease.Linear : ease).SetUnscaled();
    }

    private void Show(float amount)
    {
        _shown = amount;
        _group.alpha = Mathf.Clamp01(amount * 3);
        if (way == Way.Pop)
        {
            var scale = Mathf.LerpUnclamped(0.6f, 1, amount);
            transform.localScale = new Vector3(scale, scale, 1);
        }
        else if (way != Way.Fade)
        {
            var from = way switch { Way.FromLeft => Vector2.left, Way.FromRight => Vector2.right, Way.FromAbove => Vector2.up, _ => Vector2.down };
            ((RectTransform)transform).anchoredPosition = _place + from * ((1 - amount) * distance);
        }
    }
}
