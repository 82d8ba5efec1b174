using Client.Data;
using Client.Match;
using Client.Player;

namespace Client.Ai;

/// <summary>A bot's behaviors; decides which one is active.</summary>
public sealed class AISystem
{
    private readonly Dictionary<EBehavior, AAIBehavior> _behaviors = [];
    private EBehavior _currentStateID;
    private double _hesitatesUntil;
    private double _pausedTime;

    private AISystem(PlayerRootScript self, ConfigAI.ConfigAIMainfest config)
    {
        Config = config;
        Perception = new BotPerception(self);
        Combat = new BotCombat(self);
        Movement = new BotMovement(self, Perception, config);
    }

    public AAIBehavior? CurrentBehavior { get; private set; }

    /// <summary>False while the bot hesitates, before it chases an enemy or looks for its way in a race.</summary>
    internal bool IsHesitationOver => Now >= _hesitatesUntil;

    /// <summary>Real time without pauses, so that bots don't wait longer in slow motion.</summary>
    internal double Now => Time.realtimeSinceStartup - _pausedTime;

    internal ConfigAI.ConfigAIMainfest Config { get; }

    internal BotPerception Perception { get; }

    internal BotCombat Combat { get; }

    internal BotMovement Movement { get; }

    public static AISystem Create(PlayerRootScript self) => Create(self, GetConfig(self));

    public static AISystem Create(PlayerRootScript self, ConfigAI.ConfigAIMainfest config)
    {
        var system = new AISystem(self, config);
        system.AddState(new AIBehaviorIdle(self, system));
        system.AddState(new AIBehaviorBeat(self, system));
        system.AddState(new AIBehaviorShoot(self, system));
        system.AddState(new AIBehaviorPickUpWeapon(self, system));
        system.AddState(new AIBehaviorChase(self, system));
        system.AddState(new AIBehaviorWalk(self, system));
        system.AddState(new AIBehaviorRace(self, system));
        system.AddState(new AIBehaviorFlee(self, system));
        system.AddState(new AIBehaviorFightBoss(self, system));
        system.AddState(new AIBehaviorBeBoss(self, system));
        system.AddState(new AIBehaviorFetchObjective(self, system));
        return system;
    }

    /// <summary>Adds a behavior. The first one starts at once.</summary>
    public void AddState(AAIBehavior behavior)
    {
        _behaviors[behavior.ID] = behavior;
        if (CurrentBehavior is null)
        {
            Enter(behavior);
        }
    }

    /// <summary>
    /// Requests another behavior. It starts if the current one allows any replacement, or if the request is forced and the requested one has at least the same
    /// priority. Only the idle behavior may restart itself.
    /// </summary>
    public void SwitchState(EBehavior stateID, bool force)
    {
        var mayInterrupt = force && stateID >= _currentStateID || CurrentBehavior is not { IsStatifySwitch: false };
        if (mayInterrupt && (stateID == EBehavior.Idle || stateID != _currentStateID) && _behaviors.TryGetValue(stateID, out var next))
        {
            Enter(next);
        }
    }

    internal void Hesitate() => Hesitate(Config.skill.hesitation);

    internal void Hesitate(ConfigAI.RangeF seconds) => _hesitatesUntil = Now + seconds.GetRandom();

    /// <summary>Called when the bot may start in a level.</summary>
    public void Restart() => Enter(_behaviors[GameMgr.ins is { Rules.Race: not null } ? EBehavior.Race : EBehavior.Idle]);

    /// <summary>Called in each frame while the game is paused. Paused time doesn't count, or all bots would consider themselves stuck.</summary>
    public void SkipFrame() => _pausedTime += Time.unscaledDeltaTime;

    /// <summary>Updates the bot; called in each frame in which it may act.</summary>
    public void Run()
    {
        Movement.BeginFrame();
        if (Perception.PriorityBehavior is { } priority)
        {
            SwitchState(priority, force: true);
        }
        CurrentBehavior?.OnUpdate();
        Movement.EndFrame();
    }

    private void Enter(AAIBehavior next)
    {
        _currentStateID = next.ID;
        CurrentBehavior?.OnExit();
        CurrentBehavior = next;
        next.OnEnter();
    }

    /// <summary>The configuration for the bot's seat, else the first one, else the built-in defaults.</summary>
    private static ConfigAI.ConfigAIMainfest GetConfig(PlayerRootScript self)
    {
        var index = StaticData.GetAIConfigIndex(self.info == null ? 1 : self.info.id_in_room);
        return LoadConfig(index) ?? LoadConfig(1) ?? ConfigAI.ConfigAIMainfest.Create();

        static ConfigAI.ConfigAIMainfest? LoadConfig(int index) =>
            ConfigLoader.ins?.GetConfig<ConfigAI>(index.ToString(System.Globalization.CultureInfo.InvariantCulture))?.config;
    }
}
