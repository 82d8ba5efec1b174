namespace Client.Player;

/// <summary>One stage of a shield's life: a bubble that grows, breathes or flickers, and bulges when it is hit.</summary>
public sealed class ShieldStage : ScriptBehaviour
{
    /// <summary>The size over the duration of the stage, after which it repeats.</summary>
    public AnimationCurve size = AnimationCurve.Constant(1);
    public AnimationCurve opacity = AnimationCurve.Constant(1);
    public float seconds = 1;

    private SpriteRenderer[] _sprites = [];
    private Color[] _colors = [];
    private DefenceAnimation _shield = null!;
    private float _time;

    protected override void Awake()
    {
        _shield = GetComponentInParent<DefenceAnimation>(true)!;
        _sprites = GetComponentsInChildren<SpriteRenderer>(true);
        _colors = Array.ConvertAll(_sprites, static sprite => sprite.color);
    }

    protected override void OnEnable()
    {
        _time = 0;
        Show();
    }

    protected override void Update()
    {
        _time += Time.deltaTime;
        Show();
    }

    private void Show()
    {
        var progress = _time / seconds % 1;
        var bulge = _shield.isHiting ? MathF.Sin(_shield.hitTime * 40) * 0.08f : 0;
        transform.localScale = Vector3.one * (size.Evaluate(progress) + bulge);
        for (var i = 0; i < _sprites.Length; i++)
        {
            var color = _shield.isHiting ? Color.Lerp(_colors[i], Color.white, 0.5f) : _colors[i];
            _sprites[i].color = color with { a = _colors[i].a * opacity.Evaluate(progress) };
        }
    }
}
