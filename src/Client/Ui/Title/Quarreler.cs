using Client.Player;

namespace Client.Ui;

/// <summary>Runs after a thing, hops about it and boxes whoever is in the way.</summary>
internal sealed class Quarreler : ScriptBehaviour
{
    private const float Near = 2.2f;
    private const float Edge = 7;

    private PlayerOpt _controls = null!;
    private PlayerRootScript _fighter = null!;
    private float _nextIdea;
    private float _side;
    private bool _jumps;

    public int Seat { get; set; }

    public Func<Transform?> Prize { get; set; } = static () => null;

    public bool HasFallen(float height) => _fighter.hipRig.position.y < height;

    protected override void Awake() => (_controls, _fighter) = (GetComponent<PlayerOpt>()!, GetComponent<PlayerRootScript>()!);

    protected override void Update()
    {
        _nextIdea -= Time.deltaTime;
        if (_nextIdea < 0)
        {
            _nextIdea = Random.Range(0.25f, 0.9f);
            HaveIdea();
        }
        var place = _fighter.hipRig.position.z;
        if (MathF.Abs(place) > Edge)
        {
            _side = MathF.Sign(place);
        }
        _controls.input = new MoveInput(_side, 0, _jumps);
        _jumps = false;
    }

    private void HaveIdea()
    {
        _controls.fire.Release();
        if (Prize() is not { } prize || prize.position.y > 4)
        {
            _side = Random.value < 0.5f ? 0 : Random.Range(-1, 2);
            return;
        }
        // The right of the screen is -z.
        var way = _fighter.hipRig.position.z - prize.position.z;
        var isNear = MathF.Abs(way) < Near;
        _side = isNear ? Random.Range(-1, 2) : MathF.Sign(way);
        _jumps = Random.value < (isNear ? 0.45f : 0.15f);
        if (isNear && Random.value < 0.6f)
        {
            _controls.fire.Press();
        }
    }
}
