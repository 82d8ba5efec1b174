using Client.Core;
using Client.Data;
using Client.Maps;
using Client.Match;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;

namespace Client.Cameras;

/// <summary>
/// The view of a wide level for a local player who has died, or came too late for it; on the same object as <see cref="BattleCameras"/>. In a free-for-all
/// it shows the other fighters one after another, the one that the player chooses, or the place to which the player drags the view; in teams, the teammate.
/// </summary>
public sealed class SpectatorView : SceneSingleton<SpectatorView>
{
    private const string LuaEventGroup = "Team1WatchBattle";
    private const float DeathViewSeconds = 2;
    private const float SecondsPerFighter = 5;

    private Follow[] _follows = [];

    /// <summary>What the cameras followed before, which is restored afterwards.</summary>
    private Transform?[] _targets = [];

    private FightFraming[] _framings = [];
    private State _state;
    private double _viewStartTime;
    private PlayerRootScript? _watched;
    private int _watchedSeat;

    /// <summary>How many fighters the player has chosen with the camera button, one after another.</summary>
    private int _choiceCount;

    private int _lastCandidateCount;

    private enum State
    {
        Off,
        OwnDeath,
        Cycling,
        Chosen,
        Dragged,
    }

    /// <summary>The view goes by itself from one fighter to the next.</summary>
    public bool NowCameraStatusIsAutomaticChange => _state == State.Cycling;

    /// <summary>True while the local player can only watch, and the level is wide: its map has a <c>map_expansion</c>. Not in duels and races.</summary>
    private static bool IsAvailable =>
        GameMgr.ins is { IsUndecided: true } match && MatchSetup.CurrentMode.Seats > 2
        && match.topSceneLevelInfo is { mode: not MapGameMode.Parkour, CurrentSerializeMap.map_expansion: not null }
        && (IsLatecomer || PlayerRootScript.self is { info.isNotAlive: true } self && !match.Rules.CanBeRevived(self));

    private static bool IsLatecomer => GameMgr.ins is { Members.IsWatching: true };

    /// <summary>Called by the camera button: shows the next fighter, and after the last one all in turn again.</summary>
    public void BtnChangeCameraFollowPlayer()
    {
        if (_state < State.Cycling || FindNext() is not { } next)
        {
            return;
        }
        var candidateCount = GameMgr.ins!.characterAllList.Count(CanBeWatched);
        // One of three fighters has died since the last click.
        if (candidateCount == 2 && _lastCandidateCount == 3 && _choiceCount > 0)
        {
            _choiceCount--;
        }
        _lastCandidateCount = candidateCount;
        if (_choiceCount < candidateCount - 1)
        {
            _choiceCount++;
            _state = State.Chosen;
            ShowFighter(next);
            ShowName();
        }
        else
        {
            StartCycling(next);
            FireLuaEvent("ResetClickCount");
        }
    }

    /// <summary>Called when the player touches the view: now it can be dragged.</summary>
    public void StopAutomaticChangeCamera()
    {
        if (_state >= State.Cycling)
        {
            _state = State.Dragged;
            SetFollowing(false);
        }
    }

    /// <summary>Makes the view stay with the fighter that it shows.</summary>
    public void StopAutomaticChangeCameraAndStillFollow()
    {
        if (_state >= State.Cycling)
        {
            _state = State.Chosen;
            SetFollowing(true);
            ShowName();
        }
    }

    protected override void Update()
    {
        if (!IsAvailable)
        {
            End();
        }
        else if (_state == State.Off)
        {
            (_state, _viewStartTime, _watchedSeat) = (State.OwnDeath, Time.time, GameMgr.ins!.Members.OwnSeat);
        }
        else if (_state == State.OwnDeath)
        {
            if (Time.time - _viewStartTime >= DeathViewSeconds && FindNext() is { } first)
            {
                StartWatching(first);
            }
        }
        else if (_state != State.Dragged)
        {
            UpdateWatched();
        }
        UpdateFraming();
    }

    protected override void FixedUpdate()
    {
        if (_state == State.Dragged || _watched == null || IMatch.Live?.edgebox_gaming.Edges is not { } edges)
        {
            return;
        }
        foreach (var framing in _framings)
        {
            framing.UpdateFollowing(_watched.hipRig.position, edges.Visible);
        }
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        End();
    }

    private static void SetEnabled<T>(Component camera, bool isEnabled) where T : Behaviour
    {
        if (camera.GetComponent<T>() is { } part)
        {
            part.enabled = isEnabled;
        }
    }

    private static void FireLuaEvent(string name, params object?[] args) => Base.Events.ins.FireLua(LuaEventGroup, name, args);

    private static bool CanBeWatched(PlayerRootScript fighter) =>
        fighter != null && !fighter.info.isNotAlive && fighter != PlayerRootScript.self
            && (!MatchSetup.CurrentMode.HasTeams || GameMgr.ins!.Players.LocalFighter?.IsSameTeam(fighter) == true);

    private PlayerRootScript? FindNext() => GameMgr.ins?.Players.FindNext(_watchedSeat, CanBeWatched);

    private void StartWatching(PlayerRootScript first)
    {
        UIMovementUI.TrySetActive(false);
        if (!IsLatecomer)
        {
            UIPopMsg.ShowHint("当前进入观战模式");
        }
        _follows = [.. BattleCameras.ins!.All.Select(static camera => camera.FetchComponent<Follow>())];
        _framings = Array.ConvertAll(_follows, static follow => follow.FetchComponent<FightFraming>());
        _targets = Array.ConvertAll(_follows, static follow => follow.target);
        foreach (var follow in _follows)
        {
            SetEnabled<WildMileeCamera>(follow, false);
            follow.FetchComponent<Team1CameraSlider>().enabled = true;
            follow.Edges = static () => IMatch.Live?.edgebox_gaming.Edges;
        }
        if (!MatchSetup.CurrentMode.HasTeams)
        {
            StartCycling(first);
        }
        else
        {
            _state = State.Chosen;
            ShowFighter(first);
        }
    }

    /// <summary>Shows another fighter when this one has died, or has been in view long enough while they take turns.</summary>
    private void UpdateWatched()
    {
        var isGone = _watched == null || !CanBeWatched(_watched);
        if (!isGone && (_state != State.Cycling || Time.time - _viewStartTime < SecondsPerFighter))
        {
            return;
        }
        if (FindNext() is not { } next)
        {
            End();
            return;
        }
        ShowFighter(next);
        if (_state == State.Chosen && !MatchSetup.CurrentMode.HasTeams)
        {
            ShowName();
        }
    }

    /// <summary>Updated in each frame, or the view would jump when another fighter is shown.</summary>
    private void UpdateFraming()
    {
        for (var i = 0; i < _follows.Length && _watched != null; i++)
        {
            var center = _watched.hipRig.position;
            var offset = _framings[i].KeepAllVisible(center) - center;
            _follows[i].SetOffset(offset.z, offset.y);
        }
    }

    private void StartCycling(PlayerRootScript first)
    {
        (_state, _choiceCount) = (State.Cycling, 0);
        FireLuaEvent("SetBtnCameraStatus", true);
        FireLuaEvent("SetTxtCameraStatus", "自由");
        ShowFighter(first);
    }

    private void ShowFighter(PlayerRootScript fighter)
    {
        (_watched, _watchedSeat, _viewStartTime) = (fighter, fighter.info.id_in_room, Time.time);
        Array.ForEach(_follows, follow => follow.target = fighter.hip.transform);
        SetFollowing(true);
    }

    private void SetFollowing(bool isFollowing) => Array.ForEach(_follows, follow => follow.enabled = isFollowing);

    /// <summary>Stops watching, and restores what the cameras followed before.</summary>
    private void End()
    {
        var hasBegun = _state >= State.Cycling;
        _state = State.Off;
        if (!hasBegun)
        {
            return;
        }
        (_choiceCount, _lastCandidateCount, _watched) = (0, 0, null);
        UIMovementUI.TrySetActive(true);
        if (!MatchSetup.CurrentMode.HasTeams)
        {
            FireLuaEvent("SetBtnCameraStatus", false);
            FireLuaEvent("ResetClickCount");
        }
        for (var i = 0; i < _follows.Length; i++)
        {
            // At the end of the scene the cameras may already have been destroyed.
            if (_follows[i] == null)
            {
                continue;
            }
            _follows[i].Edges = null;
            _follows[i].SetOffset(0, 0);
            _follows[i].enabled = false;
            _follows[i].target = _targets[i];
            SetEnabled<Team1CameraSlider>(_follows[i], false);
            SetEnabled<WildMileeCamera>(_follows[i], true);
        }
    }

    private void ShowName() => FireLuaEvent("SetTxtCameraStatus", _watched == null ? "" : _watched.info.base_info_name);
}
