using Client.Player;

namespace Client.MapObjects;

/// <summary>A lift: it goes to its second stop while characters stand in its trigger, and back to the first once they have left.</summary>
public sealed class MapObjectMoveWaypointByTrigger : SyncableMapObject
{
    /// <summary>The narrowest gap that fighters can still leave, bent as they are there.</summary>
    private const float Gap = 1.2f;

    private static readonly RaycastHit[] s_hits = new RaycastHit[64];

    public Transform?[] waypointTransforms = [];

    /// <summary>The speed to each stop.</summary>
    public float[] speeds = [];

    /// <summary>Seconds in which fighters may still get on or off before it decides.</summary>
    public float delayJudgeTriggerCountTime = 0.3f;

    private Collider[] _parts = [];
    private int _currentIndex = -1;
    private bool _isCanMove;
    private bool _isJudgeTrigger;
    private double _delayJudgeTriggerCountMarkTime;
    private int _triggerCount;

    protected override void OnStart()
    {
        mSyncMapObjectType = SyncMapObjectType.Cmd | SyncMapObjectType.Lerp_Linear;
        _parts = GetComponentsInChildren<Collider>();
    }

    protected override void OnUpdate()
    {
        if (_isJudgeTrigger && IsHost && Time.time > _delayJudgeTriggerCountMarkTime + delayJudgeTriggerCountTime)
        {
            _isJudgeTrigger = false;
            SendMapCustomCmd(_triggerCount > 0 ? 1 : 0);
        }
    }

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        if (cmd >= 0 && cmd < waypointTransforms.Length && cmd < speeds.Length && waypointTransforms[cmd] != null)
        {
            _currentIndex = cmd;
            _isCanMove = true;
        }
    }

    protected override void FixedUpdate()
    {
        // Only the host moves it in physics steps; the other clients move it in each frame.
        transform.isSmoothed = IsHost;
        if (!_isCanMove || !IsActive || !IsHost)
        {
            return;
        }
        var goal = waypointTransforms[_currentIndex]!.position;
        if (WouldPin((goal - transform.position).normalized))
        {
            return;
        }
        transform.position = Vector3.MoveTowards(transform.position, goal, speeds[_currentIndex] * Time.fixedDeltaTime);
        _isCanMove = transform.position != goal;
    }

    protected override void OnTriggerEnter(Collider other) => SetData(other.gameObject, 1);

    protected override void OnTriggerExit(Collider other) => SetData(other.gameObject, -1);

    /// <summary>Whether it would press a fighter against something solid. It waits then: pressed flat, they would never get away.</summary>
    private bool WouldPin(Vector3 way)
    {
        foreach (var part in _parts)
        {
            var box = part.bounds;
            var count = part.isTrigger
                ? 0 : Physics.BoxCastNonAlloc(box.center, box.extents, way, s_hits, maxDistance: Gap, layerMask: CharacterLayers.Mask);
            foreach (var hit in s_hits.AsSpan(0, count))
            {
                var place = hit.transform!.position;
                if (Vector3.Dot(place - box.center, way) > 0 && Physics.Raycast(place, way, Gap - hit.distance, TerrainMask)
                    && Victim.Find(hit.transform.gameObject, out var victim) && !victim.IsWeapon && !victim.Fighter.info.isNotAlive)
                {
                    return true;
                }
            }
        }
        return false;
    }

    /// <summary>Counts on all clients, since the next host has to know who stands in it.</summary>
    private void SetData(GameObject body, int addition)
    {
        if (!CharacterLayers.Contains(body.layer) || body.transform.parent is not { name: PlayerRigidbodiesRoot.Holder })
        {
            return;
        }
        _triggerCount += addition;
        if (!_isJudgeTrigger)
        {
            _isJudgeTrigger = true;
            _delayJudgeTriggerCountMarkTime = Time.time;
        }
    }
}
