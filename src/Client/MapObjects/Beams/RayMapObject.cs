using System.Collections;
using Client.Player;

namespace Client.MapObjects;

/// <summary>
/// A hanging beam that falls two seconds after a character has touched its emitter. It still kills then, so all clients follow the host's poses.
/// </summary>
public sealed class RayMapObject : SyncableMapObject
{
    private const float Reach = 30;
    private const float TimeToFall = 2;
    private const float TimeToRight = 3;

    public RayLineDirection direction = RayLineDirection.Down;

    /// <summary>How fast it rights itself after a bump.</summary>
    public float speed = 0.1f;
    public LayerMask RayLineMaskForDistance;

    private Beam? _beam;
    private Rigidbody? _body;
    private bool _hasHit;
    private bool _hasFallen;
    private bool _autoResetRotation;
    private float _time;
    private float _t;

    public override bool IsLedByPose => _hasFallen && (IsHost || HasPose);

    protected override void OnAwake()
    {
        _body = GetComponent<Rigidbody>();
        if (_body != null)
        {
            (_body.isKinematic, _body.useGravity) = (true, false);
        }
    }

    protected override void OnStart()
    {
        if (RayLineMaskForDistance == 0)
        {
            RayLineMaskForDistance = Physics.AllLayers;
        }
        var sparks = Beam.FindSparks(this);
        if (sparks != null)
        {
            sparks.Play();
        }
        var line = GetComponentInChildren<MapRayLine>();
        _beam = new Beam(transform, line == null ? null : line.transform, sparks) { SparksOnTerrain = 20, SparksOnThings = 20 };
    }

    protected override void OnUpdate()
    {
        if (!_autoResetRotation || !IsHost)
        {
            return;
        }
        _time += Time.deltaTime;
        _t = _time > TimeToRight ? _t + Time.deltaTime * speed : 0;
        if (_t > 0)
        {
            transform.localRotation = Quaternion.Euler(0, 0, Mathf.LerpAngle(transform.eulerAngles.z, 0, _t));
        }
    }

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        if (cmd == 1)
        {
            _hasHit = true;
            StartCoroutine(Run());
        }
    }

    protected override void FixedUpdate()
    {
        if (IsActive)
        {
            _beam?.Cast((int)direction, Reach, RayLineMaskForDistance);
        }
    }

    protected override void OnCollisionEnter(Collision collision)
    {
        if (!IsHost)
        {
            return;
        }
        if (!_hasHit && Victim.Find(collision.gameObject, out _))
        {
            SendMapCustomCmd(1);
        }
        _autoResetRotation = false;
    }

    protected override void OnCollisionExit(Collision collision)
    {
        if (IsHost)
        {
            _autoResetRotation = true;
            _time = 0;
        }
    }

    private IEnumerator Run()
    {
        yield return new WaitForSecondsRealtime(TimeToFall);
        _hasFallen = true;
        if (_body != null)
        {
            (_body.isKinematic, _body.useGravity) = (false, true);
        }
    }
}
