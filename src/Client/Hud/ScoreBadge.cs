using System.Globalization;
using Client.Data;
using Client.Match;
using Client.Player;
using EngineApi.UI;

namespace Client.Hud;

/// <summary>The badge of one player in the <see cref="UIRankList"/>. It moves past other badges when the player overtakes them.</summary>
public sealed class ScoreBadge : ScriptBehaviour
{
    private const float OutAlpha = 0.3f;
    private const float PopTime = 0.3f;
    private const float Spacing = 104;

    /// <summary>How fast the badge approaches its new place: it moves this factor times the remaining distance per second, and so slows down.</summary>
    private const float ApproachRate = 9;

    private int _score;
    private int _souls = -1;

    /// <summary>Fades while the fighter is out. The rest of the badge doesn't: points have to be readable, most of all at the end of a level.</summary>
    public Image face = null!;

    public Text points = null!;
    public Text crown = null!;
    public Text playerName = null!;

    /// <summary>How many more times the player can leave a soul behind in this level, in modes that have souls.</summary>
    public Text souls = null!;

    [NotCloned] public PlayerRootScript? Fighter { get; private set; }

    /// <summary>0 for the best.</summary>
    public int Rank { get; private set; }

    private RectTransform Area => (RectTransform)transform;

    /// <summary>Abbreviates thousands and millions.</summary>
    public static string FormatScore(int score) => score switch
    {
        < 1000 => score.ToString(CultureInfo.InvariantCulture),
        < 1_000_000 => $"{score / 1000}K",
        _ => $"{score / 1_000_000}M",
    };

    /// <summary>One symbol below the other; used souls stay as shadows.</summary>
    private static string FormatSouls(int remaining, int total) =>
        string.Join('\n', Enumerable.Range(0, total).Select(soul => soul < total - remaining ? "<color=#2B1B3D>☺</color>" : "☺"));

    public void Show(PlayerRootScript fighter, int rank)
    {
        if (Fighter == null)
        {
            Area.anchoredPosition = new Vector2(rank * Spacing, 0);
        }
        (Fighter, Rank) = (fighter, rank);
        playerName.text = fighter.info.base_info_name;
        if (fighter.info.score != _score)
        {
            _score = fighter.info.score;
            points.text = FormatScore(_score);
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
        // In each frame, since fighters get their color a moment after they appear.
        face.color = Fighter.info.myColor with { a = Fighter.IsOut ? OutAlpha : 1 };
        playerName.color = NameColors.GetNameColor(Fighter);
        crown.enabled = VictoryCelebration.IsLevelWinner(Fighter);
        if (GameMgr.ins?.Rules.Souls?.GetRemainingSouls(Fighter) is { } remaining && remaining != _souls)
        {
            _souls = remaining;
            souls.text = FormatSouls(remaining, StaticData.TeamReliveMaxCount);
        }
        var position = Area.anchoredPosition;
        Area.anchoredPosition = new Vector2(Mathf.Lerp(position.x, Rank * Spacing, ApproachRate * Time.unscaledDeltaTime), position.y);
    }
}
