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
/// The soul of a dead fighter whose teammate is still alive. It flies off and opens; then its owner steers it while it shrinks, and when the teammate touches
/// it, the owner is revived. Each client runs its own copy through these stages.
/// </summary>
public sealed class EvilSphere : ScriptBehaviour, ICameraTarget
{
    private const float FlightTime = 2;
    private const float OpeningTime = 2;
    private const float LastTime = 5;
    private const float LongestReturn = 0.5f;

    /// <summary>Seconds until it can be fetched.</summary>
    private const float FirstTouch = 3;

    /// <summary>The speed at which bots' souls move towards their teammates, and the distance at which they stop.</summary>
    private const float DriftSpeed = 0.8f;
    private const float NearEnough = 0.5f;

    private const float FlightHaste = 2;
    private const float SteeredHaste = 5;

    public GameObject m_EffectEvilRed = null!;
    public GameObject m_EffectEvilBlue = null!;
    public ParticleScale m_EffectEvilRedSmall = null!;
    public ParticleScale m_EffectEvilBlueSmall = null!;

    /// <summary>The trail behind it in flight.</summary>
    public GameObject m_EffectEvilMove = null!;

    /// <summary>The effect in which it appears.</summary>
    public GameObject m_EffectEvilAppear = null!;

    public EvilSphereCollider m_Collider = null!;

    private TeamGameMgr2 _team = null!;
    private bool _isFriend;
    private float _stageTime;
    private float _age;

    [NotCopied] public int id { get; private set; }

    /// <summary>The owner's account id.</summary>
    [NotCopied] public long uuid { get; private set; }

    /// <summary>Null when the owner has left.</summary>
    [NotCopied] public PlayerRootScript? Owner { get; private set; }

    [NotCopied] public int TeamId { get; private set; }

    [NotCopied] public EEvilStatus Status { get; private set; }

    /// <summary>The teammate has fetched it: its owner will be revived in a moment.</summary>
    [NotCopied] public bool IsFetched { get; private set; }

    [NotCopied] public bool isLookRightNow { get; private set; }

    /// <summary>Where it glides to.</summary>
    [NotCopied] public Vector3 Goal { get; private set; }

    /// <summary>False while it still flies by itself, alike on all clients.</summary>
    public bool IsSteered => Status >= EEvilStatus.Scaling;

    public bool IsOwn => uuid == StaticData.luuid;

    /// <summary>True if no player steers it.</summary>
    public bool IsLedByHost => Owner == null || Owner.IsAI;

    private ParticleScale FullEffect => (_isFriend ? m_EffectEvilBlue : m_EffectEvilRed).FetchComponent<ParticleScale>();

    private ParticleScale SmallEffect => _isFriend ? m_EffectEvilBlueSmall : m_EffectEvilRedSmall;

    /// <summary>Seconds since it appeared.</summary>
    internal float Age => _age;

    private static float ShrinkingTime => StaticData.sphere_gen_duration > 0 ? StaticData.sphere_gen_duration : 10;

    private static float LeastSize => StaticData.sphere_gen_min / 100f;

    public void Begin(TeamGameMgr2 team, in SoulSpawned spawned)
    {
        (_team, id, uuid, TeamId) = (team, spawned.Id, spawned.Uuid, spawned.Team);
        Owner = GameMgr.ins?.characterAllList.Find(fighter => fighter != null && fighter.info.luuid == uuid);
        // For spectators, the first team counts as their own.
        _isFriend = (GameMgr.ins?.Players.LocalFighter?.GetTeamId() ?? 1) == TeamId;
        transform.position = spawned.Position.Value;
        Goal = spawned.Target.Value;
        m_EffectEvilMove.transform.localRotation = Quaternion.Euler(spawned.Angle, 0, 0);
        foreach (var hidden in new[] { m_EffectEvilRed, m_EffectEvilBlue, m_EffectEvilRedSmall.gameObject,
            m_EffectEvilBlueSmall.gameObject, m_EffectEvilAppear, m_Collider.gameObject })
        {
            hidden.SetActive(false);
        }
        Enter(EEvilStatus.Appear);
        if (IsOwn)
        {
            LeadCameras();
        }
    }

    /// <summary>Brings a soul that others have seen for so long to the right stage.</summary>
    internal void GrowTo(float age)
    {
        if (!(age > 0))
        {
            return;
        }
        _age = age;
        foreach (var time in new[] { FlightTime, OpeningTime, ShrinkingTime })
        {
            _stageTime = age;
            if (age < time)
            {
                return;
            }
            Go();
            age -= time;
        }
        _stageTime = age;
    }

    /// <summary>Called while the local player steers it, once it is open.</summary>
    public void AddMove(Vector3 moveDelta)
    {
        Goal += moveDelta;
        isLookRightNow = moveDelta.z < 0;
    }

    /// <summary>Called when another client steers it.</summary>
    public void GoTo(Vector3 place) => Goal = IsSteered ? place : Goal;

    /// <summary>Called when the teammate has fetched it, which is too late for a soul that is already gone.</summary>
    public void ExecRelive()
    {
        if (Status <= EEvilStatus.WillDisappear)
        {
            IsFetched = true;
            Enter(EEvilStatus.WillRelive);
        }
    }

    /// <summary>Called when a living teammate touches it. The host decides what follows.</summary>
    internal void SetCollisioned()
    {
        if (IBattleConnection.Live.IsHost && Status <= EEvilStatus.WillDisappear)
        {
            _team.Fetch(this);
        }
    }

    protected override void Update()
    {
        _age += Time.deltaTime;
        if (_age >= FirstTouch)
        {
            m_Collider.gameObject.SetActive(Status <= EEvilStatus.WillDisappear);
        }
        Drift();
        Glide();
        // The stages take real time, but stop while the game is paused.
        _stageTime += Time.timeScale > 0 ? Time.unscaledDeltaTime : 0;
        Go();
    }

    private void Drift()
    {
        if (!IsSteered || !IsLedByHost || !IBattleConnection.Live.IsHost || AGameMgr.GetTeamMember(Owner) is not { } mate)
        {
            return;
        }
        var way = mate.hipRig.position - transform.position;
        if (Math.Abs(way.y) >= NearEnough || Math.Abs(way.z) > NearEnough)
        {
            Goal += way.normalized * (Time.deltaTime * DriftSpeed);
        }
    }

    private void Glide()
    {
        if (Status > EEvilStatus.WillDisappear)
        {
            return;
        }
        var haste = Status == EEvilStatus.Appear ? FlightHaste : SteeredHaste;
        transform.position = Vector3.Lerp(transform.position, Goal, Time.deltaTime * haste);
    }

    private void Go()
    {
        switch (Status)
        {
            case EEvilStatus.Appear when _stageTime >= FlightTime:
                m_EffectEvilMove.SetActive(false);
                m_EffectEvilAppear.SetActive(true);
                Enter(EEvilStatus.Appearing);
                break;
            case EEvilStatus.Appearing when _stageTime >= OpeningTime:
                FullEffect.gameObject.SetActive(true);
                m_Collider.gameObject.SetActive(true);
                Enter(EEvilStatus.Scaling);
                break;
            case EEvilStatus.Scaling:
                Shrink(ShrinkingTime);
                break;
            case EEvilStatus.WillDisappear when _stageTime >= LastTime:
                Enter(EEvilStatus.Disappear);
                break;
            case EEvilStatus.WillRelive:
                OneShotEffect.Show(EffectsLoader.ins?.LoadBattle("Effects_Evil_Relive", false), transform.position, Quaternion.identity);
                SmallEffect.gameObject.SetActive(false);
                Enter(EEvilStatus.Reliving);
                break;
            case EEvilStatus.Reliving:
                Enter(EEvilStatus.Disappear);
                _team.ExecTeamMemebrRelive(this);
                break;
            case EEvilStatus.Disappear when !IsFetched || _stageTime > LongestReturn || Owner.Alive() is not { info.isNotAlive: true }:
                Enter(EEvilStatus.End);
                _team.Remove(this);
                break;
        }
    }

    private void Shrink(float duration)
    {
        var size = Math.Max(1 - _stageTime / duration, LeastSize);
        m_Collider.SetSize(size);
        FullEffect.ScaleTo(size);
        if (_stageTime >= duration)
        {
            m_Collider.SetSize(LeastSize);
            FullEffect.gameObject.SetActive(false);
            SmallEffect.gameObject.SetActive(true);
            SmallEffect.ScaleTo(LeastSize);
            Enter(EEvilStatus.WillDisappear);
        }
    }

    private void Enter(EEvilStatus status) => (Status, _stageTime) = (status, 0);

    /// <summary>In a wide level the local player's cameras follow their soul.</summary>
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
