using System.Globalization;
using Client.Data;
using Client.Match;
using Client.Player;
using EngineApi.UI;

namespace Client.Hud;

/// <summary>The badge of one player in the <see cref="UIRankList"/>. It glides past others whom the player overtakes.</summary>
public sealed class ScoreBadge : ScriptBehaviour
{
    private const float Pale = 0.3f;
    private const float PopTime = 0.3f;
    private const float Step = 104;

    /// <summary>How fast the badge moves to its place: the share of the remaining way, per second.</summary>
    private const float Haste = 9;

    private int _score;
    private int _souls = -1;

    /// <summary>Turns pale while the player is out of the level. The rest doesn't: points have to be readable, most of all at the end of a level.</summary>
    public Image face = null!;

    public Text points = null!;
    public Text crown = null!;
    public Text playerName = null!;

    /// <summary>How often the player may still come back, where souls decide it.</summary>
    public Text souls = null!;

    [NotCopied] public PlayerRootScript? Fighter { get; private set; }

    /// <summary>0 for the best.</summary>
    public int Place { get; private set; }

    private RectTransform Area => (RectTransform)transform;

    /// <summary>Thousands and millions are cut short.</summary>
    public static string Shorten(int score) => score switch
    {
        < 1000 => score.ToString(CultureInfo.InvariantCulture),
        < 1_000_000 => $"{score / 1000}K",
        _ => $"{score / 1_000_000}M",
    };

    /// <summary>One symbol below the other; souls that are used up stay as shadows.</summary>
    private static string ShowSouls(int left, int most) =>
        string.Join('\n', Enumerable.Range(0, most).Select(soul => soul < most - left ? "<color=#2B1B3D>☺</color>" : "☺"));

    public void Show(PlayerRootScript fighter, int place)
    {
        if (Fighter == null)
        {
            Area.anchoredPosition = new Vector2(place * Step, 0);
        }
        (Fighter, Place) = (fighter, place);
        playerName.text = fighter.info.base_info_name;
        if (fighter.info.score != _score)
        {
            _score = fighter.info.score;
            points.text = Shorten(_score);
            points.transform.localScale = Vector3.one * 1.7f;
            points.transform.ScaleTo(Vector3.one, PopTime).SetEase(Ease.OutBack).SetUnscaled();
        }
    }

    protected override void Update()
    {
        if (Fighter == null)
        {
            return;
        }
        // Fighters are painted a moment after they appear.
        face.color = Fighter.info.myColor with { a = Fighter.IsOut ? Pale : 1 };
        playerName.color = NameColors.Of(Fighter);
        crown.enabled = VictoryCelebration.Crowns(Fighter);
        if (GameMgr.ins?.Rules.Souls?.LeftOf(Fighter) is { } left && left != _souls)
        {
            _souls = left;
            souls.text = ShowSouls(left, StaticData.TeamReliveMaxCount);
        }
        var at = Area.anchoredPosition;
        Area.anchoredPosition = new Vector2(Mathf.Lerp(at.x, Place * Step, Haste * Time.unscaledDeltaTime), at.y);
    }
}
