using Type = Client.Player.PlayerRigidbodiesRoot.Type;

namespace PhysicsMisc;

/// <summary>Moves a character into a pose: on guard, walking, squatting, arms up in a fall. After a hit, the muscles are slack for a while.</summary>
public sealed class Posture : PhysicsBase
{
    /// <summary>The last seconds of being limp, in which strength returns.</summary>
    private const float Recovery = 0.25f;

    /// <summary>Seconds in the air that still count as a step of a standing character.</summary>
    private const float MaxHopSeconds = 0.3f;

    /// <summary>A character whose head is less than this above the ground hasn't stood up yet.</summary>
    private const float MinStandingHeight = 1.6f;

    /// <summary>Seconds after a jump within which a character stands again, unless something blocks them.</summary>
    private const float MaxJumpSeconds = 2;

    private readonly BalanceSteps _balanceSteps = new();
    private readonly KipUp _kipUp = new();
    private readonly AirRighting _airRighting = new();
    private Muscles? _muscles;
    private float _limpSeconds;
    private double _time;

    /// <summary>True from a jump until the character has stood up after it.</summary>
    private bool _isJumping;

    public override void OnPartStarted()
    {
        controller.Jumped += () =>
        {
            _airRighting.OnJump(controller, _isJumping);
            _isJumping = true;
        };
        if (controller.health != null)
        {
            controller.health.Hurt += lost => GoLimp(lost <= 0 ? 0 : Math.Min(0.45f + lost * 0.01f, 1));
        }
    }

    /// <summary>The fighter's strength: 0 right after a blow, 1 after recovery.</summary>
    public float strength => 1 - Math.Min(1, _limpSeconds / Recovery);

    public Type? liftedLeg => _balanceSteps.LiftedLeg;

    /// <summary>Makes the fighter limp for a number of seconds.</summary>
    public void GoLimp(float seconds) => (_limpSeconds, _isJumping) = (Math.Max(_limpSeconds, seconds), _isJumping && seconds <= 0);

    /// <summary>Called when the fighter is thrown into the air: if they are lying, they are turned upright before they land.</summary>
    public void OnBounced() => _airRighting.OnJump(controller, wasJumping: false);

    /// <summary>Called after a kick, which has laid the fighter on their back: they are turned upright again.</summary>
    internal void OnKickEnded() => _airRighting.OnKick(controller);

    public bool isLimp => _limpSeconds > Recovery;

    public void Run(float dt)
    {
        _time += dt;
        _limpSeconds = Math.Max(0, _limpSeconds - dt);
        _kipUp.Run(controller, _limpSeconds == 0 && !misc.info.isNotAlive && !controller.flyAble && misc.stand.crouchOffset == 0, dt);
        _airRighting.Run(controller, misc.info.isNotAlive || controller.flyAble ? 0 : strength);
        _muscles ??= new Muscles(controller);
        // The more upright the character is, the more firmly it holds the pose. One who lies has to get up first.
        var upright = Math.Clamp((controller.hipRig.transform.up.y - 0.2f) / 0.5f, 0, 1);
        var muscleStrength = misc.info.isNotAlive ? 0 : upright * strength;
        if (!_muscles.TryReadDirections(muscleStrength))
        {
            _balanceSteps.Reset();
            return;
        }
        var info = misc.info;
        var isLeftSideForward = !info.isLeft;
        var pose = ChoosePose();
        if (pose == Pose.Stand)
        {
            // Unlike isOnGround, areOnTheTerrained is false as soon as the character no longer touches the ground.
            _balanceSteps.Run(controller, _muscles, isLeftSideForward, info.areOnTheTerrained, dt);
        }
        else
        {
            _balanceSteps.Reset(isHop: !info.isOnGround && info.timeForPlayerTouchTerrained < MaxHopSeconds);
        }
        var isLow = info.disFromTerrainFactor < MinStandingHeight;
        // A jump is over once the character stands straight, or has touched the ground and left it again. Otherwise they would keep hopping beside an edge.
        _isJumping &= info.timeIntervalForLastJump < MaxJumpSeconds
            && (info.isOnGround ? isLow : info.timeForPlayerTouchTerrained > info.timeIntervalForLastJump);
        // Characters who land from a jump lean back, and would stagger away while they stand up. After a hit they may stagger.
        if (pose == Pose.Crouch || pose == Pose.Stand && isLow && _isJumping)
        {
            BalanceSteps.Balance(controller, _muscles, isCrouching: pose == Pose.Crouch);
        }
        ApplyPose(pose, isLeftSideForward);
    }

    private Pose ChoosePose()
    {
        if (!misc.info.isOnGround)
        {
            return controller.hipRig.velocity.y > 4 ? Pose.FlyUp : Pose.Fall;
        }
        return misc.info.stepStatus != 0 ? Pose.Walk : misc.stand.crouchOffset < 0 ? Pose.Crouch : Pose.Stand;
    }

    private void ApplyPose(Pose pose, bool isLeftSideForward)
    {
        var breath = (float)Math.Sin(_time * 2.2);
        if (pose.LegStrength > 0)
        {
            _muscles!.MoveLeg(isLeftSideForward, pose.FrontThigh + breath, pose.FrontShin, pose.LegStrength);
            _muscles.MoveLeg(!isLeftSideForward, pose.BackThigh, pose.BackShin, pose.LegStrength);
        }
        _muscles!.MoveArm(isLeftSideForward, pose.FrontArm + 3 * breath, pose.FrontForearm + 5 * breath, pose.Elbows, pose.ArmStrength);
        _muscles.MoveArm(!isLeftSideForward, pose.BackArm + 3 * breath, pose.BackForearm + 5 * breath, pose.Elbows, pose.ArmStrength);
        _muscles.MoveTorsoAndHead(pose.Lean + breath);
    }
}
