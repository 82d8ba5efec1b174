namespace Client.MapObjects;

/// <summary>Arrows that run along a conveyor belt, as many as its length has room for, and as fast as it seems to run.</summary>
public sealed class BeltTreads : ScriptBehaviour, ILook
{
    /// <summary>What runs along, built for a belt that runs to +z.</summary>
    public GameObject? arrow;

    /// <summary>However long a belt is stretched. Then they stand farther apart.</summary>
    private const int MostArrows = 40;

    /// <summary>Units between two arrows.</summary>
    public float spacing = 1.3f;

    /// <summary>Units a second.</summary>
    public float speed = 2;

    /// <summary>How far from the ends the arrows turn up.</summary>
    public float margin = 0.7f;

    private Transform[] _arrows = [];
    private float _length;

    public void Rest() => speed = 0;

    protected override void Start()
    {
        var size = transform.lossyScale;
        _length = size.z - 2 * margin;
        if (arrow == null || _length <= 0)
        {
            return;
        }
        _arrows = new Transform[(int)Math.Clamp(_length / spacing, 1, MostArrows)];
        // However the belt is stretched, they keep their shape.
        var holder = new GameObject("Treads").transform;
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
        var direction = GetComponent<MovingSurface>() is { dir: < 0 } ? -1 : 1;
        var turn = FacingTheViewer(direction);
        for (var i = 0; i < _arrows.Length; i++)
        {
            var way = Mathf.Repeat((i + 0.5f) / _arrows.Length + (float)(Time.time * speed / _length % 1), 1);
            _arrows[i].localPosition = new Vector3(0, 0, direction * (way - 0.5f) * _length);
            _arrows[i].rotation = turn;
            // They grow out of one end and go into the other.
            _arrows[i].localScale = Vector3.one * Mathf.Clamp01(MathF.Min(way, 1 - way) * _length * 2);
        }
    }

    /// <summary>An arrow is on the side towards -x and points to +z, whichever way the belt lies.</summary>
    private Quaternion FacingTheViewer(int direction)
    {
        var isTurned = transform.right.x < 0;
        var turn = isTurned ? transform.rotation * Quaternion.Euler(0, 180, 0) : transform.rotation;
        return isTurned == direction > 0 ? turn * Quaternion.Euler(180, 0, 0) : turn;
    }
}
