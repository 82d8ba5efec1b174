using Base;
using Client.Presentation;

namespace Client.Player;

/// <summary>One punch, kick or swing: a body that is driven along the aim by a curve.</summary>
public sealed class DoPunchProcessor : ObjectRecycleableBase<DoPunchProcessor>
{
    private const float TorsoShare = 0.03f;

    private PlayerAggress? aggress;
    private PlayerStampingHit? _punchForce;
    private Rigidbody? rig;
    private AnimationCurve curve = null!;
    private float multiplier;
    private float timeToPunch;
    private bool check_rig_alive;

    /// <summary>How much of it is over, 0 to 1.</summary>
    private float timeLimit;
    private bool hasSetPunch;

    public bool IsRunning { get; set; }

    public void DoPunch(PlayerAggress aggress, Rigidbody? rig1, float multiplier1, float timeToPunch1, AnimationCurve curve1, bool check_rig_alive1)
    {
        this.aggress = aggress;
        (rig, multiplier, timeToPunch, curve, check_rig_alive) = (rig1, multiplier1, timeToPunch1, curve1, check_rig_alive1);
        _punchForce = rig1 == null ? null : rig1.GetComponent<PlayerStampingHit>();
        IsRunning = true;
    }

    public override void ctor() => Clear();

    public override void dtor() => Clear();

    /// <summary>One physics step.</summary>
    public void Step(float dt)
    {
        var isGone = rig == null;
        if (check_rig_alive && isGone || timeLimit >= 1)
        {
            IsRunning = false;
            return;
        }
        if (!hasSetPunch && curve.Evaluate(timeLimit) > 0)
        {
            hasSetPunch = true;
            aggress!.PunchBegins(_punchForce);
        }
        timeLimit += dt / timeToPunch;
        var aim = aggress!.aim;
        ScreenShocker.Shake(aim * (aggress.stampingHitStrength * 0.00001f * 0.0166f));
        var push = aim * (dt * multiplier * aggress.stampingHitStrength * curve.Evaluate(timeLimit));
        if (!isGone)
        {
            rig!.AddForce(push, ForceMode.Acceleration);
            rig.velocity *= 0.7f;
        }
        aggress.PushTorso(push * TorsoShare);
    }

    private void Clear()
    {
        (aggress, _punchForce, rig) = (null, null, null);
        (timeLimit, hasSetPunch, IsRunning) = (0, false, false);
    }
}
