namespace EngineApi;

/// <summary>A fading ribbon along the path of the object.</summary>
public sealed class TrailRenderer : Renderer, IAnimatedRenderer
{
    private static readonly Ribbon s_ribbon = new();

    private readonly List<(Vector3 Position, double CreatedAt)> _points = [];

    /// <summary>The seconds until a point of the trail has faded out.</summary>
    public float time { get; set; } = 0.5f;

    public float minVertexDistance { get; set; } = 0.1f;

    public float startWidth { get; set; } = 0.3f;

    public float endWidth { get; set; }

    public Color startColor { get; set; } = Color.white;

    public Color endColor { get; set; } = new(1, 1, 1, 0);

    public bool emitting { get; set; } = true;

    /// <summary>Destroys the object once the trail has faded.</summary>
    public bool autodestruct { get; set; }

    public int positionCount => _points.Count;

    public override Bounds bounds
    {
        get
        {
            var result = new Bounds(transform.position, Vector3.zero);
            foreach (var (position, _) in _points)
            {
                result.Encapsulate(position);
            }
            result.Expand(MathF.Max(startWidth, endWidth));
            return result;
        }
    }

    /// <summary>Removes the trail. Call it after teleporting the object, or the trail would lead to the new position.</summary>
    public void Clear() => _points.Clear();

    void IAnimatedRenderer.Tick(float seconds)
    {
        var now = Time.time;
        var old = 0;
        while (old < _points.Count && now - _points[old].CreatedAt > time)
        {
            old++;
        }
        _points.RemoveRange(0, old);
        var position = transform.position;
        if (emitting && (_points.Count == 0 || Vector3.Distance(_points[^1].Position, position) >= minVertexDistance))
        {
            _points.Add((position, now));
        }
        if (autodestruct && old > 0 && _points.Count == 0)
        {
            Destroy(gameObject);
        }
    }

    internal override void Draw(DrawList list, in CameraView view)
    {
        var last = _points.Count - 1;
        if (emitting)
        {
            var position = transform.position;
            Add(position, 0);
            // The object is drawn between two physics steps: points ahead of it, which it only reaches at the end of this step, are skipped.
            while (last > 0 && Vector3.Dot(_points[last].Position - position, _points[last].Position - _points[last - 1].Position) > 0)
            {
                last--;
            }
        }
        for (var i = last; i >= 0; i--)
        {
            Add(_points[i].Position, Mathf.Clamp01((float)(Time.time - _points[i].CreatedAt) / time));
        }
        s_ribbon.Draw(list, view, sharedMaterial, roundEnds: false);
    }

    private void Add(Vector3 position, float age) =>
        s_ribbon.Add(position, Mathf.Lerp(startWidth, endWidth, age), Tint(Color.Lerp(startColor, endColor, age)));

    private protected override void OnDeactivated()
    {
        base.OnDeactivated();
        Clear();
    }
}
