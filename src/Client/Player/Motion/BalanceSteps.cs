using Client.Player;
using Type = Client.Player.PlayerRigidbodiesRoot.Type;

namespace PhysicsMisc;

/// <summary>Small steps of a standing character that bring its feet back below it, one in front of the other.</summary>
internal sealed class BalanceSteps
{
    private const float StrideLength = 0.16f;
    private const float StepTime = 0.14f;
    private const float StepInterval = 0.08f;
    private const float SpreadForce = 50;

    /// <summary>The hip isn't pulled harder when the feet are farther away than this: a character who falls deep would be dragged along.</summary>
    private const float Reach = 0.25f;

    private Type? _liftedLeg;
    private float _time;
    private int _steps;

    /// <summary>The lower leg that is in the air: KL, the left one, or KR.</summary>
    public Type? LiftedLeg => _liftedLeg;

    /// <summary>
    /// Called while the character does something other than stand. Uphill each step is a little hop, which doesn't reset the number of steps: otherwise the
    /// character would step from one foot to the other forever, and slip down.
    /// </summary>
    public void Reset(bool isHop = false)
    {
        _liftedLeg = null;
        _steps = isHop ? _steps : 0;
        _time = 0;
    }

    public void Run(PlayerRootScript fighter, Muscles muscles, bool isLeftSideForward, bool isGrounded, float dt)
    {
        _time += dt;
        if (_liftedLeg is { } leg)
        {
            SwingLeg(muscles, leg == Type.KL, (leg == Type.KL) == isLeftSideForward);
            if (_time > StepTime)
            {
                _liftedLeg = null;
                _time = 0;
            }
            return;
        }
        if (!isGrounded || _time < StepInterval)
        {
            return;
        }
        var (front, back) = isLeftSideForward ? (Type.KL, Type.KR) : (Type.KR, Type.KL);
        // A wide stance looks ready for anything.
        fighter.GetRigidbody(front)!.AddForce(muscles.forward * SpreadForce, ForceMode.Acceleration);
        fighter.GetRigidbody(back)!.AddForce(muscles.forward * -SpreadForce, ForceMode.Acceleration);
        var frontError = Math.Abs(GetFootOffset(fighter, muscles, front) - StrideLength);
        var backError = Math.Abs(GetFootOffset(fighter, muscles, back) + StrideLength);
        // Each step raises the tolerance, or the character would step from one foot to the other forever.
        if (Math.Max(frontError, backError) > 0.1f + 0.05f * _steps)
        {
            _liftedLeg = frontError > backError ? front : back;
            _time = 0;
            _steps++;
        }
    }

    /// <summary>
    /// Keeps the hip above the feet, or crouching fighters would sit down sooner or later. Fighters who land and don't stand on both feet are kept above the
    /// point that they touch, since a leg that hangs down beside an edge would draw them off it. That doesn't apply to crouching fighters: they would slide
    /// down slopes.
    /// </summary>
    public static void Balance(PlayerRootScript fighter, Muscles muscles, bool isCrouching)
    {
        var supportOffset = isCrouching || IsStandingOn(fighter, Type.KL) && IsStandingOn(fighter, Type.KR)
            ? (GetFootOffset(fighter, muscles, Type.KL) + GetFootOffset(fighter, muscles, Type.KR)) / 2
            : Vector3.Dot(fighter.info.ground.point - fighter.hipRig.position, muscles.forward);
        fighter.hipRig.AddForce(muscles.forward * (Math.Clamp(supportOffset, -Reach, Reach) * 400), ForceMode.Acceleration);
    }

    private static bool IsStandingOn(PlayerRootScript fighter, Type shin) =>
        fighter.GetRigidbody(shin)!.GetComponent<PlayerTerrainCollisionDetector>()!.IsInTerrain;

    private void SwingLeg(Muscles muscles, bool isLeft, bool isFront)
    {
        var shin = _time < StepTime * 0.6f ? -50 : isFront ? -10 : -35;
        muscles.MoveLeg(isLeft, isFront ? 55 : -5, shin, 0.6f);
    }

    /// <summary>How far the foot is in front of the hip.</summary>
    private static float GetFootOffset(PlayerRootScript fighter, Muscles muscles, Type shin)
    {
        var leg = fighter.GetRigidbody(shin)!.transform;
        return Vector3.Dot(leg.position - leg.up * 0.25f - fighter.hipRig.position, muscles.forward);
    }
}
