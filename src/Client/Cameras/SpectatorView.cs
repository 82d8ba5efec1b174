using Client.Core;
using Client.Data;
using Client.Maps;
using Client.Match;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;

namespace Client.Cameras;

/// <summary>
/// Beside <see cref="BattleCameras"/>: the view of a wide level for a local player who has died, or came too late for it. In a free-for-all it shows the other
/// fighters one after another, one that the player chooses, or what they drag into view; in teams it shows their teammate.
/// </summary>
public sealed class SpectatorView : SceneSingleton<SpectatorView>
{
    private const string Events = "Team1WatchBattle";
    private const float Mourning = 2;
    private const float SecondsEach = 5;

    private Follow[] _follows = [];

    /// <summary>The cameras' earlier targets, which are restored afterwards.</summary>
    private Transform?[] _targets = [];

    private FightFraming[] _fights = [];
    private State _state;
    private double _since;
    private PlayerRootScript? _watched;
    private int _seat;
    private int _presses;
    private int _couldChoose;

    private enum State
    {
        Off,
        Mourning,
        TakingTurns,
        Chosen,
        Free,
    }

    /// <summary>The view goes by itself from one fighter to the next.</summary>
    public bool NowCameraStatusIsAutomaticChange => _state == State.TakingTurns;

    private static bool IsDue =>
        GameMgr.ins is { IsContested: true } match && MatchSetup.CurrentMode.Seats > 2
        && match.topSceneLevelInfo is { mode: not MapGameMode.Parkour, CurrentSerializeMap.map_expansion: not null }
        && (IsLate || PlayerRootScript.self is { info.isNotAlive: true } self && !match.Rules.ComesBack(self));

    private static bool IsLate => GameMgr.ins is { Members.IsWatching: true };

    /// <summary>Called by the camera button: shows the next fighter, and after the last one all in turn again.</summary>
    public void BtnChangeCameraFollowPlayer()
    {
        if (_state < State.TakingTurns || Next() is not { } next)
        {
            return;
        }
        var choice = GameMgr.ins!.characterAllList.Count(CanBeWatched);
        if (choice == 2 && _couldChoose == 3 && _presses > 0)
        {
            _presses--;
        }
        _couldChoose = choice;
        if (_presses < choice - 1)
        {
            _presses++;
            _state = State.Chosen;
            Watch(next);
            ShowName();
        }
        else
        {
            TakeTurns(next);
            Tell("ResetClickCount");
        }
    }

    /// <summary>Called when the player drags the view.</summary>
    public void StopAutomaticChangeCamera()
    {
        if (_state >= State.TakingTurns)
        {
            _state = State.Free;
            SetFollowing(false);
        }
    }

    /// <summary>Makes the view stay with the fighter that it shows.</summary>
    public void StopAutomaticChangeCameraAndStillFollow()
    {
        if (_state >= State.TakingTurns)
        {
            _state = State.Chosen;
            SetFollowing(true);
            ShowName();
        }
    }

    protected override void Update()
    {
        if (!IsDue)
        {
            End();
        }
        else if (_state == State.Off)
        {
            (_state, _since, _seat) = (State.Mourning, Time.time, GameMgr.ins!.Members.OwnSeat);
        }
        else if (_state == State.Mourning)
        {
            if (Time.time - _since >= Mourning && Next() is { } first)
            {
                Begin(first);
            }
        }
        else if (_state != State.Free)
        {
            Go();
        }
        HoldFight();
    }

    protected override void FixedUpdate()
    {
        if (_state == State.Free || _watched == null || IMatch.Live?.edgebox_gaming.Edges is not { } edges)
        {
            return;
        }
        foreach (var fight in _fights)
        {
            fight.LookAfter(_watched.hipRig.position, edges.Visible);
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

    private static void Tell(string name, params object?[] args) => Base.Events.ins.FireLua(Events, name, args);

    private static bool CanBeWatched(PlayerRootScript fighter) =>
        fighter != null && !fighter.info.isNotAlive && fighter != PlayerRootScript.self
            && (!MatchSetup.CurrentMode.HasTeams || GameMgr.ins!.Players.Own?.IsSameTeam(fighter) == true);

    private PlayerRootScript? Next() => GameMgr.ins?.Players.NextAfter(_seat, CanBeWatched);

    private void Begin(PlayerRootScript first)
    {
        UIMovementUI.TrySetActive(false);
        if (!IsLate)
        {
            UIPopMsg.ShowHint("当前进入观战模式");
        }
        _follows = [.. BattleCameras.ins!.All.Select(static camera => camera.FetchComponent<Follow>())];
        _fights = Array.ConvertAll(_follows, static follow => follow.FetchComponent<FightFraming>());
        _targets = Array.ConvertAll(_follows, static follow => follow.target);
        foreach (var follow in _follows)
        {
            SetEnabled<WildMileeCamera>(follow, false);
            follow.FetchComponent<Team1CameraSlider>().enabled = true;
            follow.Edges = static () => IMatch.Live?.edgebox_gaming.Edges;
        }
        if (!MatchSetup.CurrentMode.HasTeams)
        {
            TakeTurns(first);
        }
        else
        {
            _state = State.Chosen;
            Watch(first);
        }
    }

    /// <summary>Shows another fighter when this one has died, or has been in view long enough while they take turns.</summary>
    private void Go()
    {
        var isGone = _watched == null || !CanBeWatched(_watched);
        if (!isGone && (_state != State.TakingTurns || Time.time - _since < SecondsEach))
        {
            return;
        }
        if (Next() is not { } next)
        {
            End();
            return;
        }
        Watch(next);
        if (_state == State.Chosen && !MatchSetup.CurrentMode.HasTeams)
        {
            ShowName();
        }
    }

    /// <summary>In each frame, or the view would jump when another fighter is shown.</summary>
    private void HoldFight()
    {
        for (var i = 0; i < _follows.Length && _watched != null; i++)
        {
            var own = _watched.hipRig.position;
            var way = _fights[i].Keep(own) - own;
            _follows[i].SetOffset(way.z, way.y);
        }
    }

    private void TakeTurns(PlayerRootScript first)
    {
        (_state, _presses) = (State.TakingTurns, 0);
        Tell("SetBtnCameraStatus", true);
        Tell("SetTxtCameraStatus", "自由");
        Watch(first);
    }

    private void Watch(PlayerRootScript fighter)
    {
        (_watched, _seat, _since) = (fighter, fighter.info.id_in_room, Time.time);
        Array.ForEach(_follows, follow => follow.target = fighter.hip.transform);
        SetFollowing(true);
    }

    private void SetFollowing(bool follows) => Array.ForEach(_follows, follow => follow.enabled = follows);

    /// <summary>Called when the level is decided, or the player is back.</summary>
    private void End()
    {
        var hasBegun = _state >= State.TakingTurns;
        _state = State.Off;
        if (!hasBegun)
        {
            return;
        }
        (_presses, _couldChoose, _watched) = (0, 0, null);
        UIMovementUI.TrySetActive(true);
        if (!MatchSetup.CurrentMode.HasTeams)
        {
            Tell("SetBtnCameraStatus", false);
            Tell("ResetClickCount");
        }
        for (var i = 0; i < _follows.Length; i++)
        {
            // At the end of the scene the cameras may already be gone.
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

    private void ShowName() => Tell("SetTxtCameraStatus", _watched == null ? "" : _watched.info.base_info_name);
}
