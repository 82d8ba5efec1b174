using Client.Data;
using Client.Multiplayer;
using Client.Net;

namespace Client.MapObjects;

/// <summary>
/// A festival's dumpling that walks back and forth on the ground and flinches when it is hit. The host moves it, and reports its killer to the server.
/// </summary>
public sealed class MapObjectTangyuan : SyncableMapObject, IWalksOnLedges
{
    private const float FlinchDuration = 0.48f;
    private const float DeathDuration = 1.2f;

    /// <summary>Units in a sixtieth of a second; a dumpling that moves less is blocked.</summary>
    private const float MinStep = 0.01f;
    private const float FallHeight = -40;

    /// <summary>Units in a sixtieth of a second; when it turns round, only the sign changes.</summary>
    public Vector3 Dir = new(0, 0, 0.02f);
    public Animator animator = null!;

    private Vector3 _lastPos;

    /// <summary>The duration of its last step in sixtieths of a second: far less than 1 in slow motion.</summary>
    private float _lastStepDuration;
    private float _remainingFlinch;
    private float _sinceDeath;
    private bool _hasLanded;
    private bool _isDead;
    private bool _facesLeft;

    /// <summary>Whether there is ground to its left.</summary>
    public bool LeftMove { private get; set; }

    /// <summary>Whether there is ground to its right.</summary>
    public bool RightMove { private get; set; }

    protected override void OnStart()
    {
        mSyncMapObjectType = SyncMapObjectType.Lerp_Linear;
        if (Random.Range(0, 2) == 0)
        {
            Dir.z = -Dir.z;
        }
        ShowWalking(Dir.z > 0);
    }

    protected override void OnUpdate()
    {
        if (_isDead)
        {
            _sinceDeath += Time.deltaTime;
            if (_sinceDeath > DeathDuration)
            {
                Destroy(gameObject);
            }
            return;
        }
        if (_remainingFlinch > 0)
        {
            _remainingFlinch -= Time.deltaTime;
            if (_remainingFlinch <= 0)
            {
                ShowWalking(_facesLeft);
            }
            return;
        }
        var movement = transform.position - _lastPos;
        _lastPos = transform.position;
        if (!IsHost)
        {
            if (Math.Abs(movement.z) > MinStep / 2 && movement.z > 0 != _facesLeft)
            {
                ShowWalking(movement.z > 0);
            }
            return;
        }
        // Some levels extend below this height.
        if (transform.position.y < Math.Min(FallHeight, IMatch.Live?.edgebox_gaming.Edges?.Down ?? FallHeight))
        {
            Destroy(gameObject);
        }
        else if (_hasLanded)
        {
            var isStuck = movement.magnitude < MinStep * _lastStepDuration;
            if (isStuck || !(Dir.z > 0 ? LeftMove : RightMove))
            {
                Dir.z = -Dir.z;
                ShowWalking(Dir.z > 0);
            }
            _lastStepDuration = Time.deltaTime * 60;
            transform.position += Dir * _lastStepDuration;
        }
    }

    protected override void TakeDamaged(long attacker)
    {
        if (!_isDead)
        {
            _remainingFlinch = FlinchDuration;
            animator.Play("hit");
        }
    }

    protected internal override void Die(long attacker)
    {
        _isDead = true;
        animator.Play("die");
        if (IsHost)
        {
            RpcClient.ins.SendRequest("activity", "seasonal_dumping_kill_one", $"target:{attacker},uuid:{StaticData.uuid},", null);
        }
    }

    protected override void OnCollisionEnter(Collision collision) => _hasLanded = true;

    private void ShowWalking(bool isToLeft)
    {
        _facesLeft = isToLeft;
        // The animations are named as seen from behind the level.
        animator.Play(isToLeft ? "runRight" : "runLeft");
    }
}
