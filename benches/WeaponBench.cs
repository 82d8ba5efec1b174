/*
 * Measures game steps of 0.02 seconds with projectiles in flight or weapons at rest. Each
 * benchmark builds its own scene in a headless host and runs it for a while, so that start-up work
 * is over, before it measures 40 single steps.
 */
using Client.Weapons;

internal static class WeaponBench
{
    private const int Projectiles = 200;

    [Bench("game step: 200 projectiles in flight between 300 boxes", 1, "ms")]
    private static double Flight() => MeasureInFlight(step => Measure.Milliseconds(40, step));

    [Bench("game step: 200 projectiles in flight, allocation", 0, "bytes")]
    private static double FlightBytes() => MeasureInFlight(step => Measure.Bytes(40, step));

    [Bench("game step: 10 weapons at rest, allocation", 0, "bytes")]
    private static double RestingBytes()
    {
        using var host = new HeadlessHost();
        // The floor's top is at 0.5 and it reaches from -20 to 20 along z. The weapons start one
        // unit above it, at -10 to 8, and have four seconds to settle.
        new GameObject().AddComponent<BoxCollider>().size = new Vector3(4, 1, 40);
        for (var i = 0; i < 10; i++)
        {
            var weapon = Template.Load("Weapons/1/s1.template").Instantiate();
            weapon.transform.position = new Vector3(0, 1.5f, i * 2 - 10);
            weapon.GetComponent<WeaponArmer>()!.Init(i, 1);
        }
        host.RunFrames(200, 0.02f);
        return Measure.Bytes(40, () => host.RunFrames(1, 0.02f));
    }

    /// <summary>The projectiles fly between the rows of boxes, and slowly enough that all are still in flight at the end.</summary>
    private static double MeasureInFlight(Func<Action, double> measure)
    {
        using var host = new HeadlessHost();
        for (var i = 0; i < 300; i++)
        {
            var box = new GameObject { transform = { position = new Vector3(0, i / 60 * 5, i % 60 - 30) } };
            box.AddComponent<BoxCollider>().size = new Vector3(4, 1, 0.9f);
        }
        var shooter = new GameObject("Shooter");
        for (var i = 0; i < Projectiles; i++)
        {
            var projectile = Template.Load("Weapons/1/p1.template").Instantiate();
            var flight = projectile.GetComponent<BallisticSimulater>()!;
            flight._params.speed = 20;
            // Heights are 2.5, 7.5, 12.5 and 17.5, midway between the box rows at 0 to 20. Even
            // indexes fly forward and odd ones back, so all projectiles at one height share a
            // direction and don't meet head-on.
            flight.Init(shooter, new Vector3(0, i % 4 * 5 + 2.5f, i / 4 - 25), i % 2 == 0 ? Vector3.forward : Vector3.back);
        }
        host.RunFrames(60, 0.02f);
        return measure(() => host.RunFrames(1, 0.02f));
    }
}
