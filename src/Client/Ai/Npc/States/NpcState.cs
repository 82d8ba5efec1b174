using Client.Data;
using Client.Player;

namespace Client.Ai;

/// <summary>
/// A state of a character of the tutorial. Its target is the local player, looked up when the state is entered.
/// </summary>
public abstract class NpcState : FSMState
{
    private const float MaxReachHeight = 1.25f;

    private APCFSMSystem? _machine;
    private Transform? _target;

    protected PlayerRootScript? Self => _machine?.thisAPC.Alive() is { } apc ? apc.mController : null;

    protected bool HoldsGun => Self?.aggress.attachedArmed is { isGun: true };

    protected bool HoldsWeapon => Self?.aggress.attachedArmed is not null;

    protected bool HasTarget => Self is not null && _target != null;

    /// <summary>The vector from the character's chest to the target's; zero without a target.</summary>
    protected Vector3 ToTarget => HasTarget ? _target!.position - Self!.torsoTransform.position : Vector3.zero;

    /// <summary>The start of the current wait.</summary>
    protected double WaitStart { get; set; }

    public override void Initialize(FSMSystem mFSMSystem, StateData? mStateData) => _machine = mFSMSystem as APCFSMSystem;

    public override void DoBeforeEntering() => _target = PlayerRootScript.self is { } fighter ? fighter.torsoTransform : null;

    public override void Dispose()
    {
        _machine = null;
        _target = null;
    }

    protected bool IsCloserThan(float distance) => ToTarget.sqrMagnitude < distance * distance;

    /// <summary>Whether the target is within reach of fists. They don't reach a target that stands a step higher or lower.</summary>
    protected bool IsInReach(float distance) => IsCloserThan(distance) && Math.Abs(ToTarget.y) < MaxReachHeight;

    protected bool IsFartherThan(float distance) => ToTarget.sqrMagnitude > distance * distance;

    protected bool HasWaitedFor(float seconds) => Time.time > WaitStart + seconds;

    protected void SwitchTo(StateID state) => _machine?.SwitchState((int)state);

    protected void WalkToTarget(float speed) => Self!.Move(ToTarget.z > 0 ? speed : -speed);

    protected void AimAtTarget()
    {
        if (Self!.aimTargetTransform.Alive() is { } aim && _target!.position - aim.position is var offset && offset != Vector3.zero)
        {
            aim.rotation = Quaternion.LookRotation(offset);
        }
    }

    /// <summary>Shots of these characters cost no ammunition.</summary>
    protected void Fire() => Self!.aggress.attachedArmed?.WillAttackThisArmerInterface(true, Vector3.zero, Vector3.zero);
}

/// <summary>A state that needs data from the configuration. Without data it does nothing.</summary>
public abstract class NpcState<T> : NpcState where T : StateData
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
