using Client.Data;
using Client.Multiplayer;
using Client.Net;

namespace Client.MapObjects;

/// <summary>
/// A festival's dumpling that walks to and fro on the ground and flinches when it is hit. The host moves it, and tells the server who has killed it.
/// </summary>
public sealed class MapObjectTangyuan : SyncableMapObject, IWalksOnLedges
{
    private const float FlinchTime = 0.48f;
    private const float DeathTime = 1.2f;

    /// <summary>Units in a sixtieth of a second; if it moves less than this, something is in its way.</summary>
    private const float LeastStep = 0.01f;
    private const float Abyss = -40;

    /// <summary>Units in a sixtieth of a second; when it turns round, only the sign changes.</summary>
    public Vector3 Dir = new(0, 0, 0.02f);
    public Animator animator = null!;

    private Vector3 _lastPos;

    /// <summary>The duration of its last step in sixtieths of a second: far less than 1 in slow motion.</summary>
    private float _lastTime;
    private float _flinch;
    private float _dying;
    private bool _canMove;
    private bool _isDead;
    private bool _isToLeft;

    public bool LeftMove { private get; set; }

    public bool RightMove { private get; set; }

    protected override void OnStart()
    {
        mSyncMapObjectType = SyncMapObjectType.Lerp_Linear;
        if (Random.Range(0, 2) == 0)
        {
            Dir.z = -Dir.z;
        }
        Show(Dir.z > 0);
    }

    protected override void OnUpdate()
    {
        if (_isDead)
        {
            _dying += Time.deltaTime;
            if (_dying > DeathTime)
            {
                Destroy(gameObject);
            }
            return;
        }
        if (_flinch > 0)
        {
            _flinch -= Time.deltaTime;
            if (_flinch <= 0)
            {
                Show(_isToLeft);
            }
            return;
        }
        var way = transform.position - _lastPos;
        _lastPos = transform.position;
        if (!IsHost)
        {
            if (Math.Abs(way.z) > LeastStep / 2 && way.z > 0 != _isToLeft)
            {
                Show(way.z > 0);
            }
            return;
        }
        // Some levels reach deeper.
        if (transform.position.y < Math.Min(Abyss, IMatch.Live?.edgebox_gaming.Edges?.Down ?? Abyss))
        {
            Destroy(gameObject);
        }
        else if (_canMove)
        {
            var isStuck = way.magnitude < LeastStep * _lastTime;
            if (isStuck || !(Dir.z > 0 ? LeftMove : RightMove))
            {
                Dir.z = -Dir.z;
                Show(Dir.z > 0);
            }
            _lastTime = Time.deltaTime * 60;
            transform.position += Dir * _lastTime;
        }
    }

    protected override void TakeDamaged(long uuid)
    {
        if (!_isDead)
        {
            _flinch = FlinchTime;
            animator.Play("hit");
        }
    }

    protected internal override void Die(long uuid)
    {
        _isDead = true;
        animator.Play("die");
        if (IsHost)
        {
            RpcClient.ins.SendRequest("activity", "seasonal_dumping_kill_one", $"target:{uuid},uuid:{StaticData.uuid},", null);
        }
    }

    protected override void OnCollisionEnter(Collision collision) => _canMove = true;

    private void Show(bool isToLeft)
    {
        _isToLeft = isToLeft;
        animator.Play(isToLeft ? "runRight" : "runLeft");
    }
}
