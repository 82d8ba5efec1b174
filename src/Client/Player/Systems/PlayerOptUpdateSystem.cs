using Client.Player;

namespace CharacterLoop.Systems;

/// <summary>Turns the input of characters that this client controls, and the status messages of all others, into commands.</summary>
public sealed class PlayerOptUpdateSystem : CharacterSystem
{
    private const float DeadZone = 0.05f;

    /// <summary>True if the first status contains all of the second.</summary>
    public static bool IsBits(MotivationStatus a, MotivationStatus b) => (a & b) == b;

    protected override void Run(Entity entity, float dt)
    {
        var fighter = entity.controller;
        if (fighter.info.isNotAlive)
        {
            return;
        }
        if (!fighter.IsControlledHere)
        {
            ApplyRemoteMoves(fighter);
        }
        else if (!fighter.isRobot)
        {
            // Robots are the characters of the tutorial, not bots.
            ApplyInput(fighter);
        }
    }

    private static void ApplyInput(PlayerRootScript fighter)
    {
        var controls = fighter.playerOpt;
        fighter.info.stepStatus = 0;
        if (controls.aim is not null && Math.Abs(controls.StickX) <= DeadZone)
        {
            fighter.FaceAim();
        }
        if (fighter.flyAble)
        {
            fighter.Fly(new Vector3(0, controls.ConsumeJump() ? 1 : controls.StickY, -controls.StickX), speed: 0.5f);
            return;
        }
        if (controls.UpdateJumpBuffer())
        {
            fighter.Jump(isForced: false, asWallJump: false);
        }
        // After a turn only the new direction is reported: together the two would count as standing on other clients.
        if (controls.StickX < -DeadZone)
        {
            fighter.Left();
            fighter.motivationStatus = fighter.motivationStatus & ~MotivationStatus.GoRSide | MotivationStatus.GoLSide;
        }
        if (controls.StickX > DeadZone)
        {
            fighter.Right();
            fighter.motivationStatus = fighter.motivationStatus & ~MotivationStatus.GoLSide | MotivationStatus.GoRSide;
        }
    }

    private static void ApplyRemoteMoves(PlayerRootScript fighter)
    {
        var moves = fighter.motivationStatus;
        if (fighter.flyAble)
        {
            var up = (moves & SyncablePlayer.JumpFlags) != 0;
            var direction = IsBits(moves, MotivationStatus.GoRSide) ? -1 : IsBits(moves, MotivationStatus.GoLSide) ? 1 : 0;
            fighter.FaceAim();
            fighter.Fly(new Vector3(0, up ? 1 : 0, direction), speed: 0.5f);
            return;
        }
        if ((moves & SyncablePlayer.JumpFlags) != 0)
        {
            var isWallJump = IsBits(moves, MotivationStatus.VerticalTerrainJump);
            fighter.Jump(isForced: true, isWallJump);
            // The next status may be late: until then the copy must not jump again and again, but keeps its direction in the air.
            fighter.motivationStatus = moves & SyncablePlayer.WalkFlags;
            fighter.physics.move.CompleteJump(isWallJump);
        }
        if (IsBits(moves, MotivationStatus.GoLSide))
        {
            fighter.Left();
        }
        if (IsBits(moves, MotivationStatus.GoRSide))
        {
            fighter.Right();
        }
        if ((moves & SyncablePlayer.WalkFlags) == 0 && !fighter.IsAI)
        {
            fighter.FaceAim();
        }
    }
}
