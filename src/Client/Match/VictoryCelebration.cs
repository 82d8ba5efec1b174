using Client.Cameras;
using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Player;

namespace Client.Match;

/// <summary>
/// The celebration of winners, the same in all modes: they jump with raised arms and a crown in front of a halo, everything else becomes dark and silent, and
/// the camera zooms in. It ends when the next level begins, or with the match.
/// </summary>
public sealed class VictoryCelebration : SceneSingleton<VictoryCelebration>
{
    /// <summary>The distance between two of several winners.</summary>
    private const float WinnerSpacing = 1.5f;

    /// <summary>Winners who are farther from their last ground than this are moved to a start point.</summary>
    private const float MaxGroundDistance = 9;

    /// <summary>Winners who are so far below their last ground are falling, and are moved there, too.</summary>
    private const float MaxFallDepth = 2;

    /// <summary>Winners who are so near to the field's lower edge lie on it. Their own client lets them die there, others wait for its message.</summary>
    private const float EdgeMargin = 4;

    /// <summary>From the feet to the middle of a figure with raised arms.</summary>
    private const float MiddleHeight = 1.1f;

    private readonly List<PlayerRootScript> _winners = [];
    private GameMgr _match = null!;
    private bool _isOver;

    /// <summary>The close-up is still shown; later only the crowns are left.</summary>
    private static bool IsNear => CloseUp.ins is { IsActive: true };

    /// <param name="seconds">Real seconds of the close-up.</param>
    public static void Show(GameMgr match, IEnumerable<PlayerRootScript> winners, float seconds = FinalMoment.Duration)
    {
        Dismiss();
        var victoryCelebration = new GameObject(nameof(VictoryCelebration)).AddComponent<VictoryCelebration>();
        victoryCelebration._match = match;
        // In the order of their positions, so that nobody crosses anybody on the way.
        victoryCelebration._winners.AddRange(winners.OrderBy(static winner => winner.hipRig.position.z));
        victoryCelebration.Play(seconds);
    }

    /// <summary>Ends the celebration, and moves the winners back into the level.</summary>
    public static void Dismiss()
    {
        if (ins.Alive() is not { } victoryCelebration)
        {
            return;
        }
        foreach (var winner in victoryCelebration._winners)
        {
            if (winner != null && winner.IsCheered)
            {
                DestroyImmediate(winner.GetComponent<Cheering>());
                winner.MoveHipTo(winner.hipRig.position with { x = 0 });
            }
        }
        DestroyImmediate(victoryCelebration.gameObject);
    }

    /// <summary>The same with a text.</summary>
    public static void Announce(GameMgr match, IReadOnlyList<PlayerRootScript> winners)
    {
        Show(match, winners);
        ShowText(match, GetText(winners));
    }

    /// <summary>Whether the fighter has won the last level. While its winners are cheered, it isn't counted among their levels yet.</summary>
    public static bool IsLevelWinner(PlayerRootScript fighter) =>
        ins.Alive() is { } victoryCelebration ? victoryCelebration._winners.Contains(fighter) : fighter.info.king_ids_num > 0;

    /// <summary>True if these winners are already being cheered.</summary>
    internal static bool IsCelebrating(List<PlayerRootScript> winners) => ins?.IsFor(winners) == true;

    /// <summary>Called when the match is over: its winners are cheered. If they have also decided the last level, their celebration goes on.</summary>
    public static void CelebrateMatch(GameMgr match)
    {
        var verdict = Verdict.Determine(match);
        var goesOn = IsCelebrating(verdict.Winners);
        if (verdict.Winners.Count > 0 && !goesOn)
        {
            Show(match, verdict.Winners);
        }
        // The text that is already shown may say more: what they have won by.
        if (!goesOn || !match.Banner.HasText)
        {
            ShowText(match, verdict.words);
        }
        if (ins is { } victoryCelebration)
        {
            CloseUp.ins?.Stay();
            EffectsLoader.ins?.LoadBattle("Effects_gameover", parent: victoryCelebration.transform);
        }
    }

    protected override void Awake()
    {
        base.Awake();
        LevelSequence.CountdownStarted += EndCloseUp;
        GameMgr.GameHasStartEvent += End;
    }

    protected override void LateUpdate()
    {
        var isNear = IsNear;
        foreach (var fighter in _match.characterAllList)
        {
            fighter.Alive()?.MiscSet.Alive()?.ShowsOnlyCrown = isNear || !_isOver && _winners.Contains(fighter);
        }
    }

    protected override void OnDestroy()
    {
        LevelSequence.CountdownStarted -= EndCloseUp;
        GameMgr.GameHasStartEvent -= End;
        _match.characterAllList.ForEach(static fighter => fighter.Alive()?.MiscSet.Alive()?.ShowsOnlyCrown = false);
        foreach (var winner in _winners)
        {
            SetCrown(winner, false);
        }
        CloseUp.ins?.Leave();
        base.OnDestroy();
    }

    /// <param name="ofMatch">False if they have only won a level.</param>
    public static string GetText(IReadOnlyList<PlayerRootScript> winners, bool ofMatch = false)
    {
        var (first, players) = (winners[0], GameMgr.ins!.Players);
        if (MatchSetup.CurrentMode.HasTeams)
        {
            return Language.Translate((players.LocalFighter == null, players.IsInLocalTeam(first), ofMatch) switch
            {
                (true, true, false) => "Blue wins",
                (true, true, true) => "Blue wins the match",
                (true, false, false) => "Red wins",
                (true, false, true) => "Red wins the match",
                (false, true, false) => "己方获得胜利",
                (false, true, true) => "Your team wins the match",
                (false, false, false) => "敌方获得胜利",
                (false, false, true) => "The others win the match",
            });
        }
        return Language.Translate(ofMatch ? "{0} is the king" : "{0}获得胜利",
            $"<color=#{ColorUtility.ToHtmlStringRGB(NameColors.GetFighterColor(first))}>{first.info.base_info_name}</color>");
    }

    /// <summary>In a race the table of finishers is beside the usual place of large texts.</summary>
    private static void ShowText(GameMgr match, string text) => match.Banner.Show(text, isBelow: match.Rules.Race is not null);

    /// <summary>False when the winners are on their way to the next level, since their celebration is over then.</summary>
    private bool IsFor(List<PlayerRootScript> winners) =>
        _winners.Count == winners.Count && _winners.TrueForAll(winner => winner != null && winner.IsCheered && winners.Contains(winner));

    private void Play(float seconds)
    {
        var position = GetPodiumPosition(_winners[0]);
        for (var i = 0; i < _winners.Count; i++)
        {
            var winner = _winners[i];
            if (winner.info.isNotAlive)
            {
                winner.health.Revive();
            }
            // Nobody sees them well through a bubble.
            SpawnProtection.Remove(winner);
            winner.playerDefence.Over();
            var aside = (i - (_winners.Count - 1) / 2f) * WinnerSpacing;
            SetCrown(winner, true);
            Cheering.StartCheering(winner, position + new Vector3(0, 0, aside));
        }
        transform.position = new Vector3(Cheering.FrontX, position.y + MiddleHeight, position.z);
        EffectsLoader.ins?.LoadBattle("Effects_king", parent: transform);
        CloseUp.ins?.Show(position, seconds);
    }

    private static void SetCrown(PlayerRootScript winner, bool isCheered) =>
        winner.Alive()?.GetComponentInChildren<KingHead>(true)?.SetCheered(isCheered);

    private void EndCloseUp() => _isOver = true;

    /// <summary>Ends the celebration when the next level begins, in which the winner wears the crown.</summary>
    private void End(bool hasBegun)
    {
        if (hasBegun)
        {
            Destroy(gameObject);
        }
    }

    /// <summary>Where the winner stands, or the podium of a race, but never over an abyss.</summary>
    private Vector3 GetPodiumPosition(PlayerRootScript winner)
    {
        if (SyncMapObjectParkourFinalPoint.ins?.podium is { } podium)
        {
            return podium.position;
        }
        var (ground, here) = (winner.info.ground.point, winner.hipRig.position);
        if (winner.info.isNotAlive || (ground - here).magnitude > MaxGroundDistance || ground.y - here.y > MaxFallDepth
            || here.y < _match.edgebox_gaming.Edges?.Down + EdgeMargin)
        {
            var starts = Enumerable.Range(1, StartPositions.MapPointCount).Select(seat => _match.topSceneLevelInfo?.FindStartPoint(seat)).OfType<Vector3>();
            return starts.DefaultIfEmpty(here).MinBy(start => (start - here).sqrMagnitude) with { x = 0 } + Vector3.down * StartPositions.Height;
        }
        // The winner may have touched a wall last.
        return new Vector3(0, Math.Min(ground.y, here.y), ground.z);
    }
}
