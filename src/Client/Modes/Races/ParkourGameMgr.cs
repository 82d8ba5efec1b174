using Client.Core;
using Client.MapObjects;
using Client.Match;
using Client.Player;
using Client.Presentation;

namespace Client.Modes;

/// <summary>A race to the finish line of a level.</summary>
public sealed partial class ParkourGameMgr : SceneSingleton<ParkourGameMgr>, IRace, IModeRules
{
    /// <summary>Real seconds in which nobody can have run the whole way.</summary>
    private const float ShortestRace = 15;

    private double _timeStart;

    /// <summary>Of the clock that the runner sees; it also begins anew when he gets a fresh map.</summary>
    private double _clockStart;

    /// <summary>The results are being shown: nobody comes back any more.</summary>
    [NotCopied] public bool IsDecided { get; private set; }

    /// <summary>Whether those who fall come back at their last checkpoint.</summary>
    [NotCopied] public bool EnableRevivePoint { get; set; } = true;

    /// <summary>The player here has arrived.</summary>
    [NotCopied] public bool self_reach_final { get; private set; }

    /// <summary>Real seconds since the start.</summary>
    public float RaceTime => (float)(Time.preciseUnscaledTime - _clockStart);

    /// <summary>A level begins.</summary>
    public void GameStart()
    {
        _timeStart = _clockStart = Time.preciseUnscaledTime;
        self_reach_final = IsDecided = _hasCountDown10Start = false;
        foreach (var who in GameMgr.ins?.characterAllList ?? [])
        {
            who.info.num_final_point = 0;
            who.info.parkour_revive_point_id = -1;
        }
        RechangeCamera();
    }

    /// <summary>On a fresh copy of the map. Who hadn't arrived yet keeps his checkpoint.</summary>
    public void StartAgain()
    {
        if (self_reach_final)
        {
            GameStart();
        }
        _clockStart = Time.preciseUnscaledTime;
    }

    public void RechangeCamera() => BattleCameras.ins?.EnableParkourCameraFollowCharacter();

    public void OnTriggerEnterFinalPoint(Collider other)
    {
        // Crates and bullets arrive too, but that doesn't count.
        if (IBattleLink.Live.IsNetwork || other.GetComponentInParent<PlayerRootScript>() is not { info.isNotAlive: false } who || !PlayerRootScript.IsSelf(who))
        {
            return;
        }
        if (IsStoryMode)
        {
            FinishStory(who);
        }
        else if (!self_reach_final && Time.preciseUnscaledTime - _timeStart > ShortestRace)
        {
            self_reach_final = true;
            who.info.num_final_point = 1;
            Stay(who);
            Base.Events.ins.FireLua("ParkourGameMgr", "Finished", RaceTime);
        }
    }

    public void AfterDeath(PlayerRootScript victim, bool hasLeft)
    {
        if (!hasLeft)
        {
            Comeback.FromFall(GameMgr.ins!, victim);
        }
    }

    public bool HoldsFallen()
    {
        if (IsStoryMode && !HasEndOfflineMode())
        {
            StartCoroutine(ShowUIWhenPlayerDeath());
            SetOfflineEnableTimeCount(0, 0);
        }
        return IsStoryMode;
    }

    public void CameBack()
    {
        if (IsStoryMode)
        {
            RechangeCamera();
        }
    }

    public void ResetFinal()
    {
    }

    protected override void Awake()
    {
        base.Awake();
        IRace.Live = this;
        if (GameMgr.ins is { } match)
        {
            match.Rules = this;
        }
    }

    protected override void Update()
    {
        if (IsStoryMode && !IBattleLink.Live.IsNetwork)
        {
            RunStoryClock();
        }
    }

    protected override void OnDestroy()
    {
        GameSpeed.Release(this);
        base.OnDestroy();
        if (ReferenceEquals(IRace.Live, this))
        {
            IRace.Live = null;
        }
    }

    /// <summary>Who has arrived hangs on to the finish.</summary>
    private static void Stay(PlayerRootScript who)
    {
        who.info.CanTakeDamage = false;
        if (SyncMapObjectParkourFinalPoint.ins is { rigs: [var mark, ..] } && who.GetComponentInChildren<TagPlayerLeftKnee>(true) is { } knee)
        {
            var joint = mark.gameObject.AddComponent<ConfigurableJoint>();
            joint.xMotion = joint.yMotion = joint.zMotion = ConfigurableJointMotion.Locked;
            joint.anchor = mark.transform.InverseTransformPoint(knee.transform.position);
            joint.connectedBody = knee.GetComponent<Rigidbody>();
        }
        else
        {
            who.hipRig.isKinematic = true;
        }
    }
}
