using System.Collections;
using Client.Core;
using Client.Data;
using Client.Maps;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;

namespace Client.Match;

/// <summary>Counts deaths, and decides who gets the credit for them. The game mode decides the other consequences.</summary>
internal sealed class KillAttribution(GameMgr match)
{
    /// <summary>Real seconds after the last death within which the host's message about the level should arrive.</summary>
    private const float HostMessageTimeout = 0.4f;

    private bool _isReplaying;

    /// <summary>Runs after a death, until it is certain whether the level is over.</summary>
    private Coroutine? _pendingDecision;

    /// <summary>
    /// Whether other clients already play the level that this one still loads. Deaths count then: the host has sent its snapshot of the match, and won't
    /// repeat them.
    /// </summary>
    private static bool IsLoadingRunningLevel => MultiPlayerMgr.ins?.LateJoin is { AwaitsLevel: true, AwaitsSnapshot: false };

    /// <summary>Applies the deaths that a snapshot reports, without counting them.</summary>
    public void ReplayDeaths(Action applyDeaths)
    {
        _isReplaying = true;
        try
        {
            applyDeaths();
        }
        finally
        {
            _isReplaying = false;
        }
    }

    /// <param name="hasLeft">Whether the player has left for good.</param>
    public void HandleDeath(PlayerRootScript victim, bool hasLeft)
    {
        // KillLocking is true during a level change.
        if (match.has_run_game_round_over || match.KillLocking && !IsLoadingRunningLevel || _isReplaying)
        {
            return;
        }
        match.Players.Alive.Remove(victim);
        if (match.Room is null)
        {
            HandleDeathWithoutRoom(victim);
            return;
        }
        if (PlayerRootScript.IsSelf(victim) && MatchSetup.CurrentMode.Hearts == 0)
        {
            Base.Events.ins.FireLua("ui", "BattleMapComment_TriggerShow", "playerDie");
        }
        match.Rules.OnDeath(victim, hasLeft);
        var killer = FindAndRewardKiller(victim);
        if (!hasLeft)
        {
            match.mapStatistic?.RecordDeath(killer != null, match.Announcer.LevelTime);
        }
        match.Score.RecordDeath(victim.info);
        if (match.Players.Alive.Count == 2)
        {
            match.Announcer.OnTwoLeft();
        }
        match.Rules.OnDeathCounted(victim, killer, hasLeft);
        victim.lastTakeDamager = null;
        match.StopCoroutine(_pendingDecision);
        _pendingDecision = match.StartCoroutine(EndLevelAfterOtherDeaths());
    }

    /// <summary>Called when all deaths that count for the level are known.</summary>
    public void EndLevelIfOver()
    {
        if (_pendingDecision is null)
        {
            return;
        }
        match.StopCoroutine(_pendingDecision);
        _pendingDecision = null;
        if (match.IsUndecided)
        {
            match.Rules.EndLevelIfOver();
        }
    }

    /// <summary>Gives the winner of a level their points, and starts the celebration.</summary>
    public void AwardLevel(PlayerRootScript? king)
    {
        if (king == null)
        {
            return;
        }
        var before = king.info.score;
        match.Score.AwardLevelPoints(king.info);
        Base.Events.ins.FireLua("uib", "PlayerKingScore", king.info.uuid, king.info.base_info_name, king.info.score - before);
        VictoryCelebration.Announce(match, [king]);
    }

    /// <summary>
    /// Handles a death in a match without a room, where points decide nothing: the last one standing is celebrated, and the scene decides how it goes on.
    /// In races and wide levels dead fighters are revived instead.
    /// </summary>
    private void HandleDeathWithoutRoom(PlayerRootScript victim)
    {
        if (match.topSceneLevelInfo is { mode: MapGameMode.Parkour } or { CurrentSerializeMap.map_expansion: not null })
        {
            CheckpointRespawn.ScheduleRespawn(match, victim);
            return;
        }
        if (victim.lastTakeDamager.Alive() is { } killer)
        {
            match.Score.RecordKill(killer.info, victim);
        }
        FinalMoment.Show(match);
        if (match.Players.Alive is [var winner])
        {
            match.Score.AwardLevelPoints(winner.info);
            VictoryCelebration.Announce(match, [winner]);
        }
        else
        {
            match.Banner.Show(Language.Translate(ConfigLoader.ins?.GetConfig<ConfigRoundText>()?.Gen() ?? ""));
        }
        match.ext.Alive()?.OnIsNetworkFalseKillPlayerDone();
    }

    /// <summary>
    /// Waits for other deaths: if the last fighters die at the same time, nobody wins the level. The host knows all deaths after one physics step. On other
    /// clients the messages about them arrive over several frames, followed by the next level.
    /// </summary>
    private IEnumerator EndLevelAfterOtherDeaths()
    {
        yield return new WaitForFixedUpdate();
        if (!IBattleConnection.Live.IsHost)
        {
            yield return new WaitForSecondsRealtime(HostMessageTimeout);
        }
        EndLevelIfOver();
    }

    /// <summary>Gives the points for a death, and returns the killer; null if nobody else has hurt the victim recently.</summary>
    private PlayerRootScript? FindAndRewardKiller(PlayerRootScript victim)
    {
        var killer = victim.lastTakeDamager;
        if (killer != null && killer != victim)
        {
            ShowEliminationEffect(victim);
            if (match.Score.RecordKill(killer.info, victim) is { } gain)
            {
                NotifyKill(killer, victim, gain + match.Rules.AddKillBonus(victim, killer));
                match.Announcer.OnKill();
                return killer;
            }
        }
        NotifyKill(null, victim, match.Score.AwardPointsForCrownToOpponents(victim));
        return null;
    }

    /// <summary>Shows everybody that this fighter is out.</summary>
    private static void ShowEliminationEffect(PlayerRootScript victim)
    {
        var burst = OneShotEffect.Show(
            EffectsLoader.ins?.LoadBattle("Effects_headshot", instantiate: false), victim.torsoTransform.position + Vector3.up, Quaternion.identity);
        if (burst?.GetComponentInChildren<ParticleSystem>() is { } stars)
        {
            stars.startColor = victim.info.myEffectColor;
        }
    }

    private static void NotifyKill(PlayerRootScript? killer, PlayerRootScript victim, int gain)
    {
        var (info, isTeammate) = (victim.info, GameMgr.ins?.Players.LocalFighter?.IsSameTeam(victim) == true);
        // In races and in modes with hearts, the points for kills decide nothing.
        gain = MatchSetup.CurrentMode.IsRace || MatchSetup.CurrentMode.Hearts > 0 ? 0 : gain;
        if (killer == null && MatchSetup.CurrentMode.HasTeams)
        {
            Base.Events.ins.FireLua("uib", "PlayeDie2V2", info.uuid, info.base_info_name, isTeammate, gain);
            return;
        }
        if (killer != null)
        {
            IBots.Live?.OnKill(victim, killer);
        }
        if (killer?.IsSameTeam(victim) == true)
        {
            Base.Events.ins.FireLua("uib", "PlayeWasKillTeam2V2SameTeam",
                killer.info.uuid, killer.info.base_info_name, info.uuid, info.base_info_name, isTeammate, gain);
            return;
        }
        if (MatchSetup.CurrentMode.IsDuel)
        {
            // In duels, scripts learn about deaths from the lost hearts instead. This event is only for the game's own notice.
            Base.Events.ins.FireLua("Battle", "DUEL_FALL", killer?.info.base_info_name, info.base_info_name);
        }
        else
        {
            object?[] points = MatchSetup.CurrentMode.Hearts > 0 ? [] : [gain];
            Base.Events.ins.FireLua("uib", "PlayeWasKill", [killer?.info.uuid, killer?.info.base_info_name, info.uuid, info.base_info_name, .. points]);
        }
        if (gain > 0 && killer != null && PlayerRootScript.IsSelf(killer))
        {
            victim.info.ShowDeathScore(gain);
        }
    }
}
