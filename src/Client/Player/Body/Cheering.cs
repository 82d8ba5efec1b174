using Client.Core;

namespace Client.Player;

/// <summary>Carries a character to a place of honour, where they leap for joy until somebody takes this away or carries them elsewhere.</summary>
public sealed class Cheering : ScriptBehaviour
{
    /// <summary>Short enough to be seen in slow motion.</summary>
    private const float FlightTime = 0.14f;
    private const float ArcHeight = 0.5f;
    private const float HopHeight = 0.3f;

    /// <summary>Hops in a second.</summary>
    private const float Haste = 1.6f;

    /// <summary>So near to the viewer that there is room for a curtain behind them, and all of the level lies behind that.</summary>
    public const float Front = -310;

    private Action<float, Vector3> _pose = null!;
    private Vector3 _from;
    private Vector3 _to;
    private float _time;

    /// <param name="ground">Where the feet shall be.</param>
    public static void Begin(PlayerRootScript fighter, Vector3 ground)
    {
        fighter.Hold(true);
        var rest = fighter.FetchComponent<RestPose>();
        var cheering = fighter.FetchComponent<Cheering>();
        (cheering._pose, cheering._from, cheering._to, cheering._time) = (rest.Leap(), fighter.hipRig.position with { x = Front }, rest.HipAbove(ground with { x = Front }), 0);
    }

    protected override void Update()
    {
        _time += Time.deltaTime;
        var part = Easing.Evaluate(Ease.OutCubic, Math.Min(1, _time / FlightTime));
        var height = part < 1 ? ArcHeight * 4 * part * (1 - part) : HopHeight * MathF.Abs(MathF.Sin((_time - FlightTime) * Haste * MathF.PI));
        _pose(part, Vector3.Lerp(_from, _to, part) + Vector3.up * height);
    }
}
