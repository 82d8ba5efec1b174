using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>Two colliders that touch or overlap, over several steps.</summary>
internal sealed class ColliderPair
{
    public Collider a = null!;
    public Collider b = null!;
    public int lastStep;
    public bool isOld;

    /// <summary>The velocity of b relative to a, before any collision.</summary>
    public Vector3 relativeVelocity;

    public bool isTouching;
    public int firstPoint;
    public int pointCount;
}

internal enum PairChange
{
    Enter,
    Stay,
    Exit,
}

/// <summary>Tracks which pairs have started, continue and have ended since the last step. They keep the order in which they began.</summary>
/// <param name="keepsSleeping">For pairs that aren't reported while both colliders sleep.</param>
internal sealed class ColliderPairs(bool keepsSleeping)
{
    private readonly Dictionary<ulong, ColliderPair> _byKey = [];
    private readonly List<ColliderPair> _inOrder = [];
    private readonly Stack<ColliderPair> _idle = new();
    private int _step;
    private int _known;

    public void BeginStep()
    {
        _step++;
        _known = _inOrder.Count;
    }

    /// <summary>Reports that the pair exists in this step. The collider with the lower id is always a.</summary>
    public ColliderPair Touch(Collider a, Collider b, out bool isFirst)
    {
        if (a.GetInstanceID() > b.GetInstanceID())
        {
            (a, b) = (b, a);
        }
        var key = KeyOf(a, b);
        if (!_byKey.TryGetValue(key, out var pair))
        {
            pair = _idle.TryPop(out var idle) ? idle : new ColliderPair();
            (pair.a, pair.b, pair.isOld) = (a, b, false);
            _byKey.Add(key, pair);
            _inOrder.Add(pair);
            pair.lastStep = _step - 1;
        }
        isFirst = pair.lastStep != _step;
        pair.lastStep = _step;
        return pair;
    }

    public void Report(Action<ColliderPair, PairChange> tell)
    {
        // The library finds new pairs in an order that differs from one start of the program to the next.
        CollectionsMarshal.AsSpan(_inOrder)[_known..].Sort(static (x, y) => KeyOf(x.a, x.b).CompareTo(KeyOf(y.a, y.b)));
        var kept = 0;
        for (var i = 0; i < _inOrder.Count; i++)
        {
            var pair = _inOrder[i];
            var isLive = pair.a.isLive && pair.b.isLive;
            if (pair.lastStep == _step && isLive)
            {
                tell(pair, pair.isOld ? PairChange.Stay : PairChange.Enter);
                pair.isOld = true;
            }
            else if (!isLive || !keepsSleeping || !Sleeps(pair))
            {
                if (pair.isOld)
                {
                    tell(pair, PairChange.Exit);
                }
                _byKey.Remove(KeyOf(pair.a, pair.b));
                (pair.a, pair.b) = (null!, null!);
                _idle.Push(pair);
                continue;
            }
            _inOrder[kept++] = pair;
        }
        _inOrder.RemoveRange(kept, _inOrder.Count - kept);
    }

    private static bool Sleeps(ColliderPair pair) =>
        pair.a.body is not { solid.IsActive: true } && pair.b.body is not { solid.IsActive: true } && CollisionRules.Meet(pair.a, pair.b);

    private static ulong KeyOf(Collider a, Collider b) => (ulong)(uint)a.GetInstanceID() << 32 | (uint)b.GetInstanceID();
}
