using System.Globalization;
using Client.Match;
using EngineApi.UI;

namespace Client.Modes;

/// <summary>One line in the results of a race.</summary>
public sealed class RaceRow : ScriptBehaviour
{
    /// <summary>The space between a name and the next column.</summary>
    private const float Gap = 8;

    /// <summary>The rank.</summary>
    public Text no = null!;
    public Image icon = null!;
    public Text playerName = null!;
    /// <summary>The runner's time, or a note that they haven't arrived.</summary>
    public Text status = null!;
    public Text score = null!;

    public void Show(int rank, ParkourFinalData result, string time)
    {
        var info = result.who.info;
        no.text = rank.ToString(CultureInfo.InvariantCulture);
        (no.color, icon.color) = (NameColors.GetFighterColor(result.who), info.myColor);
        playerName.text = info.base_info_name;
        status.text = time;
        score.text = "+" + result.score.ToString(CultureInfo.InvariantCulture);
        playerName.color = status.color = score.color = NameColors.GetNameColor(result.who);
        FitName();
    }

    /// <summary>Gives the name as much room as the time leaves, so that long names needn't be smaller.</summary>
    private void FitName()
    {
        var (nameRect, statusRect) = (playerName.rectTransform, status.rectTransform);
        nameRect.offsetMax = new Vector2(statusRect.offsetMax.x - Math.Min(status.preferredWidth, statusRect.rect.width) - Gap, nameRect.offsetMax.y);
    }
}
