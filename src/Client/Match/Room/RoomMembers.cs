using Client.Core;
using Client.Data;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;
using Wire.Battle;

namespace Client.Match;

/// <summary>
/// The players in the room. Latecomers to a running level get their fighters with the next one; their profiles are kept until then.
/// </summary>
public sealed class RoomMembers
{
    /// <summary>Minimum real seconds between two changes of a player's outfit.</summary>
    private const float OutfitChangeInterval = 1;

    /// <summary>
    /// The height at which the fighters wait for their first level. At a greater height the cameras would zoom out, and show the lower end of the level's
    /// scenery.
    /// </summary>
    private const float WaitingHeight = 6;

    private readonly List<Member> _all = [];

    /// <summary>Whether the local player has come too late for the current level, and watches it.</summary>
    public bool IsWatching { get; private set; }

    /// <summary>The local player's seat; 0 before the server has assigned one.</summary>
    public int OwnSeat { get; private set; }

    /// <summary>Whether there are players who get their fighters with the next level.</summary>
    public bool HasWaitingLatecomers => _all.Exists(static member => member.PendingFighter is not null);

    /// <summary>Whether a bot controls the local player's fighter, because the player only wants to watch.</summary>
    public bool IsSelfBot { get; set; }

    private static GameMgr? Match => GameMgr.ins;

    private static MultiPlayerMgr Registry => MultiPlayerMgr.ins!;

    /// <summary>Called when the server has accepted the local player.</summary>
    public void OnJoined(JoinReply reply)
    {
        OwnSeat = reply.Id;
        foreach (var member in reply.Others)
        {
            AddMember(member.Id, member.Uuid, member.Color);
        }
        AddMember(reply.Id, StaticData.luuid, StaticData.colorId);
        if (Match is not { } match)
        {
            return;
        }
        if (reply.LevelIndex == 0)
        {
            CreateMissingFighters();
        }
        else
        {
            // The others are already fighting. Latecomers get fighters with the next level. If a bot has replaced the local player meanwhile, the server
            // reports them as having left, and OnPlayerLeft creates their fighter.
            CreateMissingFighters(pending => Array.Exists(reply.Others, other => other.Id == pending.id && other.HasFighter));
            match.JoinRunningMatch(new LoadMapInfo(reply.LevelIndex, reply.KingId, reply.CustomMapId, reply.LevelNumber));
            IsWatching = true;
        }
        SendProfile();
    }

    public void OnPlayerEntered(PlayerEntered entered)
    {
        AddMember(entered.Id, entered.Uuid, entered.Color);
        var isInLobby = Match is { IsInLobby: true };
        // A player who still controls a fighter isn't new: they only took longer to load the level.
        var isNew = Registry.GetSyncPlayer(entered.Id) is not { } known || known.GetComponent<PlayerRootScript>() is { IsAI: true };
        if (isNew && MatchSetup.CurrentMode is { HasTeams: false } mode && (isInLobby || !mode.IsRace))
        {
            GetOrAddMember(entered.Id).IsNewcomer = true;
        }
        if (isInLobby)
        {
            CreateMissingFighters();
        }
        if (Match is { } match)
        {
            match.CustomRoom.OnMembersChanged(hasJoined: true);
            MatchSnapshot.Send(match);
        }
        SendProfile();
    }

    /// <summary>
    /// Called when a player has left. Some modes let a bot replace them once the match has begun, and their points stay. Also called for the local player
    /// after a reconnection, if a bot has replaced them.
    /// </summary>
    public void OnPlayerLeft(int seat)
    {
        if (seat == OwnSeat)
        {
            // The local player has reconnected. Until the next level their fighter remains a bot, which the host runs.
            GetOrAddMember(seat).Profile = Profiles.CreateOwn(seat);
            Create(new() { id = seat, uuid = StaticData.luuid, colorId = StaticData.colorId });
            LetBotTakeControl(Registry.GetSyncPlayer(seat)?.GetComponent<PlayerRootScript>());
            return;
        }
        var member = GetOrAddMember(seat);
        _all.Remove(member);
        if (Match is not { has_run_game_round_over: false } match)
        {
            return;
        }
        var player = Registry.GetSyncPlayer(seat);
        if (player != null && player.GetComponent<PlayerRootScript>() is { } fighter)
        {
            if (!match.IsInLobby && MatchSetup.CurrentMode.BotsReplaceLeavers)
            {
                // The fighter and the player's data stay. Scripts get a different event than for a player who is gone for good.
                (member.PendingFighter, member.IsNewcomer) = (null, false);
                _all.Add(member);
                NotifyLeft("Battle", "BOT_TAKES_OVER", fighter.info.base_info_name);
                LetBotTakeControl(fighter);
                return;
            }
            match.RemoveCharacter(fighter);
            Registry.RemoveSyncPlayer(player);
            NotifyLeft("uib", "PlayerLeaveRoom", fighter.info.base_info_name);
            Object.Destroy(fighter.gameObject);
            match.CustomRoom.OnMembersChanged(hasJoined: false);
            if (match.IsInLobby || MatchSetup.CurrentMode.IsRace)
            {
                // Not in fights, where the announcer has more important events.
                AudioEffectMgr.ins?.PostAudioEvent(AudioEvents.quitGame);
            }
        }
        else if (member.Profile is { } profile && !MatchSetup.CurrentMode.IsRace)
        {
            // Races don't announce that spectators leave, as they don't announce their arrival.
            NotifyLeft("uib", "PlayerLeaveRoom", profile.Name.Value);
        }
    }

    /// <summary>Called when a player has sent their profile. Players repeat it whenever somebody joins.</summary>
    public void OnProfileReceived(PlayerProfile profile)
    {
        if (profile.Uuid <= 0)
        {
            return;
        }
        var member = GetOrAddMember(profile.Id);
        member.HasPendingProfile |= !Profiles.AreSame(member.Profile, profile);
        member.Profile = profile;
        if (member.IsNewcomer)
        {
            member.IsNewcomer = false;
            Base.Events.ins.FireLua("uib", "PlayerEnterRoom", profile.Name.Value);
        }
    }

    /// <summary>Called when the local player has changed their name.</summary>
    public void OnLocalNameChanged()
    {
        if (Match is { Players.LocalFighter: { } own } match)
        {
            Profiles.ApplyOwn(own.info);
            own.GetComponentInChildren<CharacterMiscSet>(true)?.RefreshMiscSetting();
            match.ScoreNotifier.NotifyAll();
            SendProfile();
        }
    }

    /// <summary>Called once per frame. Dressing a fighter takes long, so this applies one profile at a time, and only the newest one of each player.</summary>
    public void ApplyPendingProfiles()
    {
        if (_all.Find(static member => member.HasPendingProfile && Time.unscaledTime >= member.NextOutfitChangeAt) is not { } member)
        {
            return;
        }
        member.HasPendingProfile = false;
        if (member.Profile is { } profile && Registry.GetSyncPlayer(member.Seat) is { } player && player.GetComponent<PlayerRootScript>() is { } fighter)
        {
            member.NextOutfitChangeAt = Time.unscaledTime + OutfitChangeInterval;
            Profiles.Apply(profile, fighter);
            Profiles.NotifyScripts(fighter.info, profile);
            Match?.Players.AssignColors();
            Match?.ScoreNotifier.NotifyAll();
        }
    }

    public void CreateMissingFighters(Predicate<LazyCreatePlayerInfo>? which = null)
    {
        foreach (var member in _all.ToArray())
        {
            if (member.PendingFighter is { } pending && which?.Invoke(pending) != false)
            {
                member.PendingFighter = null;
                Create(pending);
            }
        }
    }

    private Member GetOrAddMember(int seat)
    {
        if (_all.Find(member => member.Seat == seat) is not { } member)
        {
            _all.Add(member = new(seat));
        }
        return member;
    }

    private void AddMember(int seat, long uuid, byte color)
    {
        var isLocal = seat == OwnSeat;
        GetOrAddMember(seat).PendingFighter = new()
        {
            id = seat, uuid = uuid, colorId = color, isLocal = isLocal, isAIRebot = !isLocal && StaticData.GetAIData(seat) is not null,
        };
    }

    /// <summary>Creates the fighter of a player or a bot (isAIRebot). A player who has reconnected gets their old fighter back from the bot.</summary>
    private void Create(LazyCreatePlayerInfo data)
    {
        if (Registry.GetSyncPlayer(data.id) is { } known)
        {
            var existing = known.GetComponent<PlayerRootScript>()!;
            if (!data.isAIRebot)
            {
                IBots.Live?.ReleaseControl(existing);
            }
            if (data.isLocal)
            {
                TakeControl(existing);
            }
            return;
        }
        if (Match is not { has_run_game_round_over: false } match || CharacterFactory.Create(data.id) is not { } fighter)
        {
            return;
        }
        if (MatchSetup.CurrentMode.HasTeams)
        {
            fighter.gameObject.AddComponent<TeamKeeper>().id = TeamKeeper.GetTeamId(data.id);
        }
        var (member, info) = (GetOrAddMember(data.id), fighter.info);
        info.SetAccount(data.uuid);
        info.color_id = info.base_info_colorId = data.colorId;
        if (data.isLocal)
        {
            if (IsSelfBot)
            {
                info.SetAccount(-data.id);
            }
            else
            {
                TakeControl(fighter);
            }
            Profiles.ApplyOwn(info);
        }
        else if (data.isAIRebot && StaticData.GetAIData(data.id) is { } bot)
        {
            Profiles.Apply(bot, info);
        }
        // This component would later set the player's own color. AssignColors chooses a free one below.
        Object.DestroyImmediate(fighter.GetComponent<PlayerColor>());
        fighter.GetComponentInChildren<CharacterMiscSet>(true)?.RefreshMiscSetting();
        fighter.MoveHipTo(new Vector3(0, WaitingHeight, (data.id - 3) * -2));
        fighter.SetFrozen(true);
        match.Players.All.Add(fighter);
        match.Players.AssignColors();
        if (info.luuid < 0 || data.isAIRebot)
        {
            if (data.isLocal)
            {
                Wardrobe.Dress(fighter, StaticData.s_SkinIds);
            }
            else
            {
                // By untranslated names and in the order of the seats, which are the same on all clients.
                Wardrobe.DressBot(fighter, Enumerable.Range(1, data.id - 1).Select(static seat => StaticData.GetAIData(seat)?.base_info_name).OfType<string>()
                    .Append(StaticData.GetAIData(data.id)?.base_info_name ?? info.base_info_name));
            }
            LetBotTakeControl(fighter);
        }
        else if (member.Profile is { } profile)
        {
            member.HasPendingProfile = false;
            Profiles.Apply(profile, fighter);
        }
        match.ScoreNotifier.NotifyAll();
        Profiles.NotifyScripts(info, data.isLocal ? Profiles.CreateOwn(data.id) : member.Profile);
        if (!data.isLocal)
        {
            match.CustomRoom.FireMemberEvent("GameMgr_PlayerIn", fighter);
        }
    }

    /// <summary>Notifies the scripts that a player has left, unless this client is still joining: it also receives the departures from before.</summary>
    private static void NotifyLeft(string ns, string name, string playerName)
    {
        if (!Registry.LateJoin.AwaitsLevel)
        {
            Base.Events.ins.FireLua(ns, name, playerName);
        }
    }

    /// <summary>Lets a bot control the fighter, unless one already does: a player may lose the connection again before the next level.</summary>
    private static void LetBotTakeControl(PlayerRootScript? fighter)
    {
        if (fighter != null)
        {
            IBots.Live?.TakeControl(fighter);
        }
    }

    private void TakeControl(PlayerRootScript fighter)
    {
        fighter.SetHasControl();
        IBattleConnection.Live.Request(new FighterCreated());
        if (IsWatching)
        {
            IsWatching = false;
            UIPopMsg.ShowHint("已加入游戏");
        }
    }

    private void SendProfile()
    {
        if (OwnSeat > 0)
        {
            IBattleConnection.Live.Send(Profiles.CreateOwn(OwnSeat));
        }
    }

    /// <summary>The data of the player in a seat.</summary>
    private sealed class Member(int seat)
    {
        public int Seat => seat;

        /// <summary>The data of their fighter, until it is created.</summary>
        public LazyCreatePlayerInfo? PendingFighter { get; set; }

        /// <summary>The last profile that they have sent.</summary>
        public PlayerProfile? Profile { get; set; }

        /// <summary>Whether the profile still has to be applied to their fighter.</summary>
        public bool HasPendingProfile { get; set; }

        /// <summary>The earliest time at which the next profile can be applied.</summary>
        public double NextOutfitChangeAt { get; set; }

        /// <summary>Whether the scripts still have to be notified that this player has come.</summary>
        public bool IsNewcomer { get; set; }
    }
}
