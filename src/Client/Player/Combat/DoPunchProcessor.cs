using Base;
using Client.Presentation;

namespace Client.Player;

/// <summary>A punch, kick or swing in progress: it pushes a body in the direction of the aim, with a force that follows a curve.</summary>
public sealed class DoPunchProcessor : ObjectRecycleableBase<DoPunchProcessor>
{
    private const float TorsoPushFactor = 0.03f;

    private PlayerAggress? _aggress;
    /// <summary>Decides what the body hits; null if it only swings along.</summary>
    private PlayerStampingHit? _punchForce;
    private Rigidbody? _rig;
    private AnimationCurve _curve = null!;
    private float _multiplier;
    private float _timeToPunch;
    private bool _checkRigAlive;

    /// <summary>Progress, from 0 to 1.</summary>
    private float _progress;
    private bool _hasSetPunch;

    public bool IsRunning { get; set; }

    public void DoPunch(PlayerAggress aggress, Rigidbody? rig1, float multiplier1, float timeToPunch1, AnimationCurve curve1, bool check_rig_alive1)
    {
        this._aggress = aggress;
        (_rig, _multiplier, _timeToPunch, _curve, _checkRigAlive) = (rig1, multiplier1, timeToPunch1, curve1, check_rig_alive1);
        _punchForce = rig1 == null ? null : rig1.GetComponent<PlayerStampingHit>();
        IsRunning = true;
    }

    public bool IsPunchingWith(Rigidbody? body) => _rig == body;

    public override void ctor() => Clear();

    public override void dtor() => Clear();

    /// <summary>One physics step.</summary>
    public void Step(float dt)
    {
        var isGone = _rig == null;
        if (_checkRigAlive && isGone || _progress >= 1)
        {
            IsRunning = false;
            return;
        }
        if (!_hasSetPunch && _curve.Evaluate(_progress) > 0)
        {
            _hasSetPunch = true;
            _aggress!.OnPunchStarted(_punchForce);
        }
        _progress += dt / _timeToPunch;
        var aim = _aggress!.aim;
        ScreenShocker.Shake(aim * (_aggress.stampingHitStrength * 0.00001f * 0.0166f));
        var push = aim * (dt * _multiplier * _aggress.stampingHitStrength * _curve.Evaluate(_progress));
        if (!isGone)
        {
            _rig!.AddForce(push, ForceMode.Acceleration);
            _rig.velocity *= 0.7f;
        }
        _aggress.PushTorso(push * TorsoPushFactor);
    }

    private void Clear()
    {
        (_aggress, _punchForce, _rig) = (null, null, null);
        (_progress, _hasSetPunch, IsRunning) = (0, false, false);
    }
}
