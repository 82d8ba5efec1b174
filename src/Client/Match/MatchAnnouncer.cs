using Client.Data;
using Client.Maps;
using Client.Player;
using Client.Presentation;

namespace Client.Match;

/// <summary>Plays the announcer's comments on the course of a match.</summary>
internal sealed class MatchAnnouncer
{
    private const float TwoLeftDelay = 10;
    private const float LongLevelSeconds = 20;
    private const int FinalPhaseSeconds = 30;

    private PlayerRootScript? _leader;
    private float _twoLeftTimer = -1;

    /// <summary>Seconds since the level started.</summary>
    public float LevelTime { get; private set; }

    private bool _hasFirstKillPlayed;

    public void OnLevelStarted() => (LevelTime, _twoLeftTimer) = (0, -1);

    public void OnLevelEnded() => _twoLeftTimer = -1;

    /// <summary>Called when a death leaves two fighters. If there are still two after a while, the announcer comments on that, except in races.</summary>
    public void OnTwoLeft() => _twoLeftTimer = TwoLeftDelay;

    public void OnKill()
    {
        if (!_hasFirstKillPlayed)
        {
            _hasFirstKillPlayed = true;
            AudioEffectMgr.ins?.PostAudioEvent(AudioEvents.firstBlood);
        }
    }

    /// <summary>Late in a match between teams, the announcer comments when another player takes the lead.</summary>
    public void OnScoresChanged(GameMgr match)
    {
        if (!MatchSetup.CurrentMode.HasTeams)
        {
            return;
        }
        var (before, now) = (_leader, match.Players.ByScore.FirstOrDefault());
        if (before != null && now != null && now.info.score <= before.info.score)
        {
            return;
        }
        _leader = now;
        if (before != null && now != null && GameMgr.MapMode == MapGameMode.Normal
            && match.Clock is { Duration: > 0, Remaining: <= FinalPhaseSeconds } && !match.IsInLobby && !match.has_run_game_round_over)
        {
            AudioEffectMgr.ins?.PostAudioEvent(AudioEvents.exceed);
        }
    }

    public void Run(GameMgr match)
    {
        var before = LevelTime;
        LevelTime += Time.deltaTime;
        if (match.topSceneLevelInfo is not { mode: not MapGameMode.Parkour })
        {
            // In a race runners are revived, so that the number of living ones means nothing.
            return;
        }
        var alive = match.characterWhoIsNotDeath.Count;
        if (_twoLeftTimer > 0)
        {
            _twoLeftTimer -= Time.deltaTime;
            if (_twoLeftTimer <= 0 && alive == 2)
            {
                AudioEffectMgr.ins?.PostAudioEvent(AudioEvents.leftTow);
            }
        }
        if (before < LongLevelSeconds && LevelTime >= LongLevelSeconds && alive is (3 or 4))
        {
            AudioEffectMgr.ins?.PostAudioEvent(alive == 3 ? AudioEvents.roundTime3 : AudioEvents.roundTime4);
        }
    }
}
