using Client.Core;

namespace Client.Player;

/// <summary>Moves a character in front of the level, where they jump for joy until this component is removed.</summary>
public sealed class Cheering : ScriptBehaviour
{
    /// <summary>Seconds; short, since the flight is shown in slow motion.</summary>
    private const float FlightTime = 0.14f;
    private const float ArcHeight = 0.5f;
    private const float HopHeight = 0.3f;

    private const float HopsPerSecond = 1.6f;

    /// <summary>The x position of the character: in front of the level and the close-up's backdrop, but behind scenery in the foreground.</summary>
    public const float FrontX = -310;

    private Action<float, Vector3> _applyPose = null!;
    private Vector3 _from;
    private Vector3 _to;
    private float _time;

    /// <param name="ground">Where the feet will stand.</param>
    public static void StartCheering(PlayerRootScript fighter, Vector3 ground)
    {
        fighter.SetFrozen(true);
        var restPose = fighter.FetchComponent<RestPose>();
        var cheering = fighter.FetchComponent<Cheering>();
        cheering._applyPose = restPose.CreateLeapMotion();
        cheering._from = fighter.hipRig.position with { x = FrontX };
        cheering._to = restPose.GetHipPosition(ground with { x = FrontX });
        cheering._time = 0;
    }

    protected override void Update()
    {
        _time += Time.deltaTime;
        var t = Easing.Evaluate(Ease.OutCubic, Math.Min(1, _time / FlightTime));
        var height = t < 1 ? ArcHeight * 4 * t * (1 - t) : HopHeight * MathF.Abs(MathF.Sin((_time - FlightTime) * HopsPerSecond * MathF.PI));
        _applyPose(t, Vector3.Lerp(_from, _to, t) + Vector3.up * height);
    }
}
