/*
 * Each physics step pushes the chosen body, and far more weakly the torso, along the attacker's
 * current aim. DoPunch supplies the settings, then Step has to run until IsRunning turns false.
 * The attacker is told once, when the curve is first above 0. Instances are reused, so ctor and
 * dtor both clear their state.
 */
using Base;
using Client.Presentation;

namespace Client.Player;

/// <summary>A punch, kick or swing in progress: pushes the attacker's fist, foot, torso or weapon towards the aim, with a force that follows a curve.</summary>
public sealed class DoPunchProcessor : ObjectRecycleableBase<DoPunchProcessor>
{
    private const float TorsoPushFactor = 0.03f;

    private PlayerAggress? _aggress;
    /// <summary>Decides what the body hits; null if it only swings along.</summary>
    private PlayerStampingHit? _hitDetector;
    private Rigidbody? _body;
    private AnimationCurve _curve = null!;
    private float _multiplier;
    private float _duration;
    private bool _requiresBody;

    /// <summary>Progress, from 0 to 1.</summary>
    private float _progress;
    private bool _hasStartedPush;

    public bool IsRunning { get; set; }

    /// <summary>
    /// Leaves the progress alone, so Clear must have run before: with a leftover progress of 1, the
    /// first step would end the punch.
    /// </summary>
    public void DoPunch(PlayerAggress aggress, Rigidbody? body, float multiplier, float duration, AnimationCurve curve, bool requiresBody)
    {
        this._aggress = aggress;
        _body = body;
        _multiplier = multiplier;
        _duration = duration;
        _curve = curve;
        _requiresBody = requiresBody;
        _hitDetector = body == null ? null : body.GetComponent<PlayerStampingHit>();
        IsRunning = true;
    }

    public bool IsPunchingWith(Rigidbody? body) => _body == body;

    public override void ctor() => Clear();

    public override void dtor() => Clear();

    /// <summary>One physics step.</summary>
    public void Step(float dt)
    {
        var isGone = _body == null;
        // Without a body, a punch that doesn't require one goes on and pushes only the torso.
        if (_requiresBody && isGone || _progress >= 1)
        {
            IsRunning = false;
            return;
        }
        if (!_hasStartedPush && _curve.Evaluate(_progress) > 0)
        {
            _hasStartedPush = true;
            _aggress!.OnPunchStarted(_hitDetector);
        }
        // With a duration of 0.5 and steps of 0.125, four steps push and the fifth ends the punch.
        _progress += dt / _duration;
        var aim = _aggress!.aim;
        ScreenShocker.Shake(aim * (_aggress.stampingHitStrength * 0.00001f * 0.0166f));
        var push = aim * (dt * _multiplier * _aggress.stampingHitStrength * _curve.Evaluate(_progress));
        if (!isGone)
        {
            _body!.AddForce(push, ForceMode.Acceleration);
            // Damps the speed so that the pushes don't pile up: three steps leave about 34% of an
            // earlier speed.
            _body.velocity *= 0.7f;
        }
        _aggress.PushTorso(push * TorsoPushFactor);
    }

    private void Clear()
    {
        (_aggress, _hitDetector, _body) = (null, null, null);
        (_progress, _hasStartedPush, IsRunning) = (0, false, false);
    }
}
