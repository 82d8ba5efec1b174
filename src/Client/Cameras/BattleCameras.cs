using Client.Core;
using Client.Data;
using Client.Links;
using Client.MapObjects;
using Client.Maps;
using Client.Match;
using Client.Player;
using Client.Presentation;
using EngineApi.EventSystems;

namespace Client.Cameras;

/// <summary>
/// On the parent of a battle's cameras. The level decides what moves them: they stand still, follow, or are dragged.
/// </summary>
public sealed class BattleCameras : SceneSingleton<BattleCameras>
{
    private static readonly Vector3 s_place = new(-10000, 0, 0);

    /// <summary>Whoever is lower in an ordinary level has fallen.</summary>
    private const float Ground = -10;

    /// <summary>The share of the view at each side in which nobody sees where they run.</summary>
    private const float Rim = 0.1f;

    private readonly List<FollowCamera> _followers = [];
    private readonly List<ParkourCameraSlider> _sliders = [];
    private RunnerInView _runner = new();

    private FightInView[] _fights = [];

    /// <summary>The kind for the present level has been chosen.</summary>
    private bool _hasChangeCamera;

    /// <summary>It was chosen for a wide level.</summary>
    private bool _isWideView;

    /// <summary>Somebody who came too late for the race and watches it.</summary>
    [NotCopied] public bool parkour_mode_viewer { get; set; }

    public IEnumerable<GameObject> All => transform.Cast<Transform>().Select(static camera => camera.gameObject);

    /// <summary>Empty while nobody is followed.</summary>
    public IReadOnlyList<IFollow> Followers => _followers;

    private static Serializable.Map? Map => SceneLevelInfo.GetLatestMapInfo()?.CurrentSerializeMap;

    /// <summary>For wide levels.</summary>
    public void EnableWildMileeFollowCamera() => FollowWith<WildMileeCamera>();

    /// <summary>For a place that is smaller than a level, so that nobody has to look over it first.</summary>
    public void StayWithPlayer(float share, float covered)
    {
        Frame(share, covered);
        FollowWith<WildMileeCamera>();
        _followers.ForEach(static follower => follower.Jump());
    }

    /// <summary>See <see cref="FightInView"/>. Without values, as levels are seen.</summary>
    public void Frame(float? share = null, float covered = 0) => Array.ForEach(_fights, fight => (fight.FixedShare, fight.Covered) = (share, covered));

    /// <summary>For races.</summary>
    public void EnableParkourCameraFollowCharacter()
    {
        FollowWith<ParkouCamera>();
        if (MatchTicket.Played.IsLesson)
        {
            // A lesson says itself when they shall move.
            SetFollowing(false);
        }
    }

    /// <summary>Otherwise the cameras stay where they are.</summary>
    public void SetFollowing(bool isEnabled) => _followers.ForEach(follower => follower.SetEnable(isEnabled));

    /// <summary>For somebody who came too late for the race: they see the others run, until they drag the view.</summary>
    public void WatchRace()
    {
        parkour_mode_viewer = true;
        _runner = new RunnerInView();
        FollowWith<ParkouCamera>();
    }

    /// <summary>For those who watch a race: they drag the view.</summary>
    public void EnableParkourCameraSlider()
    {
        Clear();
        _sliders.AddRange(All.Select(static camera => camera.AddComponent<ParkourCameraSlider>()));
    }

    public void ParkourSwitchCameraTarget(PlayerRootScript? fighter)
    {
        if (fighter != null)
        {
            _followers.ForEach(follower => Bind(follower, fighter));
        }
    }

    /// <summary>The player here comes back there in a moment.</summary>
    public void Expect(Vector3 place) => _followers.ForEach(follower => follower.Expect(place));

    /// <summary>The player here is back there. Where that isn't in view, it would take too long to glide.</summary>
    public void Find(Vector3 place)
    {
        if (_followers.Exists(follower =>
            follower.Camera.Alive()?.WorldToViewportPoint(place) is not { x: > Rim and < 1 - Rim, y: > Rim and < 1 - Rim }))
        {
            _followers.ForEach(static follower => follower.Jump());
        }
    }

    /// <summary>A level has come, and the field has its edges.</summary>
    public void Fit(SceneLevelInfo level)
    {
        if (level.CurrentSerializeMap is not null)
        {
            ResetCameraNormal();
        }
        ResetCameraEdge();
    }

    /// <summary>Ordinary levels are seen from one place. Races, and a wide level after another, keep their cameras.</summary>
    public void ResetCameraNormal()
    {
        if (MatchTicket.Played.IsRace || _isWideView && Map?.map_expansion is not null || _followers.Count == 0)
        {
            return;
        }
        Clear();
        foreach (var camera in All)
        {
            camera.FetchComponent<Follow>().enabled = true;
            camera.transform.position = s_place;
        }
        (_hasChangeCamera, _isWideView) = (false, false);
    }

    /// <summary>The level's edges have moved.</summary>
    public void ResetCameraEdge()
    {
        _followers.ForEach(static follower => follower.CheckEdge());
        _sliders.ForEach(static slider => slider.CheckEdge());
    }

    protected override void Start() => _fights = [.. All.Select(static camera => camera.FetchComponent<FightInView>())];

    /// <summary>Once for each level, as soon as it is known and there is somebody to follow.</summary>
    protected override void Update()
    {
        if (parkour_mode_viewer && _sliders.Count == 0 && Input.touchCount > 0
            && EventSystem.current?.IsPointerOverGameObject(Input.GetTouch(0).fingerId) != true)
        {
            EnableParkourCameraSlider();
        }
        if (parkour_mode_viewer && _followers.Count > 0 && _runner.Look())
        {
            ParkourSwitchCameraTarget(_runner.Who);
        }
        if (_hasChangeCamera || Map is not { } map || IMatch.IsWaiting && !IBattleLink.Live.IsNetwork && PlayerRootScript.self == null)
        {
            return;
        }
        if (map.map_expansion is not null)
        {
            EnableWildMileeFollowCamera();
            (_isWideView, _hasChangeCamera) = (true, true);
        }
        else if (map.MapInfoMode == (int)MapGameMode.Parkour)
        {
            _hasChangeCamera = true;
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

    /// <summary>Ordinary levels are seen from one place, races from near. In wide ones the followers look after the fight.</summary>
    protected override void FixedUpdate()
    {
        if (_followers is [WildMileeCamera, ..] || GameMgr.ins is not { IsInLobby: false } match || match.edgebox_gaming.Edges is not { } edges)
        {
            return;
        }
        var isRace = _followers.Count > 0 || _sliders.Count > 0;
        foreach (var fight in _fights)
        {
            if (isRace)
            {
                fight.Release();
            }
            else
            {
                fight.Look(s_place, edges.Visible with { Down = Ground });
            }
        }
    }

    private static void Bind(IFollow follower, PlayerRootScript? fighter)
    {
        follower.SetController(fighter);
        follower.SetHip(fighter == null ? null : fighter.hip);
    }

    /// <summary>Cameras of this kind take over and follow the player here; without one the first fighter that they find.</summary>
    private void FollowWith<T>() where T : FollowCamera
    {
        Clear();
        foreach (var camera in All)
        {
            var follower = camera.AddComponent<T>();
            Bind(follower, PlayerRootScript.self);
            _followers.Add(follower);
        }
        ResetCameraEdge();
    }

    private void Clear()
    {
        _followers.ForEach(static follower => DestroyImmediate(follower.Attach));
        _followers.Clear();
        _sliders.ForEach(DestroyImmediate);
        _sliders.Clear();
    }
}
