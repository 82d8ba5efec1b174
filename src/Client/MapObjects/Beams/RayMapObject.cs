/*
 * Casts a beam in each physics step while active, both hanging and falling. Only the host judges
 * collisions: a character's first touch sends command 1, and its handler starts the fall delay on
 * each client that gets it. The host alone also turns the emitter back upright after a bump. Once
 * it has come loose, its pose can be sent continuously.
 */
using System.Collections;
using Client.Player;

namespace Client.MapObjects;

/// <summary>
/// A hanging emitter of a deadly beam. It falls two seconds after a character has touched it, but stays deadly, so all clients follow the host's poses.
/// </summary>
public sealed class RayMapObject : SyncableMapObject
{
    private const float Reach = 30;
    private const float FallDelay = 2;
    private const float RightingDelay = 3;

    public RayLineDirection direction = RayLineDirection.Down;

    /// <summary>How fast it returns to its upright position, some seconds after a bump.</summary>
    public float speed = 0.1f;

    /// <summary>The layers that the beam hits.</summary>
    public LayerMask RayLineMaskForDistance;

    private Beam? _beam;
    private Rigidbody? _body;
    private bool _isTouched;
    private bool _isDetached;
    private bool _returnsUpright;
    private float _timeSinceBump;
    private float _rightingProgress;

    /// <summary>
    /// False while it hangs. After it comes loose, the host qualifies at once, another client only
    /// when it has a pose.
    /// </summary>
    public override bool SendsPoseContinuously => _isDetached && (IsHost || HasPose);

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
        // An empty mask would let the ray hit nothing, so it is replaced by all layers.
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
        _beam = new Beam(transform, line == null ? null : line.transform, sparks) { TerrainSparksDepth = 20, ObjectSparksDepth = 20 };
    }

    protected override void OnUpdate()
    {
        if (!_returnsUpright || !IsHost)
        {
            return;
        }
        _timeSinceBump += Time.deltaTime;
        // Progress stays 0 until 3 seconds after the contact ended, then grows with speed: at 0.1,
        // it reaches 0.1 one second later. Each frame turns by that share of the angle still left,
        // so the movement starts gently.
        _rightingProgress = _timeSinceBump > RightingDelay ? _rightingProgress + Time.deltaTime * speed : 0;
        if (_rightingProgress > 0)
        {
            transform.localRotation = Quaternion.Euler(0, 0, Mathf.LerpAngle(transform.eulerAngles.z, 0, _rightingProgress));
        }
    }

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        if (cmd == 1)
        {
            _isTouched = true;
            StartCoroutine(FallAfterDelay());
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
        if (!_isTouched && TouchedFighter.TryFind(collision.gameObject, out _))
        {
            SendMapCustomCmd(1);
        }
        // Any contact, not just a character's, halts the righting until a contact ends.
        _returnsUpright = false;
    }

    protected override void OnCollisionExit(Collision collision)
    {
        if (IsHost)
        {
            _returnsUpright = true;
            _timeSinceBump = 0;
        }
    }

    private IEnumerator FallAfterDelay()
    {
        // Counts real time, so a changed time scale doesn't alter the delay.
        yield return new WaitForSecondsRealtime(FallDelay);
        _isDetached = true;
        if (_body != null)
        {
            (_body.isKinematic, _body.useGravity) = (false, true);
        }
    }
}
