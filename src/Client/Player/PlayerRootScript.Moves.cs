using Client.Data;

namespace Client.Player;

/// <content>The commands that make a character move.</content>
public sealed partial class PlayerRootScript
{
    /// <summary>Fighters who already rise faster than this can't jump.</summary>
    private const float MaxRiseSpeedForJump = 20;

    /// <summary>Seconds for which the fighter still hangs on an edge after their chin or an arm has touched it.</summary>
    private const float GripSeconds = 0.3f;

    private const int CollisionFreeSteps = 5;

    /// <summary>Half the size of the space above the head that must be free to get up onto an edge.</summary>
    private static readonly Vector3 s_headroom = new(0.2f, 1.25f, 0.6f);

    /// <summary>What the fighter did since the last status message; a copy repeats it.</summary>
    [NotCloned] public MotivationStatus motivationStatus;

    /// <summary>Whether the fighter faces right.</summary>
    [NotCloned] public bool isLookRightNow;

    /// <summary>The stick is still held up, but this has already counted as a jump.</summary>
    [NotCloned] public bool hasJumped;

    public Action? funcMoveRight;
    public Action? funcMoveLeft;

    public event Action? Jumped;

    public void Left()
    {
        funcMoveLeft?.Invoke();
        isLookRightNow = false;
    }

    public void Right()
    {
        isLookRightNow = true;
        funcMoveRight?.Invoke();
    }

    /// <summary>Above 0 is to the left.</summary>
    public void Move(float direction)
    {
        physics.move.Motivate(direction);
        isLookRightNow = direction < 0;
    }

    /// <summary>Jumps if possible: off the ground, or off the wall that was touched last. A forced jump always succeeds.</summary>
    /// <param name="asWallJump">Only for forced jumps: off the wall, not the ground.</param>
    public void Jump(bool isForced, bool asWallJump)
    {
        // A jump would only slow down a fighter whom a trampoline has just thrown into the air.
        var canPushOff = hipRig.velocity.y < MaxRiseSpeedForJump && (info.timeForPlayerTouchTerrained < 0.2f || info.timeVertialTerrain < 0.2f);
        if (!isForced && !(canPushOff && info.timeForPlayerDropFromSky > 0 && info.timeIntervalForLastJump > 0.3f))
        {
            return;
        }
        var hangs = isHanging;
        if (hangs)
        {
            // Limbs that reach in below the edge would hold the fighter there.
            physics.limbRescue?.DisableCollisions(CollisionFreeSteps, immediately: true);
        }
        // Jumps straight up, not away from the wall: between two steps the feet are in the air though the fighter stands, and fighters who hang on an edge want
        // to get onto it.
        if (info.isOnGround || hangs || info.timeForPlayerTouchTerrained < info.timeVertialTerrain)
        {
            info.verticalTerrainDirNormal = Vector3.zero;
        }
        ApplyJumpForOnce(isForced, asWallJump);
    }

    /// <summary>Jumps without a check whether that is possible.</summary>
    public void ApplyJumpForOnce(bool isForced, bool asWallJump)
    {
        info.SetJumping();
        // Extra gravity, which grows while the fighter is in the air.
        physics.stand.forceForGravitationalEnergy = 0.25f;
        var isUnforcedWallJump = !isForced && info.verticalTerrainDirNormal != Vector3.zero;
        foreach (var body in allRigidbodies)
        {
            if (body == null)
            {
                continue;
            }
            var velocity = body.velocity;
            velocity.y = 0;
            body.velocity = velocity;
            Push(body, isUnforcedWallJump, isForced, asWallJump);
        }
        motivationStatus = isUnforcedWallJump ? MotivationStatus.VerticalTerrainJump : MotivationStatus.TerrainJump;
        SafeInvoker.CallAll(Jumped);
    }

    /// <summary>Steers a flying character.</summary>
    public void Fly(Vector3 dir, float speed)
    {
        physics.move.flyNormal += dir * (10 * speed * Time.deltaTime);
        info.stepStatus = 1;
        physics.animator.PlayOneShot();
        if (dir.z != 0)
        {
            isLookRightNow = dir.z < 0;
        }
    }

    public void AssignMotivationStatus(byte s) => motivationStatus = (MotivationStatus)s;

    /// <summary>Returns the moves that the fighter has made since the last call, and resets them.</summary>
    public byte PickMotivateType()
    {
        var picked = (byte)motivationStatus;
        motivationStatus = MotivationStatus.Nothing;
        return picked;
    }

    /// <summary>Turns the aim of a remote player's character.</summary>
    public void AssignReFreshRot(Vector3 direction)
    {
        if (aimTargetTransform != null && direction != Vector3.zero)
        {
            aimTargetTransform.rotation = Aiming.FromDirection(-direction.z, direction.y);
        }
    }

    public float StickY => playerOpt.StickY;

    /// <summary>True if the head is above an edge, the hip is below it, and there is room to get up.</summary>
    private bool isHanging
    {
        get
        {
            var (head, edge) = (GetRigidbody(PlayerRigidbodiesRoot.Type.H)!.position, info.ground.point.y);
            return info.timeForPlayerTouchTerrained < GripSeconds && edge > hipRig.position.y && edge < head.y
                && !Physics.CheckBox(head + Vector3.up * s_headroom.y, s_headroom, null, ConstLayers.Solid, QueryTriggerInteraction.Ignore);
        }
    }

    private void Push(Rigidbody body, bool isUnforcedWallJump, bool isForced, bool asWallJump)
    {
        var move = physics.move;
        if (isUnforcedWallJump || isForced && asWallJump)
        {
            move.ApplyRigidbodyOtherJumpInTheVerticalTerrain(body, 1.2f, isForced ? PhysicsMisc.Movetivation.ForcedJumpFactor : 1);
        }
        else if (isForced)
        {
            move.ApplyRigidbodyJumpForOnce(body);
        }
        else
        {
            move.ApplyPlainJump(body);
        }
    }
}
