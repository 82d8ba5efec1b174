using Client.Core;
using Client.Hud;
using EngineApi.UI;

namespace Client.Modes;

/// <summary>The clock of a solo race, and the stars that can still be won.</summary>
public sealed class UIOfflineModeBattle : SceneSingleton<UIOfflineModeBattle>
{
    public GameObject panel = null!;
    public Text? CurrTime;
    /// <summary>The stars. Each empties while the time in which it can be won runs out.</summary>
    public Image[] imgups = [];

    private int _shownSeconds = -1;

    /// <param name="time">The remaining time. It is shown in whole seconds.</param>
    public void SetCurrTime(float time)
    {
        var seconds = (int)Math.Max(time, 0);
        if (CurrTime != null && seconds != _shownSeconds)
        {
            _shownSeconds = seconds;
            CurrTime.text = FormattableString.Invariant($"{seconds / 60}:{seconds % 60:00}");
        }
    }

    /// <summary>Sets how much of a star is filled.</summary>
    /// <param name="index">From 1 on.</param>
    /// <param name="fraction">From 0 to 1.</param>
    public void SetImgupsFillamount(int index, float fraction)
    {
        if (index >= 1 && index <= imgups.Length)
        {
            imgups[index - 1].fillAmount = Math.Clamp(fraction, 0, 1);
        }
    }

    protected override void Start()
    {
        panel.SetActive(ParkourGameMgr.IsStoryMode);
        if (ParkourGameMgr.IsStoryMode)
        {
            // There are no other players to rank.
            UIRankList.ins?.SetVisible(false);
        }
    }
}
