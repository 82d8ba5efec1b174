using Client.Player;

namespace CharacterLoop.Systems;

/// <summary>Turns the controls of characters that are run here, and the reports about all others, into commands.</summary>
public sealed class PlayerOptUpdateSystem : CharacterSystem
{
    private const float DeadZone = 0.05f;

    public static bool IsBits(MotivationStatus a, MotivationStatus b) => (a & b) == b;

    protected override void Run(Entity entity, float dt)
    {
        var controller = entity.controller;
        if (controller.info.isNotAlive)
        {
            return;
        }
        if (!controller.IsRunHere)
        {
            Replay(controller);
        }
        else if (!controller.isRobot)
        {
            Obey(controller);
        }
    }

    private static void Obey(PlayerRootScript controller)
    {
        var controls = controller.playerOpt;
        controller.info.stepStatus = 0;
        if (controls.aim is { } aim && controller.aimTargetTransform != null)
        {
            controller.aimTargetTransform.rotation = aim;
            if (Math.Abs(controls.StickX) <= DeadZone)
            {
                controller.FaceAim();
            }
        }
        var jumps = controls.TakeJump();
        if (controller.flyAble)
        {
            controller.Fly(new Vector3(0, jumps ? 1 : controls.StickY, -controls.StickX), 0.5f);
            return;
        }
        if (jumps)
        {
            controller.Jump(false, false);
        }
        // One push of the stick is one jump.
        if (controls.StickY > 0 && !controller.hasJumped)
        {
            controller.Jump(false, false);
            controller.hasJumped = true;
        }
        else if (controls.StickY < 0)
        {
            controller.hasJumped = false;
        }
        if (controls.StickX < -DeadZone)
        {
            controller.Left();
            controller.motivationStatus |= MotivationStatus.GoLSide;
        }
        if (controls.StickX > DeadZone)
        {
            controller.Right();
            controller.motivationStatus |= MotivationStatus.GoRSide;
        }
    }

    private static void Replay(PlayerRootScript controller)
    {
        if (controller.flyAble)
        {
            var up = (controller.motivationStatus & (MotivationStatus.VerticalTerrainJump | MotivationStatus.TerrainJump)) != 0;
            var along = Has(controller, MotivationStatus.GoRSide) ? -1 : Has(controller, MotivationStatus.GoLSide) ? 1 : 0;
            controller.Fly(new Vector3(0, up ? 1 : 0, along), 0.5f);
            return;
        }
        if (Has(controller, MotivationStatus.VerticalTerrainJump))
        {
            controller.Jump(true, true);
            JumpOnce(controller);
        }
        else if (Has(controller, MotivationStatus.TerrainJump))
        {
            controller.Jump(true, false);
            JumpOnce(controller);
        }
        if (Has(controller, MotivationStatus.GoLSide))
        {
            controller.Left();
        }
        if (Has(controller, MotivationStatus.GoRSide))
        {
            controller.Right();
        }
        if ((controller.motivationStatus & (MotivationStatus.GoLSide | MotivationStatus.GoRSide)) == 0 && !controller.IsAI)
        {
            controller.FaceAim();
        }
    }

    // Until the next report comes, which may be late, the copy must not climb for ever.
    private static void JumpOnce(PlayerRootScript controller) =>
        controller.motivationStatus &= ~(MotivationStatus.VerticalTerrainJump | MotivationStatus.TerrainJump);

    private static bool Has(PlayerRootScript controller, MotivationStatus bits) => IsBits(controller.motivationStatus, bits);
}
