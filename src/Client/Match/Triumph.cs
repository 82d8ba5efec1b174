using Client.Cameras;
using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Player;

namespace Client.Match;

/// <summary>
/// The moment that winners are remembered by, the same in all modes: they leap up with raised arms and a crown before a halo, the rest grows dark
/// and silent, and the view comes near. It ends when the next level begins, or with the match.
/// </summary>
public sealed class Triumph : SceneSingleton<Triumph>
{
    /// <summary>Of several winners, from one to the next.</summary>
    private const float Apart = 1.5f;

    /// <summary>Whoever is farther from their last ground than this is carried to a start point.</summary>
    private const float Reach = 9;

    /// <summary>Whoever is so far below their last ground falls, and is carried there, too.</summary>
    private const float Fall = 2;

    /// <summary>Whoever is so near to the field's lower edge lies on it. Their own machine lets them die there, others wait for its word.</summary>
    private const float OverEdge = 4;

    /// <summary>From the feet to the middle of a figure with raised arms.</summary>
    private const float MiddleHeight = 1.1f;

    private readonly List<PlayerRootScript> _winners = [];
    private GameMgr _match = null!;
    private bool _isOver;

    /// <summary>It fills the picture; later it only keeps the crowns.</summary>
    private static bool IsNear => CloseUp.ins is { IsWanted: true };

    /// <param name="seconds">Real ones for which everybody looks at nothing else.</param>
    public static void Show(GameMgr match, IEnumerable<PlayerRootScript> winners, float seconds = FinalMoment.Duration)
    {
        Dismiss();
        var triumph = new GameObject(nameof(Triumph)).AddComponent<Triumph>();
        triumph._match = match;
        // Side by side, and on the way there nobody crosses anybody.
        triumph._winners.AddRange(winners.OrderBy(static winner => winner.hipRig.position.z));
        triumph.Begin(seconds);
    }

    /// <summary>Whoever is cheered goes back to the stage.</summary>
    public static void Dismiss()
    {
        if (ins.Alive() is not { } triumph)
        {
            return;
        }
        foreach (var winner in triumph._winners)
        {
            if (winner != null && winner.IsCheered)
            {
                DestroyImmediate(winner.GetComponent<Cheering>());
                winner.PutHipAt(winner.hipRig.position with { x = 0 });
            }
        }
        DestroyImmediate(triumph.gameObject);
    }

    /// <summary>The same with the words for it.</summary>
    public static void Announce(GameMgr match, IReadOnlyList<PlayerRootScript> winners)
    {
        Show(match, winners);
        Say(match, WordsFor(winners));
    }

    /// <summary>The last level has made them king. While its winners are cheered, the count of their levels doesn't know it yet.</summary>
    public static bool Crowns(PlayerRootScript fighter) =>
        ins.Alive() is { } triumph ? triumph._winners.Contains(fighter) : fighter.info.king_ids_num > 0;

    /// <summary>They are cheered already.</summary>
    internal static bool IsOf(List<PlayerRootScript> winners) => ins?.IsFor(winners) == true;

    /// <summary>The match is over. Whoever has won it is cheered now, and goes on cheering if they have decided its last level, too.</summary>
    public static void ShowLast(GameMgr match)
    {
        var verdict = Verdict.Of(match);
        var goesOn = IsOf(verdict.Best);
        if (verdict.Best.Count > 0 && !goesOn)
        {
            Show(match, verdict.Best);
        }
        // What has just been said of them may say more: by what they have won.
        if (!goesOn || !match.Banner.HasText)
        {
            Say(match, verdict.words);
        }
        if (ins is { } triumph)
        {
            CloseUp.ins?.Stay();
            EffectsLoader.ins?.LoadBattle("Effects_gameover", parent: triumph.transform);
        }
    }

    protected override void Awake()
    {
        base.Awake();
        LevelSequence.CountDownBegins += GrowLoud;
        GameMgr.GameHasStartEvent += End;
    }

    protected override void LateUpdate()
    {
        var isNear = IsNear;
        foreach (var fighter in _match.characterAllList)
        {
            fighter.Alive()?.MiscSet.Alive()?.IsSilent = isNear || !_isOver && _winners.Contains(fighter);
        }
    }

    protected override void OnDestroy()
    {
        LevelSequence.CountDownBegins -= GrowLoud;
        GameMgr.GameHasStartEvent -= End;
        _match.characterAllList.ForEach(static fighter => fighter.Alive()?.MiscSet.Alive()?.IsSilent = false);
        foreach (var winner in _winners)
        {
            SetCrown(winner, false);
        }
        CloseUp.ins?.Leave();
        base.OnDestroy();
    }

    public static string WordsFor(IReadOnlyList<PlayerRootScript> winners)
    {
        var (first, players) = (winners[0], GameMgr.ins!.Players);
        if (MatchTicket.Played.HasTeams)
        {
            var isOurs = players.IsOurs(first);
            if (players.Own == null)
            {
                return Language.Say(isOurs ? "Blue wins" : "Red wins");
            }
            return Language.Say(isOurs ? "己方获得胜利" : "敌方获得胜利");
        }
        return Language.Say("{0}获得胜利", $"<color=#{ColorUtility.ToHtmlStringRGB(NameColors.Worn(first))}>{first.info.base_info_name}</color>");
    }

    /// <summary>In a race those who have arrived stand beside the usual place of big words.</summary>
    private static void Say(GameMgr match, string words) => match.Banner.Show(words, isBelow: match.Rules.Race is not null);

    /// <summary>On their way to the next level they don't cheer any more.</summary>
    private bool IsFor(List<PlayerRootScript> winners) =>
        _winners.Count == winners.Count && _winners.TrueForAll(winner => winner != null && winner.IsCheered && winners.Contains(winner));

    private void Begin(float seconds)
    {
        var place = PlaceOfHonour(_winners[0]);
        for (var i = 0; i < _winners.Count; i++)
        {
            var winner = _winners[i];
            if (winner.info.isNotAlive)
            {
                winner.health.Revive();
            }
            // Nobody sees them well through a bubble.
            Protection.Remove(winner);
            winner.playerDefence.Over();
            var aside = (i - (_winners.Count - 1) / 2f) * Apart;
            SetCrown(winner, true);
            Cheering.Begin(winner, place + new Vector3(0, 0, aside));
        }
        transform.position = new Vector3(Cheering.Front, place.y + MiddleHeight, place.z);
        EffectsLoader.ins?.LoadBattle("Effects_king", parent: transform);
        CloseUp.ins?.Show(place, seconds);
    }

    private static void SetCrown(PlayerRootScript winner, bool isCheered) =>
        winner.Alive()?.GetComponentInChildren<KingHead>(true)?.SetCheered(isCheered);

    private void GrowLoud() => _isOver = true;

    /// <summary>Who has won the last level wears its crown in this one.</summary>
    private void End(bool hasBegun)
    {
        if (hasBegun)
        {
            Destroy(gameObject);
        }
    }

    /// <summary>Where the winner stands, or the podium of a race. Nobody is cheered in an abyss.</summary>
    private Vector3 PlaceOfHonour(PlayerRootScript winner)
    {
        if (SyncMapObjectParkourFinalPoint.ins?.podium is { } podium)
        {
            return podium.position;
        }
        var (ground, here) = (winner.info.ground.point, winner.hipRig.position);
        if (winner.info.isNotAlive || (ground - here).magnitude > Reach || ground.y - here.y > Fall
            || here.y < _match.edgebox_gaming.Edges?.Down + OverEdge)
        {
            var starts = Enumerable.Range(1, StartPlaces.DrawnCount).Select(seat => _match.topSceneLevelInfo?.StartPointOf(seat)).OfType<Vector3>();
            return starts.DefaultIfEmpty(here).MinBy(start => (start - here).sqrMagnitude) with { x = 0 } + Vector3.down * StartPlaces.Height;
        }
        // They may have touched a wall last.
        return new Vector3(0, Math.Min(ground.y, here.y), ground.z);
    }
}
