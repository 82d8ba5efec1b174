using Client.Maps;
using Client.Player;
using Client.Presentation;

namespace Client.Match;

/// <content>Which cameras show the level, and whom they follow.</content>
public sealed partial class GameMgr
{
    private readonly BattleCameras _view = new();
    private Spectating? _spectating;

    private Spectating Spectating => _spectating ??= new Spectating(this);

    public IReadOnlyList<GameObject> cameras => _view.All;

    public IReadOnlyList<IFollow> _cameras_parkour => _view.Followers;

    /// <summary>Somebody who came too late for the race and watches it.</summary>
    [NotCopied] public bool parkour_mode_viewer { get; set; }

    /// <summary>For wide levels.</summary>
    public void EnableWildMileeFollowCamera() => _view.FollowWith<WildMileeCamera>(PlayerRootScript.self);

    /// <summary>For races.</summary>
    public void EnableParkourCameraFollowCharacter() => _view.FollowWith<ParkouCamera>(PlayerRootScript.self);

    /// <summary>For those who watch a race: they drag the view.</summary>
    public void EnableParkourCameraSlider() => _view.LetSlide();

    public void LazyCheckEdgeForParkourCameraSlider() => _view.CheckEdges();

    public void ParkourSwitchCameraTarget(PlayerRootScript? controller)
    {
        if (controller != null)
        {
            _view.SwitchTo(controller);
        }
    }

    /// <summary>A level is there, and known.</summary>
    public void MapSerialized() => ResetCameraNormal();

    /// <summary>Ordinary levels are seen from one place. Races, and a wide level after another, keep their cameras.</summary>
    public void ResetCameraNormal()
    {
        if (EntryMode != BattleEntryMode.T1Parkour && !(_view.IsWide && Map?.map_expansion is not null) && _view.Followers.Count > 0)
        {
            _view.StandStill();
        }
    }

    public void ResetCameraEdge() => _view.CheckEdges();

    /// <summary>The view goes by itself from one fighter to the next.</summary>
    public bool NowCameraStatusIsAutomaticChange => Spectating.IsAutomatic;

    /// <summary>The scripts' camera button.</summary>
    public void BtnChangeCameraFollowPlayer() => Spectating.ChooseNext();

    public void StopAutomaticChangeCamera() => Spectating.LetGo();

    public void StopAutomaticChangeCameraAndStillFollow() => Spectating.Stay();

    /// <summary>Somebody leaves the room, and no bot takes over.</summary>
    public void NowFollowPlayerForceLeave(int id)
    {
        if (characterWhoIsNotDeath.Find(who => who != null && who.syncPlayer.id == id) is { } leaver)
        {
            Spectating.SomebodyLeft(leaver);
        }
    }

    private Serializable.Map? Map => topSceneLevelInfo?.CurrentSerializeMap;

    private void WatchAfterDeath(PlayerRootScript who)
    {
        if (Map?.map_expansion is not null)
        {
            Spectating.SomebodyDied(who);
        }
    }

    /// <summary>Once for each level, as soon as it is known and there is somebody to follow.</summary>
    private void ChooseCameras()
    {
        if (_view.IsChosen || Map is not { } map || !GameHasStartForMap && !IBattleLink.Live.IsNetwork && PlayerRootScript.self == null)
        {
            return;
        }
        if (map.map_expansion is not null)
        {
            EnableWildMileeFollowCamera();
            (_view.IsWide, _view.IsChosen) = (true, true);
        }
        else if (map.MapInfoMode == (int)MapGameMode.Parkour)
        {
            _view.IsChosen = true;
            if (parkour_mode_viewer)
            {
                LazyCheckEdgeForParkourCameraSlider();
            }
            else
            {
                EnableParkourCameraFollowCharacter();
            }
        }
    }
}
