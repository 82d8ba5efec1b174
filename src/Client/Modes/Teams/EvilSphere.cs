using Client.Cameras;
using Client.Core;
using Client.Data;
using Client.Match;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;
using Wire.Battle;

namespace Client.Modes;

/// <summary>
/// The soul of a dead fighter whose teammate is still alive. It flies off; after that its owner steers it while it shrinks, and when the teammate touches
/// it, the owner is revived. Each client goes through these stages by itself.
/// </summary>
public sealed class EvilSphere : ScriptBehaviour, ICameraTarget
{
    private const float FlightDuration = 2;
    private const float AppearingDuration = 2;
    private const float SmallestSizeDuration = 5;
    private const float MaxRevivalDelay = 0.5f;

    /// <summary>Seconds until it can be fetched.</summary>
    private const float FetchDelay = 3;

    /// <summary>The speed at which bots' souls move toward their teammates, and the distance at which they stop.</summary>
    private const float DriftSpeed = 0.8f;
    private const float DriftStopDistance = 0.5f;

    private const float FlightFollowSpeed = 2;
    private const float SteeredFollowSpeed = 5;

    /// <summary>The souls of opponents are red, those of teammates blue.</summary>
    public GameObject m_EffectEvilRed = null!;
    public GameObject m_EffectEvilBlue = null!;
    public ParticleScale m_EffectEvilRedSmall = null!;
    public ParticleScale m_EffectEvilBlueSmall = null!;

    /// <summary>What is visible of it in flight: a small ball with a trail.</summary>
    public GameObject m_EffectEvilMove = null!;

    /// <summary>Played between the flight and the time when its owner can steer it.</summary>
    public GameObject m_EffectEvilAppear = null!;

    public EvilSphereCollider m_Collider = null!;

    private TeamGameMgr2 _rules = null!;
    private bool _isTeammate;
    private float _stageTime;
    private float _age;

    [NotCloned] public int id { get; private set; }

    /// <summary>The owner's account id.</summary>
    [NotCloned] public long uuid { get; private set; }

    /// <summary>Null when the owner has left.</summary>
    [NotCloned] public PlayerRootScript? Owner { get; private set; }

    [NotCloned] public int TeamId { get; private set; }

    [NotCloned] public EEvilStatus Status { get; private set; }

    /// <summary>The teammate has fetched it: its owner will be revived in a moment.</summary>
    [NotCloned] public bool IsFetched { get; private set; }

    /// <summary>Whether it was last steered to the right.</summary>
    [NotCloned] public bool isLookRightNow { get; private set; }

    /// <summary>The position to which it glides.</summary>
    [NotCloned] public Vector3 TargetPosition { get; private set; }

    /// <summary>False while it still flies by itself, in the same way on all clients.</summary>
    public bool IsControllable => Status >= EEvilStatus.Scaling;

    public bool IsLocal => uuid == StaticData.luuid;

    /// <summary>True if no player steers it.</summary>
    public bool IsHostControlled => Owner == null || Owner.IsAI;

    private ParticleScale FullEffect => (_isTeammate ? m_EffectEvilBlue : m_EffectEvilRed).FetchComponent<ParticleScale>();

    private ParticleScale SmallEffect => _isTeammate ? m_EffectEvilBlueSmall : m_EffectEvilRedSmall;

    /// <summary>Seconds since it appeared.</summary>
    internal float Age => _age;

    private static float ShrinkDuration => StaticData.sphere_gen_duration > 0 ? StaticData.sphere_gen_duration : 10;

    private static float MinSize => StaticData.sphere_gen_min / 100f;

    public void Initialize(TeamGameMgr2 rules, in SoulSpawned spawned)
    {
        _rules = rules;
        id = spawned.Id;
        uuid = spawned.Uuid;
        TeamId = spawned.Team;
        Owner = GameMgr.ins?.characterAllList.Find(fighter => fighter != null && fighter.info.luuid == uuid);
        // For spectators, the first team counts as their own.
        _isTeammate = (GameMgr.ins?.Players.LocalFighter?.GetTeamId() ?? 1) == TeamId;
        transform.position = spawned.Position.Value;
        TargetPosition = spawned.Target.Value;
        m_EffectEvilMove.transform.localRotation = Quaternion.Euler(spawned.Angle, 0, 0);
        foreach (var hidden in new[] { m_EffectEvilRed, m_EffectEvilBlue, m_EffectEvilRedSmall.gameObject,
            m_EffectEvilBlueSmall.gameObject, m_EffectEvilAppear, m_Collider.gameObject })
        {
            hidden.SetActive(false);
        }
        Enter(EEvilStatus.Appear);
        if (IsLocal)
        {
            LeadCameras();
        }
    }

    /// <summary>Skips to the stage of a soul of this age, for latecomers.</summary>
    internal void SkipTo(float age)
    {
        if (!(age > 0))
        {
            return;
        }
        _age = age;
        foreach (var duration in new[] { FlightDuration, AppearingDuration, ShrinkDuration })
        {
            _stageTime = age;
            if (age < duration)
            {
                return;
            }
            UpdateStage();
            age -= duration;
        }
        _stageTime = age;
    }

    /// <summary>Called while the local player steers it.</summary>
    public void AddMove(Vector3 moveDelta)
    {
        TargetPosition += moveDelta;
        isLookRightNow = moveDelta.z < 0;
    }

    /// <summary>Called when another client steers it.</summary>
    public void SetTarget(Vector3 position) => TargetPosition = IsControllable ? position : TargetPosition;

    /// <summary>Called when the teammate has fetched it. Ignored if it has already been fetched, or is disappearing.</summary>
    public void ExecRelive()
    {
        if (Status <= EEvilStatus.WillDisappear)
        {
            IsFetched = true;
            Enter(EEvilStatus.WillRelive);
        }
    }

    /// <summary>Called when a living teammate touches it. Only the host reacts.</summary>
    internal void SetCollisioned()
    {
        if (IBattleConnection.Live.IsHost && Status <= EEvilStatus.WillDisappear)
        {
            _rules.Fetch(this);
        }
    }

    protected override void Update()
    {
        _age += Time.deltaTime;
        if (_age >= FetchDelay)
        {
            m_Collider.gameObject.SetActive(Status <= EEvilStatus.WillDisappear);
        }
        Drift();
        MoveToTarget();
        // The stages take real time, but stop while the game is paused.
        _stageTime += Time.timeScale > 0 ? Time.unscaledDeltaTime : 0;
        UpdateStage();
    }

    private void Drift()
    {
        if (!IsControllable || !IsHostControlled || !IBattleConnection.Live.IsHost || AGameMgr.GetTeamMember(Owner) is not { } teammate)
        {
            return;
        }
        var offset = teammate.hipRig.position - transform.position;
        if (Math.Abs(offset.y) >= DriftStopDistance || Math.Abs(offset.z) > DriftStopDistance)
        {
            TargetPosition += offset.normalized * (Time.deltaTime * DriftSpeed);
        }
    }

    private void MoveToTarget()
    {
        if (Status > EEvilStatus.WillDisappear)
        {
            return;
        }
        var speed = Status == EEvilStatus.Appear ? FlightFollowSpeed : SteeredFollowSpeed;
        transform.position = Vector3.Lerp(transform.position, TargetPosition, Time.deltaTime * speed);
    }

    private void UpdateStage()
    {
        switch (Status)
        {
            case EEvilStatus.Appear when _stageTime >= FlightDuration:
                m_EffectEvilMove.SetActive(false);
                m_EffectEvilAppear.SetActive(true);
                Enter(EEvilStatus.Appearing);
                break;
            case EEvilStatus.Appearing when _stageTime >= AppearingDuration:
                FullEffect.gameObject.SetActive(true);
                m_Collider.gameObject.SetActive(true);
                Enter(EEvilStatus.Scaling);
                break;
            case EEvilStatus.Scaling:
                Shrink(ShrinkDuration);
                break;
            case EEvilStatus.WillDisappear when _stageTime >= SmallestSizeDuration:
                Enter(EEvilStatus.Disappear);
                break;
            case EEvilStatus.WillRelive:
                OneShotEffect.Show(EffectsLoader.ins?.LoadBattle("Effects_Evil_Relive", instantiate: false), transform.position, Quaternion.identity);
                SmallEffect.gameObject.SetActive(false);
                Enter(EEvilStatus.Reliving);
                break;
            case EEvilStatus.Reliving:
                Enter(EEvilStatus.Disappear);
                _rules.ExecTeamMemebrRelive(this);
                break;
            case EEvilStatus.Disappear when !IsFetched || _stageTime > MaxRevivalDelay || Owner.Alive() is not { info.isNotAlive: true }:
                Enter(EEvilStatus.End);
                _rules.Remove(this);
                break;
        }
    }

    private void Shrink(float duration)
    {
        var size = Math.Max(1 - _stageTime / duration, MinSize);
        m_Collider.SetSize(size);
        FullEffect.ScaleTo(size);
        if (_stageTime >= duration)
        {
            m_Collider.SetSize(MinSize);
            FullEffect.gameObject.SetActive(false);
            SmallEffect.gameObject.SetActive(true);
            SmallEffect.ScaleTo(MinSize);
            Enter(EEvilStatus.WillDisappear);
        }
    }

    private void Enter(EEvilStatus status) => (Status, _stageTime) = (status, 0);

    /// <summary>In a wide level the cameras follow the local player's soul.</summary>
    private void LeadCameras()
    {
        foreach (var camera in SceneCameraCtrl.ins?.sceneCameras ?? [])
        {
            if (camera != null && camera.GetComponent<WildMileeCamera>() is { } follower)
            {
                (follower._targetSphere, follower._controllerSphere) = (transform, this);
            }
        }
    }
}
