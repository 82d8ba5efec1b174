using Client.Player;

namespace Client.MapObjects;

/// <summary>A bird that sits on the level, flies off when a character bumps into it, and lands somewhere else. Each client simulates its own.</summary>
public sealed class BirdFoolish : ScriptBehaviour
{
    private const float LeftRightBoundaryZ = 3;

    /// <summary>How far the ground may be above or below its feet for it to sit there.</summary>
    private const float PerchTolerance = 0.3f;

    public enum Status
    {
        Idle,
        Die,
        /// <summary>It sits in its place.</summary>
        In,
        InStanding,
        /// <summary>It flies off.</summary>
        Out,
        Waiting,
    }

    public Animator? bird_ani;
    public float PositionOutZ_MAX = 12;
    public float PositionOutZ_MIN = -12;
    public float PositionOutY = 10;

    /// <summary>Where it flies to.</summary>
    public Vector3 target;
    public float FlyOutSpeed = 1;

    /// <summary>Usually the bird itself. Characters can only bump into the bird while this is at the height where the bird started.</summary>
    public Transform? tar;

    private Status _status = Status.Idle;
    private Vector3 _home;
    private BoxCollider? _collider;

    /// <summary>Called when a shot hits it; shots do nothing to it.</summary>
    public void PlayDie() { }

    protected override void Start()
    {
        _home = transform.position;
        _collider = GetComponent<BoxCollider>();
        _status = Status.In;
    }

    protected override void Update()
    {
        if (_status == Status.Out)
        {
            transform.position = Vector3.MoveTowards(transform.position, target, FlyOutSpeed * Time.deltaTime);
        }
        if (_collider != null)
        {
            _collider.isTrigger = !(_status == Status.In && tar != null && MathF.Abs(tar.position.y - _home.y) < 1);
        }
        if (_status == Status.Out && Vector3.Distance(transform.position, target) < 0.1f)
        {
            FlyBack();
        }
    }

    protected override void OnCollisionEnter(Collision collision)
    {
        if (_status is not (Status.Die or Status.Out) && CharacterLayers.Contains(collision.transform.root.gameObject.layer))
        {
            _status = Status.Out;
            (target.y, target.z) = (PositionOutY, Random.Range(PositionOutZ_MIN, PositionOutZ_MAX));
            Play("bird_flygo", target.z <= transform.position.z);
        }
    }

    private void FlyBack()
    {
        _status = Status.In;
        var fromLeft = Random.value < 0.5f;
        Play(fromLeft ? "bird_fly_come_R" : "bird_fly_come_L", fromLeft);
        var position = new Vector3(
            _home.x, _home.y, fromLeft ? Random.Range(LeftRightBoundaryZ, PositionOutZ_MAX) : Random.Range(PositionOutZ_MIN, LeftRightBoundaryZ));
        // On uneven levels there may be no ground to land on.
        transform.position = CanLand(position) || !CanLand(_home) ? position : _home;
    }

    /// <summary>Whether there is ground at a position. Characters aren't ground, and don't hide it.</summary>
    private static bool CanLand(Vector3 position) =>
        Physics.Raycast(position + Vector3.up * PerchTolerance, Vector3.down, 2 * PerchTolerance, SyncableMapObject.TerrainMask);

    private void Play(string flight, bool toTheRight)
    {
        if (_collider != null)
        {
            _collider.isTrigger = true;
        }
        if (bird_ani != null)
        {
            bird_ani.gameObject.SetActive(true);
            bird_ani.Play(flight);
            bird_ani.transform.localRotation = Quaternion.Euler(0, toTheRight ? -90 : 90, 0);
        }
    }
}
