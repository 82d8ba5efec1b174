using System.Collections;
using Client.Core;
using Client.Hud;
using Client.Maps;
using Client.Match;
using Client.Multiplayer;
using EngineApi.UI;

namespace Client.Modes;

/// <summary>The display of a race: the round, the clock, who has arrived, and how long a dead player has to wait.</summary>
public sealed class UIParkourMode : SceneSingleton<UIParkourMode>, ILocalizable
{
    /// <summary>Shorter times mean that the player hasn't arrived.</summary>
    private const float MinTime = 0.1f;
    private const float RowHeight = 39;

    /// <summary>The height of the clock's panel, which also shows the round.</summary>
    private const float ClockHeight = 92;
    private const float ClockHeightWithoutRounds = 62;

    public Text txt_time = null!;

    /// <summary>The remaining time of the round.</summary>
    public Text txt_time_rev = null!;

    public Text txt_round = null!;

    /// <summary>The time until the local player is revived.</summary>
    public Text txt_countdown5 = null!;

    /// <summary>The table of the round's finishers; when the time is up, it also lists runners who haven't arrived.</summary>
    public GameObject rank_list = null!;

    private RaceRow[] _rows = [];
    private Coroutine? _respawnCountdown;
    private int _shownTime = -1;
    private (int Number, int Last) _round;

    /// <summary>Whether this display is unused: outside races, and in races alone against the clock, which have a display of their own.</summary>
    [NotCloned] public bool HasDestroy { get; private set; }

    /// <summary>Minutes, seconds and hundredths.</summary>
    public static string ConvertFloatToTime(float time) => Utils.GetTimeFormat00_00_00(time, ":");

    /// <summary>Prepares the display for a new level.</summary>
    public void ReStart()
    {
        HasDestroy = GameMgr.ins is not { topSceneLevelInfo.mode: MapGameMode.Parkour } || ParkourGameMgr.IsStoryMode;
        txt_time.text = txt_time_rev.text = txt_countdown5.text = "";
        ChangeTimeRevImage(0);
        rank_list.SetActive(false);
        gameObject.SetActive(!HasDestroy);
        if (!HasDestroy)
        {
            UIRankList.ins?.SetVisible(false);
        }
        var clock = (RectTransform)txt_round.transform.parent!;
        clock.sizeDelta = clock.sizeDelta with { y = IBattleConnection.Live.IsNetwork ? ClockHeight : ClockHeightWithoutRounds };
    }

    /// <param name="time">Seconds since the start.</param>
    public void SetCurrentTime(float time)
    {
        // Nobody can read hundredths while the clock runs, and each new text costs time.
        if ((int)(time * 20) != _shownTime)
        {
            _shownTime = (int)(time * 20);
            ShowTime(time);
        }
    }

    /// <summary>Shows the time since the start to the hundredth, or the remaining time if <see cref="ChangeTimeRevImage"/> has chosen it.</summary>
    public void ShowTime(float time)
    {
        if (HasDestroy)
        {
            return;
        }
        (txt_time.gameObject.activeSelf ? txt_time : txt_time_rev).text =
            ConvertFloatToTime(txt_time.gameObject.activeSelf ? time : Math.Max(0, RaceRounds.MaxRoundSeconds - time));
    }

    /// <param name="displayMode">1 for the remaining time, 0 for the time that has passed.</param>
    public void ChangeTimeRevImage(int displayMode)
    {
        txt_time_rev.gameObject.SetActive(displayMode == 1);
        txt_time.gameObject.SetActive(displayMode != 1);
    }

    public void SetCurrentRound(int round, int maxroundnum)
    {
        // Without a room, a race has only one round.
        _round = IBattleConnection.Live.IsNetwork ? (round, maxroundnum) : default;
        UpdateLanguage();
    }

    public void UpdateLanguage()
    {
        if (!HasDestroy && _round.Number > 0)
        {
            txt_round.text = Language.Translate("第  {0} / {1}  局", $"<color=#FFC800>{_round.Number}</color>", _round.Last);
        }
    }

    public void SyncRankList(List<ParkourFinalData> data)
    {
        var results = data.FindAll(static result => result.who != null);
        rank_list.SetActive(results.Count > 0);
        ((RectTransform)rank_list.transform).sizeDelta = new Vector2(((RectTransform)rank_list.transform).sizeDelta.x, RowHeight * (results.Count + 0.4f));
        for (var i = 0; i < _rows.Length; i++)
        {
            _rows[i].gameObject.SetActive(i < results.Count);
            if (i < results.Count)
            {
                var result = results[i];
                _rows[i].Show(i + 1, result, result.time > MinTime ? ConvertFloatToTime(result.time) : Language.Translate("未完成"));
            }
        }
    }

    /// <summary>Counts down the real seconds until the local player is revived.</summary>
    public void StartCountDown5(int time)
    {
        if (!HasDestroy)
        {
            StopCoroutine(_respawnCountdown);
            _respawnCountdown = StartCoroutine(CountDown(time));
        }
    }

    protected override void Start()
    {
        _rows = rank_list.GetComponentsInChildren<RaceRow>(true);
        ReStart();
    }

    private IEnumerator CountDown(int seconds)
    {
        for (var remaining = seconds; remaining > 0; remaining--)
        {
            txt_countdown5.text = Language.Translate("{0}秒后复活", remaining);
            yield return new WaitForSecondsRealtime(1);
        }
        txt_countdown5.text = "";
    }
}
