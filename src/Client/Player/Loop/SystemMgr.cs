using CharacterLoop.Systems;

namespace CharacterLoop;

/// <summary>Which rules there are, and their order. The order matters: many use what an earlier one has found out.</summary>
public static class SystemMgr
{
    public static IReadOnlyList<CharacterSystem> SystemUpdater { get; } =
    [
        new GroundSystem(),
        new PlayerMiscUpdateSystem(),
        new PlayerInfoSystem(),
        new YAxisRotationSystem(),
        new KeepBalanceSystem(),
        new PlayerStepSystem(),
        new PlayerOptUpdateSystem(),
        new FightSystem(),
    ];

    public static IReadOnlyList<CharacterSystem> SystemFixedUpdater { get; } =
    [
        new MovetivationSystem(),
        new StandupSystem(),
        new ApplyGravitySystem(),
        new StandSystem(),
        new PostureSystem(),
        new CrowdSystem(),
        new DragSystem(),
    ];

    public static IReadOnlyList<CharacterSystem> AfterStep { get; } = [new LimbRescueSystem()];
}
