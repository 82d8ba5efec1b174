namespace Client.MapObjects;

/// <summary>The arrows that run along a conveyor belt: as many as fit on it, up to a limit. Their speed is fixed: the belt itself only has a force.</summary>
public sealed class BeltTreads : ScriptBehaviour, IVisualOnly
{
    /// <summary>The template of an arrow, for a belt that runs to +z.</summary>
    public GameObject? arrow;

    /// <summary>The maximum number of arrows on a belt. On longer belts they are farther apart.</summary>
    private const int MaxArrows = 40;

    /// <summary>The minimum distance between two arrows.</summary>
    public float spacing = 1.3f;

    /// <summary>Units a second.</summary>
    public float speed = 2;

    /// <summary>How far from the belt's ends the arrows appear and disappear.</summary>
    public float margin = 0.7f;

    private Transform[] _arrows = [];
    private float _length;

    public void Freeze() => speed = 0;

    protected override void Start()
    {
        var size = transform.lossyScale;
        _length = size.z - 2 * margin;
        if (arrow == null || _length <= 0)
        {
            return;
        }
        _arrows = new Transform[(int)Math.Clamp(_length / spacing, 1, MaxArrows)];
        // The arrows keep their shape, however the belt is stretched.
        var holder = new GameObject("Arrows").transform;
        holder.SetParent(transform, false);
        holder.localScale = new Vector3(1 / size.x, 1 / size.y, 1 / size.z);
        for (var i = 0; i < _arrows.Length; i++)
        {
            _arrows[i] = Instantiate(arrow, holder).transform;
        }
        Update();
    }

    protected override void Update()
    {
        var direction = GetComponent<Conveyor>() is { dir: < 0 } ? -1 : 1;
        var turn = GetArrowRotation(direction);
        for (var i = 0; i < _arrows.Length; i++)
        {
            var progress = Mathf.Repeat((i + 0.5f) / _arrows.Length + (float)(Time.time * speed / _length % 1), 1);
            _arrows[i].localPosition = new Vector3(0, 0, direction * (progress - 0.5f) * _length);
            _arrows[i].rotation = turn;
            // They grow at one end and shrink at the other.
            _arrows[i].localScale = Vector3.one * Mathf.Clamp01(MathF.Min(progress, 1 - progress) * _length * 2);
        }
    }

    /// <summary>The rotation that shows an arrow to the viewer (towards -x) and points it where the belt runs, regardless of the belt's facing.</summary>
    private Quaternion GetArrowRotation(int direction)
    {
        var isTurned = transform.right.x < 0;
        var turn = isTurned ? transform.rotation * Quaternion.Euler(0, 180, 0) : transform.rotation;
        return isTurned == direction > 0 ? turn * Quaternion.Euler(180, 0, 0) : turn;
    }
}
