using Jitter2.Collision.Shapes;
using JBody = Jitter2.Dynamics.RigidBody;

namespace EngineApi;

/// <summary>
/// A solid shape. With a <see cref="Rigidbody"/> on its object or a parent, it is a part of that body, otherwise it is static.
/// Moving objects should have a body (a kinematic one if the game moves them), so that they carry and push others properly.
/// </summary>
public abstract class Collider : Behaviour
{
    private readonly List<RigidBodyShape> _shapes = new(1);
    private bool _isTrigger;
    private bool _isChangePending;
    private int _syncedVersion;
    private Vector3 _scale;
    private Vector3 _partPosition;
    private Quaternion _partRotation;

    /// <summary>A trigger stops nothing and only reports what is inside.</summary>
    public bool isTrigger
    {
        get => _isTrigger;
        set
        {
            if (_isTrigger == value)
            {
                return;
            }
            _isTrigger = value;
            if (isRegistered)
            {
                module.triggers.SetTrigger(this, value);
                // Bodies that sleep on it must wake up and fall.
                MarkChanged();
            }
        }
    }

    /// <summary>The properties of the surface; null for the default ones.</summary>
    public PhysicMaterial? material { get; set; }

    public Rigidbody? attachedRigidbody
    {
        get
        {
            module.Sync();
            return body;
        }
    }

    /// <summary>The bounding box in world space; empty while the collider is disabled.</summary>
    public Bounds bounds
    {
        get
        {
            module.Sync();
            var bounds = new Bounds(transform.position, Vector3.zero);
            for (var i = 0; i < _shapes.Count; i++)
            {
                _shapes[i].CalculateBoundingBox(libraryBody!.Data.Orientation, libraryBody.Data.Position, out var box);
                var part = new Bounds(box.Center.ToEngine(), (box.Max - box.Min).ToEngine());
                if (i == 0)
                {
                    bounds = part;
                }
                else
                {
                    bounds.Encapsulate(part);
                }
            }
            return bounds;
        }
    }

    /// <summary>The point of the shape that is nearest to a position; the position itself if it is inside.</summary>
    public Vector3 ClosestPoint(Vector3 position)
    {
        module.Sync();
        return Physics.queries.ClosestPoint(this, position);
    }

    public Vector3 ClosestPointOnBounds(Vector3 position) => bounds.ClosestPoint(position);

    /// <summary>Casts a ray against this collider alone.</summary>
    public bool Raycast(Ray ray, out RaycastHit hitInfo, float maxDistance) => Physics.queries.Raycast(this, ray, maxDistance, out hitInfo);

    /// <summary>The body that it is a part of. Only up to date after <see cref="PhysicsModule.Sync"/>.</summary>
    internal Rigidbody? body { get; private set; }

    /// <summary>The physics library's body that has the collider's shapes: that of the <see cref="Rigidbody"/>, or a static one for this collider.</summary>
    internal JBody? libraryBody => body is null ? _staticBody : body.libraryBody;

    private JBody? _staticBody;

    internal List<RigidBodyShape> shapes => _shapes;

    /// <summary>Whether it is part of the physics.</summary>
    internal bool isRegistered { get; private set; }

    /// <summary>Colliders that pass through this one; null for none.</summary>
    internal List<Collider>? ignored { get; private set; }

    internal void Ignore(Collider other, bool ignore)
    {
        ignored ??= [];
        ignored.Remove(other);
        // A collider that outlives many others, such as a level's edge, would otherwise collect all that have ever passed through it.
        ignored.RemoveAll(static collider => collider.isDestroyed);
        if (ignore)
        {
            ignored.Add(other);
        }
    }

    internal PhysicMaterial surface => material ?? PhysicMaterial.Default;

    private protected static PhysicsModule module => Physics.module;

    /// <summary>Adds the shapes, scaled like the object, at the object's pose within the body.</summary>
    private protected abstract void CreateShapes(Vector3 scale, Vector3 position, Quaternion rotation, List<RigidBodyShape> into);

    /// <summary>For setters in derived types: the shape is rebuilt before the next step or query.</summary>
    private protected void Set<T>(ref T field, T value)
    {
        if (value is float number && !FiniteCheck.Validate(number, "size", this)
            || value is Vector3 vector && !FiniteCheck.Validate(vector, "size", this))
        {
            return;
        }
        field = value;
        MarkChanged();
    }

    internal void MarkChanged()
    {
        if (isRegistered && !_isChangePending)
        {
            _isChangePending = true;
            module.changedColliders.Add(this);
        }
    }

    private protected override void OnActivated()
    {
        isRegistered = true;
        transform.isWatched = true;
        module.Add(this);
        MarkChanged();
    }

    private protected override void OnDeactivated()
    {
        isRegistered = false;
        DetachFromBody();
        module.Remove(this);
    }

    internal override void OnTreeChanged() => MarkChanged();

    /// <summary>Adds its current shape to its body, or to a static one.</summary>
    internal void ApplyChange()
    {
        _isChangePending = false;
        if (!isRegistered)
        {
            return;
        }
        var owner = Rigidbody.Find(transform);
        if (!ReferenceEquals(owner, body))
        {
            DetachFromBody();
            body = owner;
            body?.parts.Add(this);
        }
        if (body is not null)
        {
            RemoveStaticBody();
            body.MarkChanged();
            return;
        }
        ClearShapes();
        MarkSynced();
        _scale = transform.lossyScale;
        if (!HasValidPose())
        {
            RemoveStaticBody();
            return;
        }
        var staticBody = _staticBody ??= module.CreateStaticBody();
        MoveStaticBody(staticBody);
        CreateRegisteredShapes(Vector3.zero, Quaternion.identity);
        foreach (var shape in _shapes)
        {
            staticBody.AddShape(shape, Jitter2.Dynamics.MassInertiaUpdateMode.Preserve);
        }
    }

    /// <summary>Makes its shapes relative to a body at this pose; the body adds them.</summary>
    internal void CreatePartShapes(Vector3 bodyPosition, Quaternion bodyRotation)
    {
        ClearShapes();
        MarkSynced();
        _scale = transform.lossyScale;
        (_partPosition, _partRotation) = GetPoseWithin(bodyPosition, bodyRotation);
        CreateRegisteredShapes(_partPosition, _partRotation);
    }

    /// <summary>Adds its shapes to the body, whose origin in the library is its center of mass.</summary>
    internal void AddTo(JBody owner, Vector3 centerOfMass)
    {
        if (centerOfMass != Vector3.zero && _shapes.Exists(static shape => shape is MeshTriangle))
        {
            var bodyTransform = body!.transform;
            CreatePartShapes(bodyTransform.position + bodyTransform.rotation * centerOfMass, bodyTransform.rotation);
            centerOfMass = Vector3.zero;
        }
        foreach (var shape in _shapes)
        {
            if (shape is PlacedShape shapeWithPose)
            {
                shapeWithPose.Translation -= centerOfMass.ToJitter();
            }
            owner.AddShape(shape, Jitter2.Dynamics.MassInertiaUpdateMode.Preserve);
        }
    }

    /// <summary>Applies a movement of the object by the game.</summary>
    internal void FollowTransform()
    {
        if (_syncedVersion == transform.version)
        {
            return;
        }
        MarkSynced();
        if (transform.lossyScale != _scale)
        {
            MarkChanged();
        }
        else if (body is null)
        {
            if (_staticBody is null)
            {
                MarkChanged();
            }
            else if (HasValidPose())
            {
                MoveStaticBody(_staticBody);
            }
        }
        else if (!ReferenceEquals(body.transform, transform))
        {
            var (position, rotation) = GetPoseWithin(body.transform.position, body.transform.rotation);
            if (!((position - _partPosition).sqrMagnitude <= 1e-7f) || Quaternion.Dot(rotation, _partRotation) is < 0.999999f and > -0.999999f)
            {
                MarkChanged();
            }
        }
    }

    /// <summary>Marks the current pose as synchronized. Reading the matrix makes the transform report its next change.</summary>
    internal void MarkSynced()
    {
        _ = transform.worldMatrix;
        _syncedVersion = transform.version;
    }

    /// <summary>Called when its body is removed.</summary>
    internal void OnBodyRemoved()
    {
        ClearShapes();
        body = null;
        MarkChanged();
    }

    private void CreateRegisteredShapes(Vector3 position, Quaternion rotation)
    {
        const float MaxScale = 1e6f;
        if (!(_scale.sqrMagnitude < MaxScale * MaxScale))
        {
            Debug.LogError("Physics: collider ignored, because its scale is too large or invalid.", this);
            return;
        }
        if (!FiniteCheck.IsFinite(rotation) || !FiniteCheck.Validate(position, "position", this))
        {
            return;
        }
        CreateShapes(_scale, position, rotation, _shapes);
        foreach (var shape in _shapes)
        {
            module.Register(shape, this);
        }
    }

    private void DetachFromBody()
    {
        ClearShapes();
        if (body is not null)
        {
            body.parts.Remove(this);
            body.MarkChanged();
            body = null;
        }
        RemoveStaticBody();
    }

    private void RemoveStaticBody()
    {
        if (_staticBody is not null)
        {
            ClearShapes();
            module.world.Remove(_staticBody);
            _staticBody = null;
        }
    }

    private void ClearShapes()
    {
        foreach (var shape in _shapes)
        {
            module.Unregister(shape);
            shape.RigidBody?.RemoveShape(shape, Jitter2.Dynamics.MassInertiaUpdateMode.Preserve);
        }
        _shapes.Clear();
    }

    private bool HasValidPose() => FiniteCheck.IsFinite(transform.rotation) && FiniteCheck.Validate(transform.position, "position", this);

    private void MoveStaticBody(JBody staticBody)
    {
        staticBody.Data.Orientation = transform.rotation.ToJitter();
        // The setter also moves the shapes and wakes bodies that rest on them.
        staticBody.Position = transform.position.ToJitter();
    }

    private (Vector3, Quaternion) GetPoseWithin(Vector3 bodyPosition, Quaternion bodyRotation)
    {
        var back = Quaternion.Inverse(bodyRotation);
        return (back * (transform.position - bodyPosition), back * transform.rotation);
    }
}
