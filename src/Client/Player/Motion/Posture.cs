using Type = Client.Player.PlayerRigidbodiesRoot.Type;

namespace PhysicsMisc;

/// <summary>How a character holds itself: on guard, striding, squatting, arms up in a fall. A blow makes it limp for a while.</summary>
public sealed class Posture : PhysicsBase
{
    /// <summary>Strength comes back from this long before the end on.</summary>
    private const float Recovery = 0.25f;

    /// <summary>Seconds in the air that are still a step of who stands.</summary>
    private const float LongestHop = 0.3f;

    /// <summary>Whoever has their head lower above the ground hasn't stood up yet.</summary>
    private const float Low = 1.6f;

    /// <summary>Seconds from a jump on until they stand again, if nothing is in their way.</summary>
    private const float LongestJump = 2;

    private readonly Footwork _footwork = new();
    private readonly KipUp _kipUp = new();
    private readonly AirTurn _airTurn = new();
    private Muscles? _muscles;
    private float _limp;
    private double _age;
    private bool _hasJumped;

    public override void OnPartStarted()
    {
        controller.Jumped += () =>
        {
            _airTurn.Jump(controller, _hasJumped);
            _hasJumped = true;
        };
        if (controller.health != null)
        {
            controller.health.Hurt += lost => GoLimp(lost <= 0 ? 0 : Math.Min(0.45f + lost * 0.01f, 1));
        }
    }

    /// <summary>What is left of the fighter's strength: 0 right after a blow, 1 after recovery.</summary>
    public float strength => 1 - Math.Min(1, _limp / Recovery);

    public Type? liftedLeg => _footwork.lifted;

    /// <summary>The fighter hangs in their joints like a doll for so many seconds.</summary>
    public void GoLimp(float seconds) => (_limp, _hasJumped) = (Math.Max(_limp, seconds), _hasJumped && seconds <= 0);

    /// <summary>Whoever lies as they leave the ground is turned upright before they land.</summary>
    public void LeaveGround() => _airTurn.Jump(controller, isAgain: false);

    /// <summary>So is whoever has just kicked.</summary>
    internal void EndKick() => _airTurn.Kick(controller);

    public bool isLimp => _limp > Recovery;

    public void Run(float dt)
    {
        _age += dt;
        _limp = Math.Max(0, _limp - dt);
        _kipUp.Run(controller, _limp == 0 && !misc.info.isNotAlive && !controller.flyAble && misc.stand.crouch == 0, dt);
        _airTurn.Run(controller, misc.info.isNotAlive || controller.flyAble ? 0 : strength);
        _muscles ??= new Muscles(controller);
        // The pose is held only as far as the character is upright; lying down, getting up comes first.
        var upright = Math.Clamp((controller.hipRig.transform.up.y - 0.2f) / 0.5f, 0, 1);
        var tone = misc.info.isNotAlive ? 0 : upright * strength;
        if (!_muscles.Begin(tone))
        {
            _footwork.Reset();
            return;
        }
        var info = misc.info;
        var frontIsLeft = !info.isLeft;
        var pose = Choose();
        if (pose == Pose.Stand)
        {
            _footwork.Run(controller, _muscles, frontIsLeft, info.areOnTheTerrained, dt);
        }
        else
        {
            _footwork.Reset(isHop: !info.isStanding && info.timeForPlayerTouchTerrained < LongestHop);
        }
        var isLow = info.disFromTerrainFactor < Low;
        // A jump is over once they stand, or are in the air again: beside an edge they would hop on and on.
        _hasJumped &= info.timeIntervalForLastJump < LongestJump
            && (info.isStanding ? isLow : info.timeForPlayerTouchTerrained > info.timeIntervalForLastJump);
        // Whoever lands from a jump leans back, and would stagger away as they stand up. After a blow they may.
        if (pose == Pose.Crouch || pose == Pose.Stand && isLow && _hasJumped)
        {
            Footwork.Balance(controller, _muscles, isSquat: pose == Pose.Crouch);
        }
        Take(pose, frontIsLeft);
    }

    private Pose Choose()
    {
        if (!misc.info.isStanding)
        {
            return controller.hipRig.velocity.y > 4 ? Pose.Rise : Pose.Fall;
        }
        return misc.info.stepStatus != 0 ? Pose.Walk : misc.stand.crouch < 0 ? Pose.Crouch : Pose.Stand;
    }

    private void Take(Pose pose, bool frontIsLeft)
    {
        var breath = (float)Math.Sin(_age * 2.2);
        if (pose.Legs > 0)
        {
            _muscles!.Leg(frontIsLeft, pose.FrontThigh + breath, pose.FrontShin, pose.Legs);
            _muscles.Leg(!frontIsLeft, pose.BackThigh, pose.BackShin, pose.Legs);
        }
        _muscles!.Arm(frontIsLeft, pose.FrontArm + 3 * breath, pose.FrontFist + 5 * breath, pose.Elbows, pose.Arms);
        _muscles.Arm(!frontIsLeft, pose.BackArm + 3 * breath, pose.BackFist + 5 * breath, pose.Elbows, pose.Arms);
        _muscles.Trunk(pose.Lean + breath);
    }
}
