using Client.Cameras;
using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Player;

namespace Client.Match;

/// <summary>
/// The celebration of winners: they jump with raised arms and a crown. In the close-up there is a halo behind them, and the rest of the level is dark.
/// It lasts until the next level starts or the scene ends, unless <see cref="Dismiss"/> ends it earlier.
/// </summary>
public sealed class VictoryCelebration : SceneSingleton<VictoryCelebration>
{
    /// <summary>The distance between two winners.</summary>
    private const float WinnerSpacing = 1.5f;

    /// <summary>If the first winner is farther than this from their last ground, the celebration takes place at a start point.</summary>
    private const float MaxGroundDistance = 9;

    /// <summary>A first winner who is more than this below their last ground is falling: the celebration takes place at a start point, too.</summary>
    private const float MaxFallDepth = 2;

    /// <summary>The same goes for a first winner this near to the lower edge of the level. Copies may still count as alive there.</summary>
    private const float EdgeMargin = 4;

    /// <summary>The middle of a figure with raised arms, as a height above its feet.</summary>
    private const float MiddleHeight = 1.1f;

    private readonly List<PlayerRootScript> _winners = [];
    private GameMgr _match = null!;
    private bool _hasCountdownStarted;

    /// <summary>Whether the close-up is still shown.</summary>
    private static bool IsCloseUpActive => CloseUp.ins is { IsActive: true };

    /// <param name="seconds">Real seconds of the close-up.</param>
    public static void Show(GameMgr match, IEnumerable<PlayerRootScript> winners, float seconds = FinalMoment.Duration)
    {
        Dismiss();
        var victoryCelebration = new GameObject(nameof(VictoryCelebration)).AddComponent<VictoryCelebration>();
        victoryCelebration._match = match;
        // In the order of their positions, so that their paths don't cross.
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
            if (winner != null && winner.IsCelebrating)
            {
                DestroyImmediate(winner.GetComponent<Cheering>());
                winner.MoveHipTo(winner.hipRig.position with { x = 0 });
            }
        }
        DestroyImmediate(victoryCelebration.gameObject);
    }

    /// <summary>Shows the celebration with a text.</summary>
    public static void Announce(GameMgr match, IReadOnlyList<PlayerRootScript> winners)
    {
        Show(match, winners);
        ShowText(match, GetText(winners));
    }

    /// <summary>Whether the fighter won the level that ended last. <see cref="PlayerInfo.king_ids_num"/> counts the win only later.</summary>
    public static bool IsLevelWinner(PlayerRootScript fighter) =>
        ins.Alive() is { } victoryCelebration ? victoryCelebration._winners.Contains(fighter) : fighter.info.king_ids_num > 0;

    /// <summary>Whether these winners are already being celebrated.</summary>
    internal static bool IsCelebrating(List<PlayerRootScript> winners) => ins?.IsFor(winners) == true;

    /// <summary>Celebrates the winners of the match when it is over. If they have also won the last level, their celebration goes on.</summary>
    public static void CelebrateMatch(GameMgr match)
    {
        var outcome = MatchOutcome.Determine(match);
        var goesOn = IsCelebrating(outcome.Winners);
        if (outcome.Winners.Count > 0 && !goesOn)
        {
            Show(match, outcome.Winners);
        }
        // The text that is already shown may be more specific, and include the reason for the victory.
        if (!goesOn || !match.Banner.HasTextOverNotices)
        {
            ShowText(match, outcome.words);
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
        LevelSwitcher.CountdownStarted += OnCountdownStarted;
        GameMgr.GameHasStartEvent += OnLevelChanged;
    }

    protected override void LateUpdate()
    {
        var isCloseUp = IsCloseUpActive;
        foreach (var fighter in _match.characterAllList)
        {
            // Hides what is above the heads except for crowns: for all fighters during the close-up, then for the winners until the countdown.
            fighter.Alive()?.MiscSet.Alive()?.ShowsOnlyCrown = isCloseUp || !_hasCountdownStarted && _winners.Contains(fighter);
        }
    }

    protected override void OnDestroy()
    {
        LevelSwitcher.CountdownStarted -= OnCountdownStarted;
        GameMgr.GameHasStartEvent -= OnLevelChanged;
        _match.characterAllList.ForEach(static fighter => fighter.Alive()?.MiscSet.Alive()?.ShowsOnlyCrown = false);
        foreach (var winner in _winners)
        {
            SetCelebrationCrown(winner, false);
        }
        CloseUp.ins?.Leave();
        base.OnDestroy();
    }

    /// <param name="ofMatch">Whether they have won the match, not just a level.</param>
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

    /// <summary>In a race the text is shown below, since the table of finishers is beside the usual position.</summary>
    private static void ShowText(GameMgr match, string text) => match.Banner.Show(text, isAtBottom: match.Rules.Race is not null);

    /// <summary>Whether it celebrates exactly these winners. False when they are on their way to the next level.</summary>
    private bool IsFor(List<PlayerRootScript> winners) =>
        _winners.Count == winners.Count && _winners.TrueForAll(winner => winner != null && winner.IsCelebrating && winners.Contains(winner));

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
            // The bubbles of the spawn protection and the shield would hide the winner.
            SpawnProtection.Remove(winner);
            winner.playerDefence.Over();
            var offset = (i - (_winners.Count - 1) / 2f) * WinnerSpacing;
            SetCelebrationCrown(winner, true);
            Cheering.StartCheering(winner, position + new Vector3(0, 0, offset));
        }
        transform.position = new Vector3(Cheering.FrontX, position.y + MiddleHeight, position.z);
        EffectsLoader.ins?.LoadBattle("Effects_king", parent: transform);
        CloseUp.ins?.Show(position, seconds);
    }

    private static void SetCelebrationCrown(PlayerRootScript winner, bool isCelebrating) =>
        winner.Alive()?.GetComponentInChildren<KingHead>(true)?.SetCelebrating(isCelebrating);

    private void OnCountdownStarted() => _hasCountdownStarted = true;

    /// <summary>Ends the celebration when the next level starts.</summary>
    private void OnLevelChanged(bool hasBegun)
    {
        if (hasBegun)
        {
            Destroy(gameObject);
        }
    }

    /// <summary>
    /// The podium of a race, else the ground below the winner. If the winner is dead, falling or far from that ground, the nearest start point.
    /// </summary>
    private Vector3 GetPodiumPosition(PlayerRootScript winner)
    {
        if (SyncMapObjectParkourFinalPoint.ins?.podium is { } podium)
        {
            return podium.position;
        }
        var (ground, position) = (winner.info.ground.point, winner.hipRig.position);
        if (winner.info.isNotAlive || (ground - position).magnitude > MaxGroundDistance || ground.y - position.y > MaxFallDepth
            || position.y < _match.edgebox_gaming.Edges?.Down + EdgeMargin)
        {
            var starts = Enumerable.Range(1, StartPositions.MapPointCount).Select(seat => _match.topSceneLevelInfo?.FindStartPoint(seat)).OfType<Vector3>();
            return starts.DefaultIfEmpty(position).MinBy(start => (start - position).sqrMagnitude) with { x = 0 } + Vector3.down * StartPositions.Height;
        }
        // The winner's last contact may have been a wall.
        return new Vector3(0, Math.Min(ground.y, position.y), ground.z);
    }
}
