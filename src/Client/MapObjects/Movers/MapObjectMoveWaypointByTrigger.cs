using Client.Player;

namespace Client.MapObjects;

/// <summary>A lift: it goes to its second stop while characters stand in its trigger, and back to the first once they have left.</summary>
public sealed class MapObjectMoveWaypointByTrigger : SyncableMapObject
{
    /// <summary>The narrowest gap that fighters can still get out of, by bending.</summary>
    private const float MinGap = 1.2f;

    private static readonly RaycastHit[] s_hits = new RaycastHit[64];

    public Transform?[] waypointTransforms = [];

    /// <summary>The speed to each stop.</summary>
    public float[] speeds = [];

    /// <summary>Seconds in which fighters may still get on or off before the lift starts.</summary>
    public float delayJudgeTriggerCountTime = 0.3f;

    private Collider[] _colliders = [];
    private int _currentIndex = -1;
    private bool _canMove;
    private bool _isCheckPending;
    private double _triggerCheckStart;
    private int _bodyPartCount;

    protected override void OnStart()
    {
        mSyncMapObjectType = SyncMapObjectType.Cmd | SyncMapObjectType.Lerp_Linear;
        _colliders = GetComponentsInChildren<Collider>();
    }

    protected override void OnUpdate()
    {
        if (_isCheckPending && IsHost && Time.time > _triggerCheckStart + delayJudgeTriggerCountTime)
        {
            _isCheckPending = false;
            SendMapCustomCmd(_bodyPartCount > 0 ? 1 : 0);
        }
    }

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        if (cmd >= 0 && cmd < waypointTransforms.Length && cmd < speeds.Length && waypointTransforms[cmd] != null)
        {
            _currentIndex = cmd;
            _canMove = true;
        }
    }

    protected override void FixedUpdate()
    {
        // Only the host moves it in physics steps; the other clients move it in each frame.
        transform.isSmoothed = IsHost;
        if (!_canMove || !IsActive || !IsHost)
        {
            return;
        }
        var goal = waypointTransforms[_currentIndex]!.position;
        if (WouldCrushFighter((goal - transform.position).normalized))
        {
            return;
        }
        transform.position = Vector3.MoveTowards(transform.position, goal, speeds[_currentIndex] * Time.fixedDeltaTime);
        _canMove = transform.position != goal;
    }

    protected override void OnTriggerEnter(Collider other) => CountBodyPart(other.gameObject, 1);

    protected override void OnTriggerExit(Collider other) => CountBodyPart(other.gameObject, -1);

    /// <summary>Whether the lift would press a fighter against a solid object. The lift waits then, since a crushed fighter could never get away.</summary>
    private bool WouldCrushFighter(Vector3 moveDirection)
    {
        foreach (var part in _colliders)
        {
            var box = part.bounds;
            var count = part.isTrigger
                ? 0 : Physics.BoxCastNonAlloc(box.center, box.extents, moveDirection, s_hits, maxDistance: MinGap, layerMask: CharacterLayers.Mask);
            foreach (var hit in s_hits.AsSpan(0, count))
            {
                var position = hit.transform!.position;
                if (Vector3.Dot(position - box.center, moveDirection) > 0 && Physics.Raycast(position, moveDirection, MinGap - hit.distance, TerrainMask)
                    && TouchedFighter.TryFind(hit.transform.gameObject, out var touchedFighter) && !touchedFighter.IsOnlyWeaponTouched
                        && !touchedFighter.Fighter.info.isNotAlive)
                {
                    return true;
                }
            }
        }
        return false;
    }

    /// <summary>Counts the fighters' body parts in the trigger. All clients do, since each may become the host and then needs the count.</summary>
    private void CountBodyPart(GameObject body, int addition)
    {
        if (!CharacterLayers.Contains(body.layer) || body.transform.parent is not { name: PlayerRigidbodiesRoot.HolderName })
        {
            return;
        }
        _bodyPartCount += addition;
        if (!_isCheckPending)
        {
            _isCheckPending = true;
            _triggerCheckStart = Time.time;
        }
    }
}
