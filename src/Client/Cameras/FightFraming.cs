using Client.Maps;
using Client.Match;
using Client.Player;

namespace Client.Cameras;

/// <summary>
/// On each camera of a match: keeps all living fighters in view, with some ground around them. A camera that moves changes its way for this, and zooms out
/// where that isn't enough. Only in levels too wide for that are some fighters left out, the farthest first.
/// </summary>
[RequireComponent(typeof(Camera))]
[ExecutionOrder(-1)]
public sealed class FightFraming : ScriptBehaviour
{
    /// <summary>From a fighter's hip to the border of the view, to the side and in height.</summary>
    private const float Aside = 3;
    private const float Above = 2.8f;

    /// <summary>How far the camera zooms out at most: fighters are still easy to tell apart then.</summary>
    private const float FarthestShare = 2;

    /// <summary>The room to spare that it takes to show a fighter again who was left out.</summary>
    private const float Spare = 3;

    /// <summary>How much nearer such a fighter has to be to replace another one, or the view would swing between two at the same distance.</summary>
    private const float Nearer = 10;

    private const float TimeToApproach = 0.3f;

    /// <summary>A larger change in one physics step isn't a movement, but a different view.</summary>
    private const float Leap = 0.1f;

    private readonly List<(PlayerRootScript Fighter, float Distance)> _all = [];
    private readonly HashSet<PlayerRootScript> _leftOut = [];

    // The borders of the area that has to be visible.
    private readonly Border _right = new(-1);
    private readonly Border _left = new(1);
    private readonly Border _down = new(-1);
    private readonly Border _up = new(1);

    private Camera _camera = null!;
    private AutoFixedCameraSize? _size;
    private float _approach;
    private float _lastShare = 1;
    private float _shown = 1;

    /// <summary>The share of a usual level that the camera shows, wherever the other fighters are; null for as much as they need.</summary>
    public float? FixedShare
    {
        get;
        set => (field, Share, _lastShare) = (value, value ?? 1, value ?? 1);
    }

    /// <summary>The width in units that something else covers at the right of the view.</summary>
    public float Covered { get; set; }

    /// <summary>Half the size of the view before it zooms out.</summary>
    private Vector2 Half => new Vector2(_camera.orthographicSize * _camera.aspect, _camera.orthographicSize) / (_size == null ? 1 : _size.Share);

    /// <summary>As of the last physics step.</summary>
    private float Share
    {
        get;
        set
        {
            field = value;
            Show(value);
        }
    } = 1;

    /// <summary>Called once per physics step for a camera that doesn't move.</summary>
    /// <param name="level">Fighters beyond these edges have fallen.</param>
    public void Look(Vector3 middle, LevelEdges level)
    {
        Enclose(middle, level, areAllBack: false);
        StepBack(Math.Max(middle.z - _right.Place, _left.Place - middle.z), Math.Max(middle.y - _down.Place, _up.Place - middle.y));
    }

    /// <summary>The same for a camera that follows somebody.</summary>
    public void LookAfter(Vector3 own, LevelEdges level)
    {
        // Between two levels the fighters who died in the last one are back, too.
        Enclose(own, level, areAllBack: GameMgr.ins is { Levels.Stage: LevelStage.Coming or LevelStage.Ready });
        StepBack((_left.Place - _right.Place) / 2, (_up.Place - _down.Place) / 2);
    }

    /// <summary>The nearest position for the middle of the view from which everybody is visible.</summary>
    public Vector3 Keep(Vector3 place)
    {
        var half = Half * Share;
        place.z = Keep(place.z, _left.Place - half.x, _right.Place + half.x);
        place.y = Keep(place.y, _up.Place - half.y, _down.Place + half.y);
        return place;
    }

    /// <summary>Called before the camera jumps: the next borders apply at once.</summary>
    public void Jump() => Array.ForEach([_right, _left, _down, _up], static border => border.Forget());

    /// <summary>Zooms in as far as without a fight.</summary>
    public void Release() => Share = FixedShare ?? 1;

    protected override void Awake() => (_camera, _size) = (GetComponent<Camera>()!, GetComponent<AutoFixedCameraSize>());

    protected override void FixedUpdate() => _lastShare = Share;

    /// <summary>
    /// Blends between the last two physics steps, like everything that moves in them. Changes that are too small to be seen wait until they add up.
    /// </summary>
    protected override void Update()
    {
        var share = Math.Abs(Share - _lastShare) < Leap ? Mathf.Lerp(_lastShare, Share, Time.blend) : Share;
        if (_camera.IsMoveVisible(Math.Abs(share - _shown) * Half.magnitude))
        {
            _shown = share;
        }
        Show(_shown);
    }

    private void Show(float share)
    {
        if (_size != null && _size.Share != share)
        {
            _size.Share = share;
        }
    }

    private static float Keep(float place, float least, float most) => least <= most ? Math.Clamp(place, least, most) : (least + most) / 2;

    private LevelEdges Around(Vector3 place, LevelEdges level) => new(
        Mathf.Clamp(place.z - Aside - Covered, level.Right, level.Left), Mathf.Clamp(place.z + Aside, level.Right, level.Left),
        Mathf.Clamp(place.y - Above, level.Down, level.Up), Mathf.Clamp(place.y + Above, level.Down, level.Up));

    /// <summary>Zooms out at once but in gently, also when the type of camera has just changed.</summary>
    private void StepBack(float halfWidth, float halfHeight)
    {
        var needed = Math.Clamp(Math.Max(halfWidth / Half.x, halfHeight / Half.y), 1, FarthestShare);
        Share = FixedShare ?? Math.Max(needed, Mathf.SmoothDamp(Share, needed, ref _approach, TimeToApproach));
    }

    private void Enclose(Vector3 own, LevelEdges level, bool areAllBack)
    {
        var seen = Around(own, level);
        var most = 2 * (FixedShare ?? FarthestShare) * Half;
        FindAll(own, areAllBack);
        foreach (var (fighter, _) in _all)
        {
            var one = Around(fighter.hipRig.position, level);
            var both = new LevelEdges(Math.Min(seen.Right, one.Right), Math.Max(seen.Left, one.Left), Math.Min(seen.Down, one.Down), Math.Max(seen.Up, one.Up));
            var spare = _leftOut.Contains(fighter) ? Spare : 0;
            if (both.Left - both.Right + spare <= most.x && both.Up - both.Down + spare <= most.y)
            {
                seen = both;
                _leftOut.Remove(fighter);
            }
            else
            {
                _leftOut.Add(fighter);
            }
        }
        _right.Glide(seen.Right);
        _left.Glide(seen.Left);
        _down.Glide(seen.Down);
        _up.Glide(seen.Up);
    }

    /// <summary>The nearest first.</summary>
    private void FindAll(Vector3 own, bool areAllBack)
    {
        _all.Clear();
        foreach (var fighter in GameMgr.ins?.characterAllList ?? [])
        {
            if (fighter != null && (areAllBack || !fighter.info.isNotAlive))
            {
                _all.Add((fighter, (fighter.hipRig.position - own).magnitude + (_leftOut.Contains(fighter) ? Nearer : 0)));
            }
        }
        _all.Sort(static (one, other) => one.Distance.CompareTo(other.Distance));
    }

    /// <summary>A border that moves outwards in time for fighters who run against it, and comes back slowly.</summary>
    private sealed class Border(int outwards)
    {
        private const float TimeToGiveWay = 0.3f;
        private const float TimeToComeBack = 1.2f;

        /// <summary>Units per second; faster fighters have just appeared there, or fly.</summary>
        private const float FastestRunner = 12;

        private float _last = float.NaN;
        private float _speed;

        public float Place { get; private set; }

        public void Forget() => (_last, _speed) = (float.NaN, 0);

        public void Glide(float to)
        {
            if (float.IsNaN(_last))
            {
                (Place, _last) = (to, to);
            }
            var run = (to - _last) / Time.deltaTime;
            _last = to;
            var isGivingWay = (to - Place) * outwards > 0;
            // Otherwise the border would always lag behind.
            var ahead = isGivingWay && run * outwards is > 0 and < FastestRunner ? run * TimeToGiveWay : 0;
            Place = Mathf.SmoothDamp(Place, to + ahead, ref _speed, isGivingWay ? TimeToGiveWay : TimeToComeBack);
        }
    }
}
