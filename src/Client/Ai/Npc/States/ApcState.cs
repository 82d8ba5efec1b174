using Client.Data;
using Client.Player;

namespace Client.Ai;

/// <summary>
/// A state of a character of the tutorial. Its target is the local player, whom it looks for when it is entered; without one it does nothing.
/// </summary>
public abstract class ApcState : FSMState
{
    private const float Step = 1.25f;

    private APCFSMSystem? _machine;
    private Transform? _target;

    protected PlayerRootScript? Self => _machine?.thisAPC.Alive() is { } apc ? apc.mController : null;

    protected bool HoldsGun => Self?.aggress.attachedArmed is { isGun: true };

    protected bool HoldsWeapon => Self?.aggress.attachedArmed is not null;

    protected bool HasTarget => Self is not null && _target != null;

    /// <summary>The vector from the character's chest to the target's.</summary>
    protected Vector3 Way => HasTarget ? _target!.position - Self!.torsoTransform.position : Vector3.zero;

    /// <summary>When the present wait began.</summary>
    protected double Mark { get; set; }

    public override void Initialize(FSMSystem mFSMSystem, StateData? mStateData) => _machine = mFSMSystem as APCFSMSystem;

    public override void DoBeforeEntering() => _target = PlayerRootScript.self is { } fighter ? fighter.torsoTransform : null;

    public override void Dispose()
    {
        _machine = null;
        _target = null;
    }

    protected bool IsCloser(float distance) => Way.sqrMagnitude < distance * distance;

    /// <summary>Near enough for fists, which don't reach a target that stands a step higher or lower.</summary>
    protected bool IsInReach(float distance) => IsCloser(distance) && Math.Abs(Way.y) < Step;

    protected bool IsFarther(float distance) => Way.sqrMagnitude > distance * distance;

    protected bool HasWaited(float seconds) => Time.time > Mark + seconds;

    protected void Switch(StateID state) => _machine?.SwitchState((int)state);

    protected void WalkToTarget(float speed) => Self!.Move(Way.z > 0 ? speed : -speed);

    protected void AimAtTarget()
    {
        if (Self!.aimTargetTransform.Alive() is { } aim && _target!.position - aim.position is var way && way != Vector3.zero)
        {
            aim.rotation = Quaternion.LookRotation(way);
        }
    }

    /// <summary>Shots of these characters cost no ammunition.</summary>
    protected void Fire() => Self!.aggress.attachedArmed?.WillAttackThisArmerInterface(true, Vector3.zero, Vector3.zero);
}

/// <summary>A state that needs data from the configuration. Without them it does nothing.</summary>
public abstract class ApcState<T> : ApcState where T : StateData
{
    protected T? Data { get; private set; }

    public override void Initialize(FSMSystem mFSMSystem, StateData? mStateData)
    {
        base.Initialize(mFSMSystem, mStateData);
        Data = mStateData as T;
    }

    public sealed override void DoBeforeEntering()
    {
        base.DoBeforeEntering();
        if (Data is { } data)
        {
            Enter(data);
        }
    }

    public sealed override void Update()
    {
        if (Data is { } data && Self is not null)
        {
            Run(data);
        }
    }

    public override void Dispose()
    {
        base.Dispose();
        Data = null;
    }

    protected abstract void Enter(T data);

    protected abstract void Run(T data);
}
