using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Maps;
using Client.Match;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;
using EngineApi.EventSystems;

namespace Client.Cameras;

/// <summary>The parent of a match's cameras. They stand still or follow a fighter, depending on the level; spectators of a race drag them.</summary>
public sealed class BattleCameras : SceneSingleton<BattleCameras>
{
    private static readonly Vector3 s_cameraPosition = new(-10000, 0, 0);

    /// <summary>Fighters below this height have fallen out of an ordinary level.</summary>
    private const float FallHeight = -10;

    /// <summary>The margin of the view, as a share of its size, in which a revived fighter counts as out of view.</summary>
    private const float ViewMargin = 0.1f;

    /// <summary>Pixels by which a finger or the mouse has to move to drag the view of a race. Latecomers also click, as they would in a fight.</summary>
    private const float MinDragDistance = 40;

    private readonly List<FollowCamera> _followCameras = [];
    private readonly List<ParkourCameraSlider> _sliders = [];
    private SpectatedRunner _spectatedRunner = new();

    private FightFraming[] _framings = [];

    /// <summary>Where the current touch began; null if that was on a control.</summary>
    private Vector2? _touchStart;

    /// <summary>The type of camera for the current level has been chosen.</summary>
    private bool _hasChosenCamera;

    /// <summary>The cameras were chosen for a wide level.</summary>
    private bool _isWideView;

    /// <summary>True for a latecomer who watches the race.</summary>
    [NotCloned] public bool parkour_mode_viewer { get; set; }

    public IEnumerable<GameObject> All => transform.Cast<Transform>().Select(static camera => camera.gameObject);

    /// <summary>Empty while the cameras follow no fighter.</summary>
    public IReadOnlyList<IFollow> FollowCameras => _followCameras;

    private static Serializable.Map? Map => SceneLevelInfo.GetLatestMapInfo()?.CurrentSerializeMap;

    /// <summary>Lets the cameras follow the player through a wide level.</summary>
    public void EnableWildMileeFollowCamera() => FollowWith<WildMileeCamera>();

    /// <summary>Lets the cameras follow the player at once, without an overview at first: for the town, where players wait in custom rooms.</summary>
    public void StayWithPlayer(float viewScale, float coveredWidth)
    {
        SetFraming(viewScale, coveredWidth);
        FollowWith<WildMileeCamera>();
        _followCameras.ForEach(static followCamera => followCamera.JumpToTarget());
    }

    /// <summary>Sets the zoom of all cameras and the width that a panel covers, by default to the values for levels.</summary>
    public void SetFraming(float? viewScale = null, float coveredWidth = 0) =>
        Array.ForEach(_framings, framing => (framing.FixedViewScale, framing.CoveredWidth) = (viewScale, coveredWidth));

    /// <summary>Lets the cameras follow the player through a race.</summary>
    public void EnableParkourCameraFollowCharacter()
    {
        FollowWith<ParkouCamera>();
        if (MatchSetup.CurrentMode.IsTutorial)
        {
            // The tutorial decides by itself when the cameras move.
            SetFollowing(false);
        }
    }

    /// <summary>If false, the cameras stay where they are.</summary>
    public void SetFollowing(bool isEnabled) => _followCameras.ForEach(followCamera => followCamera.SetEnable(isEnabled));

    /// <summary>Shows a race to a latecomer: the cameras follow other runners until the player drags the view.</summary>
    public void WatchRace()
    {
        (parkour_mode_viewer, _touchStart) = (true, null);
        _spectatedRunner = new SpectatedRunner();
        FollowWith<ParkouCamera>();
    }

    /// <summary>Lets spectators of a race drag the view.</summary>
    public void EnableParkourCameraSlider()
    {
        Clear();
        _sliders.AddRange(All.Select(static camera => camera.AddComponent<ParkourCameraSlider>()));
    }

    public void ParkourSwitchCameraTarget(PlayerRootScript? fighter)
    {
        if (fighter != null)
        {
            _followCameras.ForEach(followCamera => Bind(followCamera, fighter));
        }
    }

    /// <summary>Called when the local player is about to be revived at this position.</summary>
    public void PrepareRespawn(Vector3 position) => _followCameras.ForEach(followCamera => followCamera.PrepareRespawn(position));

    /// <summary>Called when the local player has been revived. If the position isn't in view, the cameras jump, since gliding would take too long.</summary>
    public void JumpIfOutOfView(Vector3 position)
    {
        if (_followCameras.Exists(followCamera =>
            followCamera.Camera.Alive()?.WorldToViewportPoint(position) is not { x: > ViewMargin and < 1 - ViewMargin, y: > ViewMargin and < 1 - ViewMargin }))
        {
            _followCameras.ForEach(static followCamera => followCamera.JumpToTarget());
        }
    }

    /// <summary>Called when a level has been loaded and its edges are known.</summary>
    public void FitToLevel(SceneLevelInfo level)
    {
        if (level.CurrentSerializeMap is not null)
        {
            ResetCameraNormal();
        }
        ResetCameraEdge();
    }

    /// <summary>Returns to the view of ordinary levels, which doesn't move. Races keep their cameras, as does a wide level after another wide one.</summary>
    public void ResetCameraNormal()
    {
        if (MatchSetup.CurrentMode.IsRace || _isWideView && Map?.map_expansion is not null || _followCameras.Count == 0)
        {
            return;
        }
        Clear();
        foreach (var camera in All)
        {
            // Follow makes a camera that stands still shake with the screen.
            camera.FetchComponent<Follow>().enabled = true;
            camera.transform.position = s_cameraPosition;
        }
        (_hasChosenCamera, _isWideView) = (false, false);
    }

    /// <summary>Reads again where the level ends.</summary>
    public void ResetCameraEdge()
    {
        _followCameras.ForEach(static followCamera => followCamera.CheckEdge());
        _sliders.ForEach(static slider => slider.CheckEdge());
    }

    protected override void Start() => _framings = [.. All.Select(static camera => camera.FetchComponent<FightFraming>())];

    /// <summary>Chooses the cameras once the level is known. A latecomer to a race sees one of its runners, until the latecomer drags the view.</summary>
    protected override void Update()
    {
        if (parkour_mode_viewer && _sliders.Count == 0 && IsDragging())
        {
            EnableParkourCameraSlider();
        }
        if (parkour_mode_viewer && _followCameras.Count > 0 && _spectatedRunner.Refresh())
        {
            ParkourSwitchCameraTarget(_spectatedRunner.Runner);
        }
        if (_hasChosenCamera || Map is not { } map || IMatch.IsWaitingForLevel && !IBattleConnection.Live.IsNetwork && PlayerRootScript.self == null)
        {
            return;
        }
        if (map.map_expansion is not null)
        {
            EnableWildMileeFollowCamera();
            (_isWideView, _hasChosenCamera) = (true, true);
        }
        else if (map.MapInfoMode == (int)MapGameMode.Parkour)
        {
            _hasChosenCamera = true;
            if (parkour_mode_viewer)
            {
                ResetCameraEdge();
            }
            else
            {
                EnableParkourCameraFollowCharacter();
            }
        }
    }

    /// <summary>Zooms out in ordinary levels until the whole fight is in view. Races have a fixed zoom, <see cref="WildMileeCamera"/> has its own.</summary>
    protected override void FixedUpdate()
    {
        if (_followCameras is [WildMileeCamera, ..] || GameMgr.ins is not { IsInLobby: false } match || match.edgebox_gaming.Edges is not { } edges)
        {
            return;
        }
        var isRace = _followCameras.Count > 0 || _sliders.Count > 0;
        foreach (var framing in _framings)
        {
            if (isRace)
            {
                framing.ResetZoom();
            }
            else
            {
                framing.UpdateStationary(s_cameraPosition, edges.Visible with { Down = FallHeight });
            }
        }
    }

    private bool IsDragging()
    {
        if (Input.touchCount == 0)
        {
            return false;
        }
        var touch = Input.GetTouch(0);
        if (touch.phase == TouchPhase.Began)
        {
            _touchStart = EventSystem.current?.IsPointerOverGameObject(touch.fingerId) == true ? null : touch.position;
        }
        return _touchStart is { } start && (touch.position - start).magnitude >= MinDragDistance;
    }

    private static void Bind(IFollow followCamera, PlayerRootScript? fighter)
    {
        followCamera.SetController(fighter);
        followCamera.SetHip(fighter == null ? null : fighter.hip);
    }

    /// <summary>Replaces what moves the cameras, so that they follow the local player, or the first fighter found if there is no local player.</summary>
    private void FollowWith<T>() where T : FollowCamera
    {
        Clear();
        foreach (var camera in All)
        {
            var followCamera = camera.AddComponent<T>();
            Bind(followCamera, PlayerRootScript.self);
            _followCameras.Add(followCamera);
        }
        ResetCameraEdge();
    }

    private void Clear()
    {
        // Attach is the component itself.
        _followCameras.ForEach(static followCamera => DestroyImmediate(followCamera.Attach));
        _followCameras.Clear();
        _sliders.ForEach(DestroyImmediate);
        _sliders.Clear();
    }
}
