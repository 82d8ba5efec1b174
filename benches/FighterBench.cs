/*
 * Measures the cost of simulating fighters on a bare floor, without a level or a match. Both
 * benchmarks build the same scene with CreateFighters, run 200 steps that aren't measured, and
 * then time single steps through Run. One gives ten fighters changing input and reports
 * milliseconds, the other leaves one fighter without input and reports a multiple of real time.
 */
using Client.Data;
using Client.Player;

internal static class FighterBench
{
    [Bench("game step: 10 fighters walking and jumping", 0.9, "ms")]
    private static double StepTenFighters()
    {
        using var host = new HeadlessHost();
        var fighters = CreateFighters(10);
        // The fixed seed repeats the same inputs in each run, so that runs are comparable.
        var random = new RandomStream(1);
        Run(host, 200);
        return Measure.Milliseconds(1000, () =>
        {
            foreach (var fighter in fighters)
            {
                // A fighter keeps its input until the next draw of 0, so it walks on for several
                // steps.
                if (random.Range(0, 15) == 0)
                {
                    fighter.playerOpt.input = new MoveInput(random.Range(-1, 2), 0, random.Range(0, 3) == 0);
                }
            }
            Run(host, 1);
        });
    }

    [Bench("headless speed: 1 fighter", 200, "x real time", HigherIsBetter = true)]
    private static double SingleFighterSpeed()
    {
        using var host = new HeadlessHost();
        CreateFighters(1);
        Run(host, 200);
        // Simulated time of a step divided by its real time: a step of 20 ms that takes 0.1 ms
        // gives 200.
        return Time.fixedDeltaTime * 1000 / Measure.Milliseconds(3000, () => Run(host, 1));
    }

    private static PlayerRootScript[] CreateFighters(int count)
    {
        ResourcesMgr.EnsureLoaders();
        new GameObject("Systems").AddComponent<SystemRunner>();
        var floor = new GameObject("Floor") { layer = 13, transform = { position = new Vector3(0, -5, 0) } }.AddComponent<BoxCollider>();
        // With its centre at y = -5 and a height of 10, the floor's top is at y = 0, just below
        // the fighters' start at 0.1.
        floor.size = new Vector3(20, 10, 400);
        return [.. Enumerable.Range(0, count).Select(i =>
        {
            var character = Template.Load("Misc/Game/Character/Character.template").Instantiate();
            character.transform.position = new Vector3(0, 0.1f, i * 0.8f);
            var fighter = character.GetComponent<PlayerRootScript>()!;
            // After a benchmark that runs a match, fighters of players would wait for messages from other clients.
            fighter.IsAI = true;
            return fighter;
        })];
    }

    private static void Run(HeadlessHost host, int steps) => host.RunFrames(steps, Time.fixedDeltaTime);
}
