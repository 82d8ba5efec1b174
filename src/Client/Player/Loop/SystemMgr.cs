using CharacterLoop.Systems;

namespace CharacterLoop;

/// <summary>All systems, in the order in which they run. The order matters: many use the results of earlier ones.</summary>
public static class SystemMgr
{
    /// <summary>These run first in each physics step, not in each frame.</summary>
    public static IReadOnlyList<CharacterSystem> SystemUpdater { get; } =
    [
        new GroundSystem(),
        new PlayerMiscUpdateSystem(),
        new PlayerInfoSystem(),
        new YAxisRotationSystem(),
        new KeepBalanceSystem(),
        new PlayerStepSystem(),
        // Turns input and messages into commands.
        new PlayerOptUpdateSystem(),
        new FightSystem(),
    ];

    public static IReadOnlyList<CharacterSystem> SystemFixedUpdater { get; } =
    [
        // Moves flying characters.
        new MovetivationSystem(),
        // Presses characters down in a crouch, and sets the extra gravity of those in the air.
        new StandupSystem(),
        new ApplyGravitySystem(),
        new StandSystem(),
        new PostureSystem(),
        new PileSeparationSystem(),
        new DragSystem(),
    ];

    public static IReadOnlyList<CharacterSystem> AfterStep { get; } = [new LimbRescueSystem()];
}
