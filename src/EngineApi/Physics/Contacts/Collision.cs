namespace EngineApi;

/// <summary>
/// A collision, as it is reported to behaviors. The same object is used for the next one, so copy what you need from it
/// and don't keep it.
/// </summary>
public sealed class Collision
{
    private ContactPoint[] _points = new ContactPoint[8];

    internal Collision()
    {
    }

    /// <summary>The other collider.</summary>
    public Collider collider { get; internal set; } = null!;

    /// <summary>The other collider's body; null for a static one.</summary>
    public Rigidbody? rigidbody => collider.body;

    /// <summary>The object of the other body, or of the collider if it has none.</summary>
    public GameObject gameObject => rigidbody is null ? collider.gameObject : rigidbody.gameObject;

    public Transform transform => gameObject.transform;

    /// <summary>The velocity of the other body relative to this one, before the collision.</summary>
    public Vector3 relativeVelocity { get; internal set; }

    /// <summary>False when the two have bounced apart again within the step.</summary>
    public bool isTouching { get; internal set; }

    public int contactCount { get; private set; }

    /// <summary>Copies the points to a new array; <see cref="GetContact"/> needs no allocation.</summary>
    public ContactPoint[] contacts => _points[..contactCount];

    public ContactPoint GetContact(int index) =>
        (uint)index < contactCount ? _points[index] : throw new ArgumentOutOfRangeException(nameof(index));

    internal void Fill(ReadOnlySpan<ContactPoint> points, bool reversed)
    {
        if (_points.Length < points.Length)
        {
            Array.Resize(ref _points, points.Length * 2);
        }
        contactCount = points.Length;
        for (var i = 0; i < points.Length; i++)
        {
            var point = points[i];
            if (reversed)
            {
                point.normal = -point.normal;
                (point.thisCollider, point.otherCollider) = (point.otherCollider, point.thisCollider);
            }
            _points[i] = point;
        }
    }
}
