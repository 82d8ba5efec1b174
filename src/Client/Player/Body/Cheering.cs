using Client.Core;

namespace Client.Player;

/// <summary>Carries a character to a place of honour, where they hop with raised arms until they are held or let go again by somebody else.</summary>
public sealed class Cheering : ScriptBehaviour
{
    private const float FlightTime = 0.8f;
    private const float ArcHeight = 1.2f;
    private const float HopHeight = 0.3f;

    /// <summary>Hops in a second.</summary>
    private const float Haste = 1.6f;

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
        (cheering._pose, cheering._from, cheering._to, cheering._time) = (rest.RaiseArms(), fighter.hipRig.position, rest.HipAbove(ground), 0);
    }

    protected override void FixedUpdate()
    {
        _time += Time.fixedDeltaTime;
        var part = Mathf.SmoothStep(0, 1, _time / FlightTime);
        var height = part < 1 ? ArcHeight * 4 * part * (1 - part) : HopHeight * MathF.Abs(MathF.Sin((_time - FlightTime) * Haste * MathF.PI));
        _pose(part, Vector3.Lerp(_from, _to, part) + Vector3.up * height);
    }
}
