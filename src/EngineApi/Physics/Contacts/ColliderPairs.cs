using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>Two colliders that touch or overlap, over several steps.</summary>
internal sealed class ColliderPair
{
    public Collider a = null!;
    public Collider b = null!;
    public int lastStep;
    public bool isReported;

    /// <summary>The velocity of b relative to a, before any collision.</summary>
    public Vector3 relativeVelocity;

    /// <summary>False when the colliders have bounced apart again within the step.</summary>
    public bool isTouching;
    public int firstPointIndex;
    public int pointCount;
}

internal enum PairChange
{
    Enter,
    Stay,
    Exit,
}

/// <summary>Tracks which pairs have started, continue and have ended since the last step. They keep the order in which they began.</summary>
/// <param name="keepsSleepingPairs">Whether pairs continue while both colliders sleep, though <see cref="RecordPair"/> isn't called for them then.</param>
internal sealed class ColliderPairs(bool keepsSleepingPairs)
{
    private readonly Dictionary<ulong, ColliderPair> _byKey = [];
    private readonly List<ColliderPair> _inOrder = [];
    private readonly Stack<ColliderPair> _pool = new();
    private int _step;
    private int _oldCount;

    public void BeginStep()
    {
        _step++;
        _oldCount = _inOrder.Count;
    }

    /// <summary>Records that the pair exists in this step. The collider with the lower id is always a.</summary>
    public ColliderPair RecordPair(Collider a, Collider b, out bool isFirstInStep)
    {
        if (a.GetInstanceID() > b.GetInstanceID())
        {
            (a, b) = (b, a);
        }
        var key = GetKey(a, b);
        if (!_byKey.TryGetValue(key, out var pair))
        {
            pair = _pool.TryPop(out var pooled) ? pooled : new ColliderPair();
            (pair.a, pair.b, pair.isReported) = (a, b, false);
            _byKey.Add(key, pair);
            _inOrder.Add(pair);
            pair.lastStep = _step - 1;
        }
        isFirstInStep = pair.lastStep != _step;
        pair.lastStep = _step;
        return pair;
    }

    public void Report(Action<ColliderPair, PairChange> report)
    {
        // The physics library finds new pairs in an order that differs from one run of the game to the next.
        CollectionsMarshal.AsSpan(_inOrder)[_oldCount..].Sort(static (x, y) => GetKey(x.a, x.b).CompareTo(GetKey(y.a, y.b)));
        var kept = 0;
        for (var i = 0; i < _inOrder.Count; i++)
        {
            var pair = _inOrder[i];
            var isLive = pair.a.isRegistered && pair.b.isRegistered;
            if (pair.lastStep == _step && isLive)
            {
                report(pair, pair.isReported ? PairChange.Stay : PairChange.Enter);
                pair.isReported = true;
            }
            else if (!isLive || !keepsSleepingPairs || !ContinuesAsleep(pair))
            {
                if (pair.isReported)
                {
                    report(pair, PairChange.Exit);
                }
                _byKey.Remove(GetKey(pair.a, pair.b));
                (pair.a, pair.b) = (null!, null!);
                _pool.Push(pair);
                continue;
            }
            _inOrder[kept++] = pair;
        }
        _inOrder.RemoveRange(kept, _inOrder.Count - kept);
    }

    private static bool ContinuesAsleep(ColliderPair pair) =>
        pair.a.body is not { libraryBody.IsActive: true } && pair.b.body is not { libraryBody.IsActive: true } && CollisionRules.CanInteract(pair.a, pair.b);

    private static ulong GetKey(Collider a, Collider b) => (ulong)(uint)a.GetInstanceID() << 32 | (uint)b.GetInstanceID();
}
