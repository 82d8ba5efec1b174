/*
 * Tests bots at two levels: how an AISystem chooses between behaviors, and how its Movement steers
 * a fighter through a simulated scene. The constructor supplies one fighter with its system; tests
 * that repeat a journey call Restart and create their own fighters in a rebuilt scene. Movement is
 * driven frame by frame: BeginFrame, then a command such as GoTo, then EndFrame, which leaves its
 * result in the fighter's input for the next physics step. Since the results come from physics,
 * most movement tests accept a range of times or positions instead of one exact value.
 */
using Client.Ai;
using Client.Data;
using Client.MapObjects;
using Client.Match;
using Client.Player;
using Client.Tests.Player;
using Client.Weapons;

namespace Client.Tests.Ai;

/// <summary>
/// Fighters move along z, and y points up. Boxes are given by center and full size: center y -5
/// with height 10 puts the floor's surface at 0, and a depth of 20 around 0 puts its edges at z -10
/// and 10. Loops that add up time count 0.02 seconds for each step.
/// </summary>
public sealed class BotBehaviorTests : FighterTest
{
    private readonly PlayerRootScript _fighter;
    private readonly AISystem _ai;

    /// <summary>
    /// xUnit creates a new instance for each test case, so each row of a theory starts with a new
    /// fighter and a new system.
    /// </summary>
    public BotBehaviorTests()
    {
        _fighter = CreateFighter(Vector3.zero);
        _ai = AISystem.Create(_fighter, ConfigAI.ConfigAIMainfest.Create());
    }

    /// <summary>
    /// A request interrupts an unfinished behavior only if it is forced and has at least the same priority. The idle behavior's own pastimes can't be
    /// requested.
    /// </summary>
    [Theory]
    [InlineData(EBehavior.Chase, false, EBehavior.Beat, true, EBehavior.Beat)]
    [InlineData(EBehavior.Chase, false, EBehavior.Beat, false, EBehavior.Chase)]
    [InlineData(EBehavior.Chase, false, EBehavior.Walk, true, EBehavior.Chase)]
    [InlineData(EBehavior.Chase, true, EBehavior.Walk, false, EBehavior.Walk)]
    [InlineData(EBehavior.Shoot, true, EBehavior.Idle, false, EBehavior.Idle)]
    [InlineData(EBehavior.Shoot, true, EBehavior.LeafIdle, true, EBehavior.Shoot)]
    public void BehaviorSwitchesByPriority(EBehavior now, bool isFinished, EBehavior requested, bool force, EBehavior next)
    {
        _ai.AddState(new CountingBehavior(_fighter, _ai, now, isFinished));
        _ai.SwitchState(now, true);
        _ai.SwitchState(requested, force);
        Assert.Equal(next, _ai.CurrentBehavior!.ID);
    }

    [Fact]
    public void OnlyIdleBehaviorRestarts()
    {
        // Both count as finished and both are forced, so neither condition can be what holds back
        // the second entry of Chase.
        var (idle, chase) = (new CountingBehavior(_fighter, _ai, EBehavior.Idle, true), new CountingBehavior(_fighter, _ai, EBehavior.Chase, true));
        _ai.AddState(idle);
        _ai.AddState(chase);
        foreach (var behavior in new[] { chase, idle })
        {
            _ai.SwitchState(behavior.ID, true);
            _ai.SwitchState(behavior.ID, true);
        }
        Assert.Equal((1, 2), (chase.Entries, idle.Entries));
    }

    [Fact]
    public void PausedTimeDoesNotCountForBots()
    {
        // SkipFrame is called in each step here, and five seconds leave the behavior unfinished.
        // The second run calls nothing on the system, and the same five seconds are enough to
        // finish it.
        RunSeconds(5, _ai.SkipFrame);
        Assert.False(_ai.CurrentBehavior!.IsStatifySwitch);
        RunSeconds(5);
        Assert.True(_ai.CurrentBehavior.IsStatifySwitch);
    }

    [Theory]
    [InlineData(5, EBehavior.Flee)]
    [InlineData(8, null)]
    public void BotsFleeOnlyFromNearbyBlackHoles(float distance, EBehavior? expected)
    {
        // The distance is measured from the hip, not from the origin. The rows enclose the limit:
        // 5 is near enough to flee, 8 is not.
        new GameObject("hole").AddComponent<DarkCricleObject>().transform.position = _fighter.hipRig.position + new Vector3(0, 0, distance);
        Assert.Equal(expected, new BotPerception(_fighter).PriorityBehavior);
    }

    /// <summary>A punch moves the fighter forward.</summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(8.6f, false)]
    public void BotsDoNotPunchTheAirNearEdges(float position, bool punches)
    {
        // The floor has to be gone at once, before its replacement with known edges is used;
        // Destroy would only remove it at the end of the frame.
        Object.DestroyImmediate(GameObject.Find("box"));
        CreateBox(new Vector3(0, -5, 0), new Vector3(20, 10, 20));
        _fighter.MoveHipTo(_fighter.hipRig.position with { z = position });
        RunSeconds(1);
        // Forgets earlier punches: the next call reports only new ones.
        _fighter.aggress.GetAggressStatus();
        _ai.Movement.BeginFrame();
        // Created directly, because a leaf behavior can't be requested through SwitchState. At
        // position 8.6 the edge is only 1.4 ahead.
        var boxing = new IdleLeafAttack(_fighter, _ai, EBehavior.LeafAttackL);
        boxing.OnEnter();
        RunSeconds(0.3f, boxing.OnUpdate);
        Assert.Equal(punches, _fighter.aggress.GetAggressStatus());
    }

    /// <summary>Two simultaneous punches block each other.</summary>
    [Fact]
    public void EqualBotsRarelyPunchTogether()
    {
        var other = CreateFighter(new Vector3(0, 0, 1.4f));
        new GameObject("Match").AddComponent<GameMgr>().characterAllList.AddRange([_fighter, other]);
        PlayerRootScript[] both = [_fighter, other];
        Array.ForEach(both, static fighter => fighter.IsAI = true);
        var (blows, together) = (0, 0);
        for (var meeting = 0; meeting < 20; meeting++)
        {
            // Each meeting starts from the same distance of 1.4, wherever the last punches have
            // pushed the fighters.
            _fighter.MoveHipTo(new Vector3(0, 1, 0));
            other.MoveHipTo(new Vector3(0, 1, 1.4f));
            RunSeconds(0.5f);
            var systems = Array.ConvertAll(both, static fighter => AISystem.Create(fighter, new() { attackStateConfig = { beatInterval = 0.45f } }));
            Array.ForEach(systems, static ai => ai.SwitchState(EBehavior.Beat, true));
            RunSeconds(1, () =>
            {
                Array.ForEach(systems, static ai => ai.CurrentBehavior!.OnUpdate());
                // Reading the status also clears it, so each punch is counted in one step only. A
                // step with two punches adds 2 to both counters, which keeps them comparable: with
                // 30 blows, up to 10 may be simultaneous, that is 5 pairs.
                var now = both.Count(static fighter => fighter.aggress.GetAggressStatus());
                (blows, together) = (blows + now, together + (now > 1 ? 2 : 0));
            });
        }
        Assert.InRange(together, 0, blows / 3);
    }

    [Fact]
    public void BotsStartInDifferentFrames()
    {
        var match = new GameObject("Match").AddComponent<GameMgr>();
        PlayerRootScript[] bots = [_fighter, CreateFighter(new Vector3(0, 1, 3)), CreateFighter(new Vector3(0, 1, 6))];
        match.characterAllList.AddRange(bots);
        Array.ForEach(bots, static bot => bot.gameObject.AddComponent<SimpleAI2>().Initialize(bot));
        // The input left over from the last level.
        Array.ForEach(bots, static bot => bot.playerOpt.input = new MoveInput(1, 0, false));
        // The old input must not survive the level change, or the first count below would be 3.
        match.NotifyLevelChange(true);
        List<int> running = [];
        RunSeconds(1, () => running.Add(bots.Count(static bot => bot.playerOpt.input.X != 0)));
        // Steps in which no bot moves are skipped; the first step with movement must have exactly
        // one moving bot. First throws if none ever moves.
        Assert.Equal(1, running.First(static count => count > 0));
    }

    /// <summary>Bots that walk toward an edge stop before it. They may correct their position, but mustn't step back and forth all the time.</summary>
    [Fact]
    public void BotsDontTurnConstantlyAtEdges()
    {
        Object.DestroyImmediate(GameObject.Find("box"));
        CreateBox(new Vector3(0, -5, 0), new Vector3(20, 10, 20));
        // The last direction ignores pauses: the inputs 1, 0, -1 count as one turn, while 1, 0, 1
        // count as none.
        var (turns, last) = (0, 0f);
        RunSeconds(5, () =>
        {
            _ai.Movement.BeginFrame();
            _ai.Movement.Walk(1);
            _ai.Movement.EndFrame();
            var stick = _fighter.playerOpt.input.X;
            (turns, last) = (turns + (stick * last < 0 ? 1 : 0), stick == 0 ? last : stick);
        });
        Assert.InRange(turns, 0, 20);
        // The lower bound rules out a bot that avoids turning by staying far from the edge, the
        // upper one a bot that walks over it.
        Assert.InRange(_fighter.hipRig.position.z, 7, 10);
    }

    /// <summary>The target is right below the ledge.</summary>
    [Theory]
    [InlineData(3)]
    [InlineData(4)]
    public void BotsClimbDownFromLedges(float height)
    {
        // The top is at the given height, and the box reaches from z -6.875 to 0.125. The goal at
        // z -3 is therefore under the box, and the bot has to get around an end of it.
        CreateBox(new Vector3(0, height - 0.5f, -3.375f), new Vector3(4, 1, 7));
        _fighter.MoveHipTo(new Vector3(0, height + 1, -4));
        RunSeconds(0.6f);
        RunSeconds(3, () =>
        {
            _ai.Movement.BeginFrame();
            _ai.Movement.GoTo(new Vector3(0, 1, -3));
            _ai.Movement.EndFrame();
        });
        Assert.InRange(_fighter.hipRig.position.y, 0, 1.5f);
    }

    /// <summary>Bots have to step back first: a jump from right below the platform's end would hit its underside, again and again.</summary>
    [Fact]
    public void BotsReachPlatformsAboveThem() => Assert.InRange(
        MeasureTravelSeconds(
            () => CreateBox(new Vector3(0, 1.95f, 4.67f), new Vector3(4, 0.5f, 5)), 2, new(0, 3.2f, 5), static hip => hip is { y: > 2.85f, z: > 2.5f }),
        0, 1.2f);

    /// <summary>If a bot lost its goal in the air, it would land on the trampoline again and again.</summary>
    [Fact]
    public void BotsCrossTrampolinesToTheirGoal()
    {
        Assert.InRange(MeasureTravelSeconds(Build, 0, new(0, 4.4f, 7), static hip => hip is { y: > 4, z: > 5 }), 0, 1.7f);

        void Build()
        {
            // The trampoline covers z 1.8 to 4.2, directly before a block that begins at z 5 and
            // is 3.4 high. Arrival requires a hip above 4, so touching the block's side isn't
            // enough.
            CreateBox(new Vector3(0, 0.1f, 3), new Vector3(4, 0.2f, 2.4f)).gameObject.AddComponent<Trampoline>();
            CreateBox(new Vector3(0, 1.7f, 7), new Vector3(4, 3.4f, 4));
        }
    }

    /// <summary>If bots braked in the air to land right behind each edge, they couldn't keep up with good players.</summary>
    [Fact]
    public void RunnersKeepTheirSpeedWhenLanding() => Assert.InRange(
        MeasureTravelSeconds(
            () => CreateBox(new Vector3(0, 0.75f, 10), new Vector3(4, 1.5f, 12)), 0, new(0, 2.5f, 14), static hip => hip is { y: > 2, z: > 8 }, hurries: true),
        0, 1.7f);

    /// <summary>One fighter jumps over the other before they touch. Otherwise they get caught in each other for seconds.</summary>
    /// <param name="humanIndex">The index of the human player, who only walks on; -1 for two bots.</param>
    [Theory]
    [InlineData(-1)]
    [InlineData(0)]
    [InlineData(1)]
    public void TeammatesGetPastEachOther(int humanIndex)
    {
        var seconds = 0f;
        for (var i = 0; i < 8; i++)
        {
            Restart();
            // The distance grows from 4 to 4.7 over the tries, so that the result doesn't depend
            // on one lucky rhythm of steps.
            PlayerRootScript[] both = [CreateFighter(new Vector3(0, 1, -2 - 0.1f * i)), CreateFighter(new Vector3(0, 1, 2))];
            for (var index = 0; index < 2; index++)
            {
                both[index].gameObject.AddComponent<TeamKeeper>().id = 1;
                both[index].IsAI = index != humanIndex;
            }
            new GameObject("Match").AddComponent<GameMgr>().characterAllList.AddRange(both);
            RunSeconds(0.6f);
            var movements = Array.ConvertAll(both, static fighter => AISystem.Create(fighter, new()).Movement);
            // They have passed when the first is a full unit beyond the second. The time adds up
            // over all tries.
            for (; seconds < 100 && both[0].hipRig.position.z < both[1].hipRig.position.z + 1; seconds += 0.02f)
            {
                for (var index = 0; index < 2; index++)
                {
                    if (index == humanIndex)
                    {
                        // Gives -1 for index 0 and 1 for index 1. The input's sign is the reverse
                        // of the z of the bots' goals, which are 4 and -4.
                        both[index].playerOpt.input = new MoveInput(2 * index - 1, 0, false);
                        continue;
                    }
                    movements[index].BeginFrame();
                    movements[index].GoTo(new Vector3(0, 1, 4 - 8 * index));
                    movements[index].EndFrame();
                }
                RunSteps(1);
            }
        }
        Assert.InRange(seconds / 8, 0, 1);
    }

    /// <summary>A jump would throw a lying fighter up, who would land lying again.</summary>
    [Fact]
    public void LyingBotsStandUpBeforeJumping()
    {
        _fighter.MoveHipTo(new Vector3(0, 1, 0));
        RunSeconds(0.6f);
        foreach (var body in _fighter.allRigidbodies)
        {
            // Turning both the offset from the hip and the body's own rotation tips the fighter
            // over as a whole, with its joints still fitting. The hip's own offset is zero, so the
            // pivot stays in place.
            var position = body.transform.position - _fighter.hipRig.position;
            body.transform.SetPositionAndRotation(
                _fighter.hipRig.position + Quaternion.Euler(90, 0, 0) * position, Quaternion.Euler(90, 0, 0) * body.transform.rotation);
        }
        var lying = 0f;
        RunSeconds(4, () =>
        {
            // An upward component below 0.5 means that the hip is tilted by more than 60 degrees.
            lying += _fighter.hipRig.transform.up.y < 0.5f ? 0.02f : 0;
            _ai.Movement.BeginFrame();
            _ai.Movement.Hop();
            _ai.Movement.EndFrame();
        });
        // The lower bound proves that the fighter was really lying at first; without it, a failed
        // setup would pass.
        Assert.InRange(lying, 0.1f, 2);
    }

    /// <summary>The average time that bots take to the goal, from the start position and a little farther away.</summary>
    private float MeasureTravelSeconds(Action build, float start, Vector3 goal, Predicate<Vector3> hasArrived, bool hurries = false)
    {
        const int Tries = 8;
        var seconds = 0f;
        for (var i = 0; i < Tries; i++)
        {
            Restart();
            build();
            // The starts spread over 2.1 units, so that the bot reaches an obstacle at different
            // points of its stride.
            var fighter = CreateFighter(new Vector3(0, 1, start - 0.3f * i));
            RunSeconds(0.6f);
            var movement = AISystem.Create(fighter, new()).Movement;
            // The 100 seconds are shared by all tries. A bot that gets stuck uses them up, the
            // remaining tries end at once, and the average of about 12.5 exceeds the callers'
            // limits instead of the test hanging.
            for (; seconds < 100 && !hasArrived(fighter.hipRig.position); seconds += 0.02f)
            {
                movement.BeginFrame();
                if (hurries)
                {
                    movement.KeepSpeedOnLanding();
                }
                movement.GoTo(goal);
                movement.EndFrame();
                RunSteps(1);
            }
        }
        return seconds / Tries;
    }

    /// <summary>
    /// Replaces a real behavior where only switching matters: its ID and whether it is finished are
    /// fixed by the test, not by time or surroundings, and entering it only counts.
    /// </summary>
    private sealed class CountingBehavior(PlayerRootScript self, AISystem system, EBehavior id, bool isFinished) : AAIBehavior(self, system)
    {
        public int Entries { get; private set; }

        public override EBehavior ID => id;

        public override bool IsStatifySwitch => isFinished;

        public override void OnEnter() => Entries++;
    }
}
