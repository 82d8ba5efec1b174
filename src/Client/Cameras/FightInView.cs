using Client.Maps;
using Client.Match;
using Client.Player;

namespace Client.Cameras;

/// <summary>
/// On each camera of a match: what all who look at a fight have in common, in every level: whoever is alive is seen whole, with some ground around.
/// A view that moves gives way for it, and where that isn't enough, it steps back. Only in levels wider than it can step back are some left out, the
/// farthest first.
/// </summary>
[RequireComponent(typeof(Camera))]
[ExecutionOrder(-1)]
public sealed class FightInView : ScriptBehaviour
{
    /// <summary>From a hip to the border of the view, aside and in height.</summary>
    private const float Aside = 3;
    private const float Above = 2.8f;

    /// <summary>Fighters are still easy to tell apart then.</summary>
    private const float FarthestShare = 2;

    /// <summary>Whoever has been left out comes into view again when there is so much room to spare.</summary>
    private const float Spare = 3;

    /// <summary>They take somebody else's place only when they are so much nearer, or the view would swing between two who are as far away.</summary>
    private const float Nearer = 10;

    private const float TimeToApproach = 0.3f;

    /// <summary>So much in one step is no movement, but another view.</summary>
    private const float Leap = 0.1f;

    private readonly List<(PlayerRootScript Who, float Away)> _all = [];
    private readonly HashSet<PlayerRootScript> _leftOut = [];

    // What has to be seen.
    private readonly Border _right = new(-1);
    private readonly Border _left = new(1);
    private readonly Border _down = new(-1);
    private readonly Border _up = new(1);

    private Camera _camera = null!;
    private AutoFixedCameraSize? _size;
    private float _approach;
    private float _lastShare = 1;
    private float _shown = 1;

    /// <summary>How much of a usual level it shows, wherever the others are; null for as much as they need.</summary>
    public float? FixedShare
    {
        get;
        set => (field, Share, _lastShare) = (value, value ?? 1, value ?? 1);
    }

    /// <summary>So many units at the right of the view lie behind something else.</summary>
    public float Covered { get; set; }

    /// <summary>Half of the view before it steps back.</summary>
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

    /// <summary>Once in each physics step, for a view that stays where it is.</summary>
    /// <param name="level">Whoever is beyond it has fallen.</param>
    public void Look(Vector3 middle, LevelEdges level)
    {
        Enclose(middle, level, areAllBack: false);
        StepBack(Math.Max(middle.z - _right.Place, _left.Place - middle.z), Math.Max(middle.y - _down.Place, _up.Place - middle.y));
    }

    /// <summary>The same for a view that goes along with somebody.</summary>
    public void LookAfter(Vector3 own, LevelEdges level)
    {
        // On the way to the next level those who fell in the last one are there, too.
        Enclose(own, level, areAllBack: GameMgr.ins is { Levels.Stage: LevelStage.Coming or LevelStage.Ready });
        StepBack((_left.Place - _right.Place) / 2, (_up.Place - _down.Place) / 2);
    }

    /// <summary>The nearest place for its middle from which everybody is seen.</summary>
    public Vector3 Keep(Vector3 place)
    {
        var half = Half * Share;
        place.z = Keep(place.z, _left.Place - half.x, _right.Place + half.x);
        place.y = Keep(place.y, _up.Place - half.y, _down.Place + half.y);
        return place;
    }

    /// <summary>With the next look the view is somewhere else.</summary>
    public void Jump() => Array.ForEach([_right, _left, _down, _up], static border => border.Forget());

    /// <summary>As near as without a fight.</summary>
    public void Release() => Share = FixedShare ?? 1;

    protected override void Awake() => (_camera, _size) = (GetComponent<Camera>()!, GetComponent<AutoFixedCameraSize>());

    protected override void FixedUpdate() => _lastShare = Share;

    /// <summary>Between the last two steps, where the picture shows all that moves in them. What nobody would see waits until it adds up to more.</summary>
    protected override void Update()
    {
        var share = Math.Abs(Share - _lastShare) < Leap ? Mathf.Lerp(_lastShare, Share, Time.blend) : Share;
        if (_camera.IsSeen(Math.Abs(share - _shown) * Half.magnitude))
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

    /// <summary>It comes nearer gently, also when another way of looking has just begun.</summary>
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
        _all.Sort(static (one, other) => one.Away.CompareTo(other.Away));
    }

    /// <summary>Whoever runs against it finds that it gives way in time. To come back there is no hurry.</summary>
    private sealed class Border(int outwards)
    {
        private const float TimeToGiveWay = 0.3f;
        private const float TimeToComeBack = 1.2f;

        /// <summary>Units in a second; who is faster has just appeared there, or flies.</summary>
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
            // Otherwise it would always be behind.
            var ahead = isGivingWay && run * outwards is > 0 and < FastestRunner ? run * TimeToGiveWay : 0;
            Place = Mathf.SmoothDamp(Place, to + ahead, ref _speed, isGivingWay ? TimeToGiveWay : TimeToComeBack);
        }
    }
}
