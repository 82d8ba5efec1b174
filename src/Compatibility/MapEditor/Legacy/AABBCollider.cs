namespace Client.MapEditor;

/// <summary>An axis-aligned box that detects overlaps with others. It follows its object's position, but not later rotations and scalings.</summary>
public sealed class AABBCollider : ScriptBehaviour
{
    /// <summary>The box in world space; despite the name there is no outer one.</summary>
    private Bounds _inner;

    public BoxCollider? box { get; private set; }

    public bool isBoxCollider => box != null;

    [NotCloned] public bool EnableCollider { get; set; } = true;

    /// <summary>The opposite of <see cref="EnableCollider"/>: a trigger detects no overlaps.</summary>
    public bool isTrigger
    {
        get => !EnableCollider;
        set => EnableCollider = !value;
    }

    public bool Intersects(AABBCollider other)
    {
        if (!isBoxCollider || !EnableCollider || other == this)
        {
            return false;
        }
        Follow();
        other.Follow();
        return _inner.Intersects(other._inner);
    }

    protected override void Awake() => box = GetComponent<BoxCollider>();

    protected override void Start()
    {
        if (box == null)
        {
            return;
        }
        var size = Vector3.Scale(box.center + box.size, transform.lossyScale);
        // A quarter turn swaps width and depth.
        var isAcross = (int)Math.Abs(transform.eulerAngles.y) / 90 % 2 != 0;
        _inner = new Bounds(transform.position, isAcross ? new Vector3(size.z, size.y, size.x) : size);
    }

    private void Follow() => _inner.center = transform.position;
}
