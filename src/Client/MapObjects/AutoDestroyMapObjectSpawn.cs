namespace Client.MapObjects;

/// <summary>Removes a spawned object once it gets too near an edge of the field, or beyond it.</summary>
public sealed class AutoDestroyMapObjectSpawn : ScriptBehaviour
{
    /// <summary>The positions of the edges on sides without an edge box; negative for the lower and the right one.</summary>
    private const float DefaultEdgeY = 40;
    private const float DefaultEdgeZ = 50;

    private Transform? _left;
    private Transform? _right;
    private Transform? _down;
    private Transform? _up;
    private float _interval;
    private double _lastCheckTime;
    private float[] _margins = [];
    private ISyncableObject[] _syncables = [];
    private Transform[] _bodies = [];

    /// <param name="margins">How far before the left, right, lower and upper edge the object is removed.</param>
    public void Initialize(float interval, float[] margins, ISyncableObject[] syncables, EdgeBoxGaming edges)
    {
        (_interval, _margins, _syncables) = (interval, margins, syncables);
        (_left, _right) = Sort(edges.GetEdgebox_leftTransform(), edges.GetEdgebox_rightTransform(), static position => -position.z);
        (_down, _up) = Sort(edges.GetEdgebox_downTransform(), edges.GetEdgebox_upTransform(), static position => position.y);
        _bodies = [.. GetComponentsInChildren<Rigidbody>().Select(body => body.transform)];
        _lastCheckTime = Time.time;
    }

    protected override void Update()
    {
        if (Time.time <= _lastCheckTime + _interval)
        {
            return;
        }
        _lastCheckTime = Time.time;
        if (_bodies.Length == 0 ? IsOutside(transform) : Array.Exists(_bodies, IsOutside))
        {
            foreach (var syncable in _syncables)
            {
                syncable.Unregister();
            }
            Destroy(gameObject);
        }
    }

    private bool IsOutside(Transform body)
    {
        if (body == null)
        {
            return false;
        }
        var position = body.position;
        return position.z + _margins[0] > (_left != null ? _left.position.z - _left.localScale.z / 2 : DefaultEdgeZ)
            || position.z - _margins[1] < (_right != null ? _right.position.z + _right.localScale.z / 2 : -DefaultEdgeZ)
            || position.y - _margins[2] < (_down != null ? _down.position.y + _down.localScale.y / 2 : -DefaultEdgeY)
            || position.y + _margins[3] > (_up != null ? _up.position.y - _up.localScale.y / 2 : DefaultEdgeY);
    }

    // A scene may have its boxes named the wrong way round.
    private static (Transform? First, Transform? Second) Sort(Transform? first, Transform? second, Func<Vector3, float> order) =>
        first != null && second != null && order(first.position) > order(second.position) ? (second, first) : (first, second);
}
