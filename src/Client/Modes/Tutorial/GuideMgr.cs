using System.Collections;
using Client.Core;
using Client.Data;
using Client.Hud;
using Client.Match;
using Client.Player;

namespace Client.Modes;

/// <summary>
/// Runs the tutorial: it receives events, and its dramas (lists of steps) define the reactions. It is added beside the match manager during a tutorial, and
/// also handles deaths.
/// </summary>
public sealed partial class GuideMgr : SceneSingleton<GuideMgr>
{
    private const int FirstDrama = 1;

    /// <summary>Seconds that a frame adds to <see cref="guideTime"/> at most, so that hangs don't count.</summary>
    private const float MaxFrameTime = 1;

    private readonly List<TutorialProgress> _progress = [];

    /// <summary>Raised when a newcomer has come a step further, if <see cref="needReportGuideEvent"/> is true.</summary>
    public static event Action<string>? Reported;

    /// <summary>Whether to report how far newcomers get.</summary>
    public static bool needReportGuideEvent { get; set; }

    public GuideNpcMgr npcMgr { get; private set; } = null!;

    /// <summary>Seconds since the tutorial began.</summary>
    public float guideTime { get; private set; }

    internal static void Report(string progress)
    {
        if (needReportGuideEvent && progress.Length > 0)
        {
            Reported?.Invoke(progress);
        }
    }

    /// <summary>Informs all dramas about an event.</summary>
    public void TriggerDrama(GuideTriggerType triggerType, IReadOnlyDictionary<string, string>? triggerParams = null)
    {
        for (var i = 0; i < _progress.Count; i++)
        {
            if (!_progress[i].HasFinish)
            {
                _progress[i].TryTrigger(triggerType, triggerParams, ProcessAction);
            }
        }
    }

    /// <summary>Begins a drama; several can run side by side.</summary>
    public void LoadDrama(int dramaId)
    {
        if (ConfigLoader.ins is not { } loader)
        {
            return;
        }
        if (loader.GetConfig<GuideDrama>($"{dramaId}") is not { } drama)
        {
            Debug.LogError($"can not find guide drama {dramaId}");
            return;
        }
        if (_progress.Exists(running => running.Drama == drama))
        {
            Debug.LogError($"drama {dramaId} is already running");
            return;
        }
        var begun = new TutorialProgress(drama);
        begun.TryTrigger(GuideTriggerType.DramaStart, null, ProcessAction);
        _progress.Add(begun);
    }

    public void ProcessAction(GuideAction act)
    {
        if (act.delay > 0)
        {
            StartCoroutine(DelayDoGuideAction(act));
        }
        else
        {
            DoGuideAction(act);
        }
    }

    public void NpcDie(PlayerRootScript fighter) => npcMgr.NpcDie(fighter);

    /// <summary>Revives the player at their last checkpoint.</summary>
    public void PlayerDie(PlayerRootScript fighter)
    {
        if (GameMgr.ins is { } match)
        {
            StartCoroutine(match.CoParkourRevivePlayer(fighter));
        }
        _progress.ForEach(static drama => drama.ReportDeath());
    }

    /// <summary>Notifies the scripts that the level is ready, so that they can show it.</summary>
    public void HideBlackMask() => FireEvent("guide_HideBlackMask");

    public void OnDeath(PlayerRootScript fighter)
    {
        if (fighter.isRobot)
        {
            NpcDie(fighter);
        }
        else
        {
            PlayerDie(fighter);
        }
    }

    protected override void Awake()
    {
        base.Awake();
        npcMgr = this.FetchComponent<GuideNpcMgr>();
        PlayerAggress.Armed += OnWeaponPickedUp;
        PlayerOpt.SelfThrew += OnWeaponThrown;
        PlayerOpt.SelfRaisedShield += OnShieldUsed;
    }

    protected override void Start()
    {
        // There are no points in the tutorial.
        UIRankList.ins?.gameObject.SetActive(false);
        LoadDrama(FirstDrama);
    }

    protected override void Update()
    {
        if (_progress.FindIndex(static drama => drama.HasFinish) is >= 0 and var finished)
        {
            _progress.RemoveAt(finished);
        }
        guideTime += Math.Min(Time.deltaTime, MaxFrameTime);
    }

    protected override void OnDestroy()
    {
        PlayerAggress.Armed -= OnWeaponPickedUp;
        PlayerOpt.SelfThrew -= OnWeaponThrown;
        PlayerOpt.SelfRaisedShield -= OnShieldUsed;
        base.OnDestroy();
    }

    private static void FireEvent(string eventName, params object?[] values) => Base.Events.ins.FireLua("ui", eventName, values);

    private void OnWeaponPickedUp() => TriggerDrama(GuideTriggerType.PickWeapon);

    private void OnWeaponThrown() => TriggerDrama(GuideTriggerType.ThrowWeapon);

    private void OnShieldUsed() => TriggerDrama(GuideTriggerType.UseShield);

    private IEnumerator DelayDoGuideAction(GuideAction act)
    {
        yield return new WaitForSeconds(act.delay);
        DoGuideAction(act);
    }

    /// <summary>Begins a drama in the next frame, since the running ones are still handling an event.</summary>
    private IEnumerator LoadDramaTask(int dramaId)
    {
        yield return new WaitForSeconds(0);
        LoadDrama(dramaId);
    }

    private void ReportGuideComplete() =>
        Report($"_guide_finish_in_{guideTime switch { <= 75 => 75, <= 105 => 105, <= 135 => 135, _ => 1000 }}");
}
