using Client.Player;
using Client.Presentation;

namespace Client.Match;

/// <summary>What kills and crowns are worth in a match.</summary>
internal sealed class MatchScore(GameMgr match) : IScoreRules
{
    public bool IsPlaying => match.GameHasStartForMap;

    public bool HasCrowns => !GameMgr.Played.IsLesson;

    public bool HasTeams => GameMgr.Played.HasTeams;

    public int? Lives => match.Rules.Lives;

    public int KillGotScore => match.Ticket.Fight?.KillGotScore ?? 1;

    public int KingGotScore => match.Ticket.Fight?.KingGotScore ?? 3;

    public IReadOnlyList<PlayerRootScript> Characters => match.characterAllList;

    public void KillCounted(PlayerInfo killer, PlayerRootScript victim)
    {
        if (killer.continue_kill_num is 2 or 3)
        {
            AudioEffectMgr.ins?.PostAudioEvent(killer.continue_kill_num == 2 ? AudioEvents.doubleKill : AudioEvents.tripleKill);
            match.mapStatistic?.NoteStreak();
        }
        if (PlayerRootScript.IsSelf(killer.controller))
        {
            KillRewards.Give(killer);
        }
    }

    public void TeamScored(TeamKeeper team, int points)
    {
        if (!HasTeams)
        {
            return;
        }
        match.team1Score += team.id == 1 ? points : 0;
        match.team2Score += team.id == 2 ? points : 0;
    }

    public void CrownWon(PlayerInfo info) => AudioEffectMgr.ins?.PostAudioEvent(AudioEvents.king);

    public void ScoresChanged() => match.Ranks.Sync();
}
