using System.Collections;

namespace EngineApi;

/// <summary>The position, rotation and scale of a scene object, and its place in the tree.</summary>
public class Transform : Component, IEnumerable
{
    private readonly List<Transform> _children = [];
    private Transform? _parent;
    private Vector3 _localPosition;
    private Quaternion _localRotation = Quaternion.identity;
    private Vector3 _localScale = Vector3.one;
    private Matrix4x4 _localToWorld;
    private bool _isMatrixStale = true;
    private bool _areChildrenInvalidated;
    private bool _isSmoothed;

    public Vector3 localPosition
    {
        get => _localPosition;
        set
        {
            _localPosition = value;
            OnLocalPositionSet();
            Invalidate();
        }
    }

    public Quaternion localRotation
    {
        get => _localRotation;
        set
        {
            _localRotation = value;
            Invalidate();
        }
    }

    public Vector3 localScale
    {
        get => _localScale;
        set
        {
            _localScale = value;
            Invalidate();
        }
    }

    public Vector3 localEulerAngles
    {
        get => _localRotation.eulerAngles;
        set => localRotation = Quaternion.Euler(value);
    }

    public Vector3 position
    {
        get
        {
            if (_parent is null)
            {
                return _localPosition;
            }
            ref readonly var matrix = ref worldMatrix;
            return new Vector3(matrix.m03, matrix.m13, matrix.m23);
        }
        set => localPosition = _parent is null ? value : _parent.InverseTransformPoint(value);
    }

    public Quaternion rotation
    {
        get
        {
            var result = _localRotation;
            for (var at = _parent; at is not null; at = at._parent)
            {
                result = at._localRotation * result;
            }
            return result;
        }
        set => localRotation = _parent is null ? value : Quaternion.Inverse(_parent.rotation) * value;
    }

    public Vector3 eulerAngles
    {
        get => rotation.eulerAngles;
        set => rotation = Quaternion.Euler(value);
    }

    public Vector3 right
    {
        get => rotation * Vector3.right;
        set => rotation = Quaternion.FromToRotation(Vector3.right, value);
    }

    public Vector3 up
    {
        get => rotation * Vector3.up;
        set => rotation = Quaternion.FromToRotation(Vector3.up, value);
    }

    public Vector3 forward
    {
        get => rotation * Vector3.forward;
        set => rotation = Quaternion.LookRotation(value);
    }

    /// <summary>The scale in world space; inexact if this object or a parent is rotated inside an unevenly scaled one.</summary>
    public Vector3 lossyScale
    {
        get
        {
            var scale = _localScale;
            for (var at = _parent; at is not null; at = at._parent)
            {
                scale = Vector3.Scale(scale, at._localScale);
            }
            return scale;
        }
    }

    public Matrix4x4 localToWorldMatrix => worldMatrix;

    public Matrix4x4 worldToLocalMatrix => worldMatrix.inverse;

    /// <summary>Becomes true when its pose or scale changes. Code that reacts to it sets it back to false.</summary>
    public bool hasChanged { get; set; } = true;

    public Transform? parent
    {
        get => _parent;
        set => SetParent(value, true);
    }

    public Transform root
    {
        get
        {
            var at = this;
            while (at._parent is not null)
            {
                at = at._parent;
            }
            return at;
        }
    }

    public int childCount => _children.Count;

    public int hierarchyCount => root.CountTree();

    /// <summary>Only a hint: more memory is allocated when it is needed.</summary>
    public int hierarchyCapacity
    {
        get => Math.Max(root._children.Capacity, hierarchyCount);
        set => root._children.EnsureCapacity(Math.Clamp(value, 0, 1 << 16));
    }

    /// <summary>
    /// Set it on objects that the game moves in physics steps, such as cameras: they are then drawn between their last two poses. Bodies set it themselves.
    /// </summary>
    public bool isSmoothed
    {
        get => _isSmoothed;
        set
        {
            if (_isSmoothed == value)
            {
                return;
            }
            _isSmoothed = value;
            if (value)
            {
                Engine.current.interpolation.Add(this);
            }
            else
            {
                Engine.current.interpolation.Remove(this);
            }
        }
    }

    /// <summary>Where it is drawn in this frame, for what must stay aligned with it on the screen. Game rules use <see cref="position"/>.</summary>
    public Vector3 drawnPosition => Engine.current.interpolation.GetDrawnPose(this, Engine.current.clock.blend).Position;

    /// <summary>The rotation with which it is drawn in this frame.</summary>
    public Quaternion drawnRotation => Engine.current.interpolation.GetDrawnPose(this, Engine.current.clock.blend).Rotation;

    /// <summary>
    /// The object relative to which this one is placed in each frame, if any. While that object is drawn between two physics steps, this one is drawn at an
    /// unchanged offset from it.
    /// </summary>
    public Transform? drawnRelativeTo
    {
        get;
        set
        {
            if (!ReferenceEquals(field, value))
            {
                field = value;
                Engine.current.interpolation.SetLeader(this, value);
            }
        }
    }

    /// <summary>
    /// Increases when the object moves in world space; cheap to compare. Several moves of a parent may count as one until the object's
    /// <see cref="worldMatrix"/> is read.
    /// </summary>
    internal int version { get; private set; }

    /// <summary>Whether the object's moves increase <see cref="watchedChanges"/>.</summary>
    internal bool isWatched;

    /// <summary>As long as it stays the same, no watched object has moved.</summary>
    internal static int watchedChanges { get; private set; }

    internal ref readonly Matrix4x4 worldMatrix
    {
        get
        {
            if (_isMatrixStale)
            {
                _isMatrixStale = false;
                _areChildrenInvalidated = false;
                var local = Matrix4x4.TRS(_localPosition, _localRotation, _localScale);
                _localToWorld = _parent is null ? local : _parent.worldMatrix * local;
            }
            return ref _localToWorld;
        }
    }

    /// <summary>Moves the object below another one, or to the top level of its scene, and keeps its pose and size in the world.</summary>
    public void SetParent(Transform? parent) => SetParent(parent, true);

    public void SetParent(Transform? parent, bool worldPositionStays)
    {
        if (ReferenceEquals(parent, _parent))
        {
            return;
        }
        if (parent is not null && (parent.isDestroyed || parent.IsChildOf(this)))
        {
            Debug.LogWarning($"{name} can't become a child of {parent.name}, which is destroyed or below it in the tree.");
            return;
        }
        if (scriptContext.sandbox is not null)
        {
            ScriptSandbox.CheckDepth(this, parent);
        }
        var (oldPosition, oldRotation, oldScale) = (position, rotation, lossyScale);
        var previous = _parent;
        DetachFromParent();
        AttachToParent(parent, previous?.gameObject.scene ?? gameObject.scene);
        if (worldPositionStays)
        {
            position = oldPosition;
            rotation = oldRotation;
            var parentScale = parent?.lossyScale ?? Vector3.one;
            localScale = new Vector3(Divide(oldScale.x, parentScale.x), Divide(oldScale.y, parentScale.y), Divide(oldScale.z, parentScale.z));
        }
        Invalidate();
        gameObject.RefreshActiveTree();
        NotifyParentChanged();
    }

    public void SetPositionAndRotation(Vector3 position, Quaternion rotation)
    {
        this.position = position;
        this.rotation = rotation;
    }

    public void Translate(Vector3 translation) => Translate(translation, Space.Self);

    public void Translate(Vector3 translation, Transform? relativeTo) =>
        position += relativeTo == null ? translation : relativeTo.TransformDirection(translation);

    public void Translate(Vector3 translation, Space relativeTo) =>
        position += relativeTo == Space.World ? translation : TransformDirection(translation);

    public void Translate(float x, float y, float z) => Translate(new Vector3(x, y, z), Space.Self);

    public void Translate(float x, float y, float z, Transform? relativeTo) => Translate(new Vector3(x, y, z), relativeTo);

    public void Translate(float x, float y, float z, Space relativeTo) => Translate(new Vector3(x, y, z), relativeTo);

    public void Rotate(Vector3 eulers) => Rotate(eulers, Space.Self);

    public void Rotate(Vector3 axis, float angle) => Rotate(axis, angle, Space.Self);

    public void Rotate(Vector3 eulers, Space relativeTo) => Turn(Quaternion.Euler(eulers), relativeTo);

    public void Rotate(Vector3 axis, float angle, Space relativeTo) => Turn(Quaternion.AngleAxis(angle, axis), relativeTo);

    public void Rotate(float x, float y, float z) => Rotate(new Vector3(x, y, z), Space.Self);

    public void Rotate(float x, float y, float z, Space relativeTo) => Rotate(new Vector3(x, y, z), relativeTo);

    public void RotateAround(Vector3 point, Vector3 axis, float angle)
    {
        var turn = Quaternion.AngleAxis(angle, axis);
        position = point + turn * (position - point);
        rotation = turn * rotation;
    }

    public void LookAt(Vector3 worldPosition) => LookAt(worldPosition, Vector3.up);

    public void LookAt(Transform target) => LookAt(target.position, Vector3.up);

    public void LookAt(Transform target, Vector3 worldUp) => LookAt(target.position, worldUp);

    public void LookAt(Vector3 worldPosition, Vector3 worldUp)
    {
        if (worldPosition != position)
        {
            rotation = Quaternion.LookRotation(worldPosition - position, worldUp);
        }
    }

    public Vector3 TransformDirection(float x, float y, float z) => TransformDirection(new Vector3(x, y, z));

    public Vector3 TransformDirection(Vector3 direction) => rotation * direction;

    public Vector3 InverseTransformDirection(float x, float y, float z) => InverseTransformDirection(new Vector3(x, y, z));

    public Vector3 InverseTransformDirection(Vector3 direction) => Quaternion.Inverse(rotation) * direction;

    public Vector3 TransformVector(float x, float y, float z) => TransformVector(new Vector3(x, y, z));

    public Vector3 TransformVector(Vector3 vector) => worldMatrix.MultiplyVector(vector);

    public Vector3 InverseTransformVector(float x, float y, float z) => InverseTransformVector(new Vector3(x, y, z));

    public Vector3 InverseTransformVector(Vector3 vector) => worldToLocalMatrix.MultiplyVector(vector);

    public Vector3 TransformPoint(float x, float y, float z) => TransformPoint(new Vector3(x, y, z));

    public Vector3 TransformPoint(Vector3 point) => worldMatrix.MultiplyPoint3x4(point);

    public Vector3 InverseTransformPoint(float x, float y, float z) => InverseTransformPoint(new Vector3(x, y, z));

    public Vector3 InverseTransformPoint(Vector3 point) => worldToLocalMatrix.MultiplyPoint3x4(point);

    public void DetachChildren()
    {
        while (_children.Count > 0)
        {
            _children[^1].SetParent(null);
        }
    }

    public void SetAsFirstSibling() => SetSiblingIndex(0);

    public void SetAsLastSibling() => SetSiblingIndex(int.MaxValue);

    public void SetSiblingIndex(int index)
    {
        var siblings = this.Siblings;
        if (siblings is null)
        {
            return;
        }
        siblings.Remove(this);
        siblings.Insert(Math.Clamp(index, 0, siblings.Count), this);
        _parent?.NotifyChildrenChanged();
    }

    public int GetSiblingIndex() => Siblings?.IndexOf(this) ?? 0;

    /// <summary>A child by name, or a deeper one by a path "A/B"; inactive ones too. ".." leads to the parent.</summary>
    public Transform? Find(string? path)
    {
        if (path is null)
        {
            return null;
        }
        var at = this;
        foreach (var part in path.Split('/', StringSplitOptions.RemoveEmptyEntries))
        {
            at = part == ".." ? at._parent : at._children.Find(child => child.name == part);
            if (at is null)
            {
                return null;
            }
        }
        return at;
    }

    /// <summary>Whether this object is below another one in the tree, or is that object itself.</summary>
    public bool IsChildOf(Transform ancestor)
    {
        for (var at = this; at is not null; at = at._parent)
        {
            if (ReferenceEquals(at, ancestor))
            {
                return true;
            }
        }
        return false;
    }

    public Transform GetChild(int index) => _children[index];

    public IEnumerator GetEnumerator() => _children.ToArray().GetEnumerator();

    internal List<Transform> children => _children;

    protected override void OnDestroyed() => (isSmoothed, drawnRelativeTo) = (false, null);

    internal void Invalidate()
    {
        hasChanged = true;
        version++;
        OnMoved();
        if (isWatched)
        {
            watchedChanges++;
        }
        _isMatrixStale = true;
        if (_areChildrenInvalidated)
        {
            return;
        }
        _areChildrenInvalidated = true;
        foreach (var child in _children)
        {
            child.Invalidate();
        }
    }

    /// <summary>Sets the pose without any notifications: an interpolated one before a frame is drawn, and the actual one again afterwards.</summary>
    internal void SetPoseSilently(Vector3 position, Quaternion rotation)
    {
        _localPosition = position;
        _localRotation = rotation;
        MarkStale();
    }

    internal void DetachFromParent()
    {
        Siblings?.Remove(this);
        _parent?.NotifyChildrenChanged();
        _parent = null;
    }

    internal void AttachToParent(Transform? parent, Scene? scene)
    {
        _parent = parent;
        scene = parent is null ? scene : parent.gameObject.scene;
        if (parent is not null)
        {
            parent._children.Add(this);
        }
        else
        {
            scene?.Add(this);
        }
        if (!ReferenceEquals(gameObject.scene, scene))
        {
            gameObject.SetScene(scene);
        }
        OnParentChanged();
        Invalidate();
    }

    /// <summary>Takes over the pose, the parent and the children of the transform that this one replaces.</summary>
    internal void ReplaceTransform(Transform previous)
    {
        (_localPosition, _localRotation, _localScale) = (previous._localPosition, previous._localRotation, previous._localScale);
        _parent = previous._parent;
        if (previous.Siblings is { } siblings)
        {
            siblings[siblings.IndexOf(previous)] = this;
        }
        _children.AddRange(previous._children);
        previous._children.Clear();
        foreach (var child in _children)
        {
            child._parent = this;
        }
        previous._parent = null;
        OnLocalPositionSet();
        Invalidate();
        foreach (var child in _children)
        {
            child.OnParentChanged();
            child.Invalidate();
        }
    }

    /// <summary>Called when code sets the local position, for transforms that calculate theirs from other values.</summary>
    private protected virtual void OnLocalPositionSet()
    {
    }

    /// <summary>Called when it has another parent, before its components are notified, and when its parent's transform was replaced.</summary>
    private protected virtual void OnParentChanged()
    {
    }

    /// <summary>Called when children were added, removed or reordered.</summary>
    private protected virtual void OnChildrenChanged()
    {
    }

    /// <summary>Called when its position, rotation or scale in world space may have changed, by itself or with a parent.</summary>
    private protected virtual void OnMoved()
    {
    }

    /// <summary>Sets the position without calling <see cref="OnLocalPositionSet"/>, for transforms that calculate it.</summary>
    private protected void SetLocalPosition(Vector3 position)
    {
        _localPosition = position;
        Invalidate();
    }

    private List<Transform>? Siblings => _parent is null ? gameObject.scene?.roots : _parent._children;

    private static float Divide(float a, float b) => b == 0 ? 0 : a / b;

    private void MarkStale()
    {
        _isMatrixStale = true;
        foreach (var child in _children)
        {
            child.MarkStale();
        }
    }

    private void Turn(Quaternion turn, Space relativeTo)
    {
        if (relativeTo == Space.Self)
        {
            localRotation *= turn;
        }
        else
        {
            rotation = turn * rotation;
        }
    }

    private int CountTree()
    {
        var count = 1;
        foreach (var child in _children)
        {
            count += child.CountTree();
        }
        return count;
    }

    private void NotifyParentChanged()
    {
        var members = ListPool<Component>.Rent();
        gameObject.GetComponentsInChildren(false, members);
        foreach (var member in members)
        {
            member.OnTreeChanged();
        }
        ListPool<Component>.Return(members);
        _parent?.NotifyChildrenChanged();
    }

    internal void NotifyChildrenChanged()
    {
        OnChildrenChanged();
        foreach (var component in gameObject.components)
        {
            if (component is ScriptBehaviour { isAwake: true } script)
            {
                script.OnTransformChildrenChanged();
            }
        }
    }
}
