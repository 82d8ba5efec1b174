namespace Client.MapObjects;

/// <summary>A background image that fills a view of any size in any level: mirrored copies continue it at the sides.</summary>
/// <remarks>Runs after the layer on which it lies has moved.</remarks>
[ExecutionOrder(2)]
public sealed class EndlessPicture : ScriptBehaviour, IVisualOnly
{
    /// <summary>Half the height of the view that levels are made for.</summary>
    private const float DefaultViewSize = 10;

    /// <summary>The maximum number of copies, enough for the widest level. Without a limit, a tiny image would need thousands.</summary>
    private const int MaxCopies = 60;

    private readonly List<SpriteRenderer> _copies = [];
    private SpriteRenderer _renderer = null!;
    private Vector3? _originalPosition;

    /// <summary>In taller views, true enlarges the image around height 0; false only stretches it downwards, with its upper edge in place.</summary>
    public bool growsWithView = true;

    /// <summary>The layer and the height at which the map editor places it, wherever the player clicks; 0 for anywhere.</summary>
    public int defaultLayer;
    public float defaultHeight;

    /// <summary>Makes it fill a camera's view.</summary>
    public void Fill(Camera camera)
    {
        if (!camera.orthographic || _renderer.sprite.Alive() is not { } sprite)
        {
            return;
        }
        var originalPosition = _originalPosition ??= transform.localPosition;
        Vector2 size = sprite.bounds.size;
        var growth = Math.Max(1, camera.orthographicSize / DefaultViewSize);
        var up = growsWithView ? (transform.parent!.position.y + originalPosition.y) * (growth - 1) : size.y / 2 * (1 - growth);
        transform.localScale = new Vector3(growsWithView ? growth : 1, growth, 1);
        transform.localPosition = originalPosition + new Vector3(0, up, 0);
        // In the lower part of a large level, hills would otherwise hang in the sky.
        if (growsWithView && transform.position.y - size.y * transform.lossyScale.y / 2 - camera.transform.drawnPosition.y + camera.orthographicSize is > 0 and var gap)
        {
            transform.position += Vector3.down * gap;
        }

        var width = size.x * transform.lossyScale.x;
        // A close-up may reach beyond the ordinary view.
        var reach = Math.Abs(camera.transform.position.z - transform.position.z) + camera.orthographicSize * camera.aspect
            + Math.Abs(camera.visiblePartOverhang.x);
        while (width > 0 && _copies.Count < MaxCopies && (_copies.Count / 2 + 0.5f) * width < reach)
        {
            AddCopy(_copies.Count / 2 + 1, size.x);
            AddCopy(-(_copies.Count / 2 + 1), size.x);
        }
    }

    protected override void Awake() => _renderer = GetComponent<SpriteRenderer>()!;

    protected override void LateUpdate()
    {
        if (Camera.main is { } camera)
        {
            Fill(camera);
        }
    }

    private void AddCopy(int index, float width)
    {
        var copy = new GameObject("More").AddComponent<SpriteRenderer>();
        copy.transform.SetParent(transform, false);
        copy.transform.localPosition = new Vector3(index * width, 0, 0);
        (copy.sprite, copy.color, copy.flipX) = (_renderer.sprite, _renderer.color, index % 2 != 0);
        (copy.sortingOrder, copy.sortingLayerID) = (_renderer.sortingOrder, _renderer.sortingLayerID);
        _copies.Add(copy);
    }
}
