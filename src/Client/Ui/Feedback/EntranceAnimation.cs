using Client.Presentation;
using EngineApi.EventSystems;

namespace Client.Ui;

/// <summary>
/// Animates its object whenever it appears, and backwards when <see cref="PlayExit"/> is called. With different delays, objects appear one after another.
/// </summary>
public sealed class EntranceAnimation : UIBehaviour
{
    private const float LeavingDuration = 0.12f;

    private CanvasGroup _group = null!;
    private Vector2 _position;

    public enum EntranceMotion
    {
        /// <summary>Grows a little while it fades in.</summary>
        Pop,

        /// <summary>Only becomes visible.</summary>
        Fade,
        FromLeft,
        FromRight,
        FromAbove,
        FromBelow,
    }

    public EntranceMotion way { get; set; }

    public float delay { get; set; }

    public float seconds { get; set; } = 0.28f;

    /// <summary>How far it slides.</summary>
    public float distance { get; set; } = 120;

    /// <summary>Plays when it comes in.</summary>
    public string sound { get; set; } = "";

    public void PlayExit() => Run(0, LeavingDuration, 0, Ease.InQuad);

    protected override void Awake() => _group = gameObject.GetComponent<CanvasGroup>() ?? gameObject.AddComponent<CanvasGroup>();

    protected override void OnEnable()
    {
        // The object may have been moved since it was last enabled.
        _position = ((RectTransform)transform).anchoredPosition;
        SetProgress(0);
        Run(1, seconds, delay, Ease.OutBack).OnStart(() => UISounds.Play(sound));
    }

    protected override void OnDisable()
    {
        Tween.Kill(this);
        SetProgress(1);
    }

    private float _progress;

    private Tween Run(float end, float duration, float wait, Ease ease)
    {
        Tween.Kill(this);
        return Tween.To(() => _progress, SetProgress, end, duration).SetTarget(this).SetDelay(wait)
            .SetEase(way == EntranceMotion.Fade ? Ease.Linear : ease).SetUnscaled();
    }

    private void SetProgress(float progress)
    {
        _progress = progress;
        _group.alpha = Mathf.Clamp01(progress * 3);
        if (way == EntranceMotion.Pop)
        {
            var scale = Mathf.LerpUnclamped(0.6f, 1, progress);
            transform.localScale = new Vector3(scale, scale, 1);
        }
        else if (way != EntranceMotion.Fade)
        {
            var from = way switch
            {
                EntranceMotion.FromLeft => Vector2.left,
                EntranceMotion.FromRight => Vector2.right,
                EntranceMotion.FromAbove => Vector2.up,
                _ => Vector2.down,
            };
            ((RectTransform)transform).anchoredPosition = _position + from * ((1 - progress) * distance);
        }
    }
}
