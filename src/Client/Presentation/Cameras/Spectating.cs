using System.Collections;
using Client.Match;
using Client.Player;
using Client.Ui;

namespace Client.Presentation;

/// <summary>
/// What the local player sees after his death in a wide level: in a free-for-all one of the others after another, or whom he chooses; in
/// teams his mate. Drags and the scripts' camera button come in here.
/// </summary>
internal sealed class Spectating(GameMgr match)
{
    private const string Events = "Team1WatchBattle";
    private const float Mourning = 2;
    private const float SecondsEach = 5;
    private const int Slots = 4;

    private Coroutine? _start;
    private Coroutine? _cycle;
    private Follow[] _follows = [];

    /// <summary>What the cameras follow when nobody watches.</summary>
    private Transform?[] _targets = [];
    private int _slot;
    private int _presses;
    private int _couldChoose;

    /// <summary>It goes from one to the next by itself.</summary>
    public bool IsAutomatic { get; private set; }

    private static bool IsFree => GameMgr.mode == BattleMode.Team1;

    private bool HasCameras => _follows.Length > 0 && _follows.All(static follow => follow != null);

    /// <summary>For every death: the player here begins to watch, or whom he watches is gone.</summary>
    public void SomebodyDied(PlayerRootScript who)
    {
        if (!IsFree && GameMgr.mode != BattleMode.Team2V2)
        {
            return;
        }
        if (who == PlayerRootScript.self)
        {
            _start?.Stop();
            _start = match.StartCoroutine(BeginLater(who));
        }
        else if (who.info.id_in_room == _slot && HasCameras)
        {
            FindAnother(who);
        }
    }

    public void SomebodyLeft(PlayerRootScript who)
    {
        if (who.info.id_in_room != _slot || !HasCameras)
        {
            return;
        }
        if (!IsFree || IsAutomatic)
        {
            FindAnother(who);
        }
        else if (_follows[0].enabled)
        {
            ChooseNext();
        }
    }

    /// <summary>The camera button: the next one each time, and after the last the automatic again.</summary>
    public void ChooseNext()
    {
        if (!HasCameras)
        {
            return;
        }
        var choice = match.characterAllList.Count(CanBeWatched);
        if (choice == 2 && _couldChoose == 3 && _presses > 0)
        {
            _presses--;
        }
        _couldChoose = choice;
        var next = After(_slot);
        _cycle?.Stop();
        if (_presses < choice - 1)
        {
            _presses++;
            IsAutomatic = false;
            Watch(next);
            ShowName();
            return;
        }
        _presses = 0;
        TellButton(true);
        Tell("ResetClickCount");
        _cycle = match.StartCoroutine(Cycle(next));
    }

    /// <summary>The player drags the view himself.</summary>
    public void LetGo() => StopCycling(false);

    /// <summary>He stays with the one he sees.</summary>
    public void Stay()
    {
        StopCycling(true);
        ShowName();
    }

    /// <summary>The level is over, or nobody is left to be watched.</summary>
    public void End()
    {
        _start?.Stop();
        _cycle?.Stop();
        Follow.edgesForCameras = null;
        if (!HasCameras)
        {
            return;
        }
        UIMovementUI.TrySetActive(true);
        if (IsFree)
        {
            TellButton(false);
            Tell("ResetClickCount");
        }
        (_slot, _presses, _couldChoose, IsAutomatic) = (0, 0, 0, false);
        for (var i = 0; i < _follows.Length; i++)
        {
            var follow = _follows[i];
            follow.enabled = false;
            follow.target = _targets[i];
            SetEnabled<Team1CameraSlider>(follow, false);
            SetEnabled<WildMileeCamera>(follow, true);
        }
        _follows = [];
    }

    private static void SetEnabled<T>(Component camera, bool isEnabled) where T : Behaviour
    {
        if (camera.GetComponent<T>() is { } part)
        {
            part.enabled = isEnabled;
        }
    }

    private static void Tell(string name, params object?[] args) => Base.Events.ins.FireLua(Events, name, args);

    private static bool CanBeWatched(PlayerRootScript? who) => who != null && !who.info.isNotAlive && who != PlayerRootScript.self;

    private IEnumerator BeginLater(PlayerRootScript self)
    {
        yield return new WaitForSeconds(Mourning);
        var first = self == null || !self.info.isNotAlive ? null : IsFree ? After(self.info.id_in_room) : MateOf(self);
        if (first == null || !match.GameHasStartForMap || !GetCameras())
        {
            yield break;
        }
        UIMovementUI.TrySetActive(false);
        UIPopMsg.Show("当前进入观战模式");
        Follow.edgesForCameras = () => match.edgebox_gaming.Edges;
        foreach (var follow in _follows)
        {
            SetEnabled<WildMileeCamera>(follow, false);
            if (follow.GetComponent<Team1CameraSlider>() == null)
            {
                follow.gameObject.AddComponent<Team1CameraSlider>();
            }
            SetEnabled<Team1CameraSlider>(follow, true);
        }
        if (IsFree)
        {
            TellButton(true);
            _cycle = match.StartCoroutine(Cycle(first));
        }
        else
        {
            Watch(first);
        }
    }

    private bool GetCameras()
    {
        _follows = [.. new[] { "MainCamera", "BloomCamera" }
            .Select(static name => GameObject.Find(name)?.GetComponent<Follow>()).OfType<Follow>()];
        _targets = Array.ConvertAll(_follows, static follow => follow.target);
        return _follows.Length == 2;
    }

    private IEnumerator Cycle(PlayerRootScript? next)
    {
        IsAutomatic = true;
        while (true)
        {
            Watch(next);
            yield return new WaitForSeconds(SecondsEach);
            next = After(_slot);
        }
    }

    private void Watch(PlayerRootScript? who)
    {
        if (who == null)
        {
            return;
        }
        _slot = who.info.id_in_room;
        foreach (var follow in _follows)
        {
            follow.target = who.hip.transform;
            follow.enabled = true;
        }
    }

    private void FindAnother(PlayerRootScript gone)
    {
        if (!IsFree)
        {
            if (PlayerRootScript.self is { } self && MateOf(self, gone) is { } mate)
            {
                Watch(mate);
            }
            else
            {
                End();
            }
        }
        else if (IsAutomatic)
        {
            Watch(After(_slot));
        }
    }

    private void StopCycling(bool follows)
    {
        _start?.Stop();
        _cycle?.Stop();
        IsAutomatic = false;
        if (HasCameras)
        {
            Array.ForEach(_follows, follow => follow.enabled = follows);
        }
    }

    /// <summary>The next one who can be watched; null when there is none.</summary>
    private PlayerRootScript? After(int slot)
    {
        for (var i = 0; i < Slots; i++)
        {
            slot = slot % Slots + 1;
            if (match.characterAllList.Find(who => who != null && who.info.id_in_room == slot) is { } next && CanBeWatched(next))
            {
                return next;
            }
        }
        return null;
    }

    private PlayerRootScript? MateOf(PlayerRootScript self, PlayerRootScript? except = null) =>
        match.characterAllList.Find(who => CanBeWatched(who) && who != except && who != self && self.IsSameTeam(who));

    private void TellButton(bool isShown)
    {
        Tell("SetBtnCameraStatus", isShown);
        if (isShown)
        {
            Tell("SetTxtCameraStatus", "自由");
        }
    }

    private void ShowName()
    {
        if (match.characterAllList.Find(who => who != null && who.info.id_in_room == _slot) is { } watched)
        {
            Tell("SetTxtCameraStatus", watched.info.base_info_name);
        }
    }
}
