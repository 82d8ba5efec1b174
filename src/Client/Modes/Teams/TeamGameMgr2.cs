using System.Collections;
using Client.Ai;
using Client.Data;
using Client.Match;
using Client.Multiplayer;
using Client.Player;

namespace Client.Modes;

/// <summary>
/// The rules of fights two by two. A level is won when nobody of the other team is alive. Until then dead fighters leave a soul, a limited number of times, and
/// are revived when their teammate fetches it.
/// </summary>
public sealed class TeamGameMgr2 : AGameMgr, IModeRules
{
    private const float MaxArrivalWait = 10;
    private const int TeamSize = 2;

    private readonly LevelReports _reports = new();
    private bool _hasStarted;

    public TeamGameMgr2() => Souls = new Souls(this);

    /// <summary>How many more deaths of the local player can leave a soul in this level.</summary>
    public int RevivalsLeft { get; private set; } = StaticData.TeamReliveMaxCount;

    internal Souls Souls { get; }

    ISouls IModeRules.Souls => Souls;

    private static GameMgr Match => GameMgr.ins!;

    public bool CanBeRevived(PlayerRootScript fighter) => Souls.GetSoul(fighter) is not null;

    public void OnDeath(PlayerRootScript victim, bool hasLeft)
    {
        if (PlayerRootScript.IsSelf(victim) && RevivalsLeft > 0)
        {
            RevivalsLeft--;
            NotifyRevivals();
        }
        if (!hasLeft && GetTeamMember(victim) is { info.isNotAlive: false })
        {
            Souls.Spawn(victim);
        }
    }

    public void OnDeathCounted(PlayerRootScript victim, PlayerRootScript? killer, bool hasLeft)
    {
        victim.info.king_ids_num = 0;
        victim.info.SyncKingType();
    }

    public void EndLevelIfOver()
    {
        if (!(IsInPlay(1) && IsInPlay(2)))
        {
            Decide();
        }
    }

    public void OnLevelStarted() => _reports.Start();

    public void OnMatchEnded() => _reports.End();

    /// <summary>Ends the match when a whole team has left.</summary>
    public void OnPlayerLeaving(PlayerRootScript fighter)
    {
        if (!Match.IsInLobby && GetTeamMember(fighter) is null)
        {
            Match.Clock.RequestEnd();
        }
    }

    void ISnapshotPart.WriteTo(MMStream to) => Souls.WriteTo(to);

    void ISnapshotPart.ReadFrom(MMStream from) => Souls.ReadFrom(from);

    internal void Fetch(EvilSphere soul) => Souls.Fetch(soul.id);

    internal void Remove(EvilSphere soul) => Souls.Remove(soul.id);

    /// <summary>Revives the owner of a fetched soul.</summary>
    internal void ExecTeamMemebrRelive(EvilSphere soul)
    {
        if (soul.Owner.Alive() is { } fighter && Match.IsUndecided)
        {
            RelivePlayer2(fighter, soul.transform.position);
        }
    }

    protected override void Awake()
    {
        Match.Rules = this;
        GameMgr.GameHasStartEvent += ChangeSceneMM;
    }

    protected override void Update() => Souls.Run();

    protected override void OnDestroy() => GameMgr.GameHasStartEvent -= ChangeSceneMM;

    /// <summary>A coroutine that notifies the scripts of missing opponents, and ends the match if a whole team is missing.</summary>
    private IEnumerator CheckTeams()
    {
        yield return new WaitForSecondsRealtime(MaxArrivalWait);
        if (PlayerRootScript.self is { } self
            && Match.characterAllList.Count(fighter => fighter != null && !self.IsSameTeam(fighter)) is < TeamSize and var rivals)
        {
            Base.Events.ins.FireLua("uib", rivals == 0 ? "PlayerEscapeAll2v2" : "PlayerEscape2v2");
        }
        if (Match.characterAllList.FirstOrDefault(static fighter => fighter != null) is { } first
            && Match.characterAllList.TrueForAll(fighter => fighter == first || first.IsSameTeam(fighter)))
        {
            Match.Clock.RequestEnd();
        }
    }

    /// <summary>Whether anybody of a team is alive, or about to be revived: the order in which two messages arrive mustn't make a difference.</summary>
    private bool IsInPlay(int team) =>
        Match.characterAllList.Exists(fighter => fighter != null && fighter.GetTeamId() == team && (!fighter.info.isNotAlive || Souls.IsBeingRevived(fighter)));

    private void Decide()
    {
        Match.Announcer.OnLevelEnded();
        _reports.End();
        var winners = Match.Players.Alive.FindAll(static fighter => fighter != null);
        foreach (var fighter in winners)
        {
            var before = fighter.info.score;
            Match.Score.AwardLevelPoints(fighter.info);
            fighter.info.king_ids_num++;
            fighter.info.king_ids_num_total++;
            fighter.info.SyncKingType();
            Base.Events.ins.FireLua("uib", "PlayeWin2V2", fighter.info.uuid, fighter.info.base_info_name,
                Match.Players.LocalFighter?.IsSameTeam(fighter) == true, fighter.info.score - before);
        }
        if (winners.Count > 0)
        {
            // The dead teammate has also won.
            Match.Players.Infos.FindAll(info => info.controller.IsSameTeam(winners[0])).ForEach(static info => info.win_level_count++);
            VictoryCelebration.Announce(Match, winners);
            AIManager.Win(winners[0].GetTeamId());
        }
        Match.Levels.RequestNext(kingId: 0);
    }

    /// <summary>Called when a level ends or begins: removes all souls, and allows everybody the full number of revivals again.</summary>
    private void ChangeSceneMM(bool begins)
    {
        if (!_hasStarted)
        {
            _hasStarted = true;
            StartCoroutine(CheckTeams());
        }
        Souls.Clear();
        RevivalsLeft = StaticData.TeamReliveMaxCount;
        NotifyRevivals();
    }

    private void NotifyRevivals() => Base.Events.ins.FireLua("uib", "TeamGameMge2HPChange", RevivalsLeft);
}
