using Client.Maps;
using Client.Match;
using Client.Player;

namespace Client.Cameras;

/// <summary>
/// On each camera of a match: keeps all living fighters in view, with some ground around them. A moving camera adjusts its position, and zooms out
/// where that isn't enough. Fighters who don't even fit into the largest view are left out, the farthest first.
/// </summary>
[RequireComponent(typeof(Camera))]
[ExecutionOrder(-1)]
public sealed class FightFraming : ScriptBehaviour
{
    /// <summary>The space between a fighter's hip and the border of the view, to the side and in height.</summary>
    private const float SideMargin = 3;
    private const float VerticalMargin = 2.8f;

    /// <summary>The largest scale of the view, at which fighters are still easy to tell apart.</summary>
    private const float MaxViewScale = 2;

    /// <summary>The space that has to be left over before a fighter who was left out is shown again.</summary>
    private const float ReentryMargin = 3;

    /// <summary>How much nearer a fighter who was left out must be to replace another one, or the view would swing between two at the same distance.</summary>
    private const float ReplacementDistance = 10;

    private const float ZoomInTime = 0.3f;

    /// <summary>A larger change in one physics step is a switch to another view, not a zoom, and isn't blended.</summary>
    private const float MaxViewScaleStep = 0.1f;

    private readonly List<(PlayerRootScript Fighter, float Distance)> _fighters = [];
    private readonly HashSet<PlayerRootScript> _leftOut = [];

    // The borders of the area that has to be visible.
    private readonly Border _right = new(-1);
    private readonly Border _left = new(1);
    private readonly Border _down = new(-1);
    private readonly Border _up = new(1);

    private Camera _camera = null!;
    private AutoFixedCameraSize? _autoSize;
    private float _zoomVelocity;
    private float _lastViewScale = 1;
    private float _shownViewScale = 1;

    /// <summary>The scale that the view keeps, wherever the fighters are; null lets it zoom out as far as they need.</summary>
    public float? FixedViewScale
    {
        get;
        set => (field, ViewScale, _lastViewScale) = (value, value ?? 1, value ?? 1);
    }

    /// <summary>The width in units that a panel covers at the right of the view.</summary>
    public float CoveredWidth { get; set; }

    /// <summary>Half the size of the view at a scale of 1: the camera's size without its current scale, <see cref="AutoFixedCameraSize.Share"/>.</summary>
    private Vector2 HalfSize => new Vector2(_camera.orthographicSize * _camera.aspect, _camera.orthographicSize) / (_autoSize == null ? 1 : _autoSize.Share);

    /// <summary>The size of the view relative to an ordinary level, as of the last physics step.</summary>
    private float ViewScale
    {
        get;
        set
        {
            field = value;
            Show(value);
        }
    } = 1;

    /// <summary>Called once per physics step for a camera that doesn't move.</summary>
    /// <param name="level">The level's edges, beyond which nothing has to be visible.</param>
    public void UpdateStationary(Vector3 middle, LevelEdges level)
    {
        UpdateBorders(middle, level, includesDead: false);
        UpdateZoom(Math.Max(middle.z - _right.Position, _left.Position - middle.z), Math.Max(middle.y - _down.Position, _up.Position - middle.y));
    }

    /// <summary>Called once per physics step for a camera that follows a fighter.</summary>
    public void UpdateFollowing(Vector3 focus, LevelEdges level)
    {
        // Between two levels, fighters who died in the last one count, too: they are about to be revived.
        UpdateBorders(focus, level, includesDead: GameMgr.ins is { Levels.Stage: LevelStage.Loading or LevelStage.Ready });
        UpdateZoom((_left.Position - _right.Position) / 2, (_up.Position - _down.Position) / 2);
    }

    /// <summary>The nearest position for the middle of the view from which all fighters are visible that fit into it.</summary>
    public Vector3 KeepAllVisible(Vector3 position)
    {
        var half = HalfSize * ViewScale;
        position.z = KeepAllVisible(position.z, _left.Position - half.x, _right.Position + half.x);
        position.y = KeepAllVisible(position.y, _up.Position - half.y, _down.Position + half.y);
        return position;
    }

    /// <summary>Called before the camera jumps: the next borders apply at once.</summary>
    public void ResetBorders() => Array.ForEach([_right, _left, _down, _up], static border => border.Reset());

    /// <summary>Returns to the zoom that applies when the view needn't show a whole fight.</summary>
    public void ResetZoom() => ViewScale = FixedViewScale ?? 1;

    protected override void Awake() => (_camera, _autoSize) = (GetComponent<Camera>()!, GetComponent<AutoFixedCameraSize>());

    protected override void FixedUpdate() => _lastViewScale = ViewScale;

    /// <summary>
    /// Blends between the last two physics steps, like everything that moves in them. Changes that are too small to be seen wait until they add up.
    /// </summary>
    protected override void Update()
    {
        var viewScale = Math.Abs(ViewScale - _lastViewScale) < MaxViewScaleStep ? Mathf.Lerp(_lastViewScale, ViewScale, Time.blend) : ViewScale;
        if (_camera.IsMoveVisible(Math.Abs(viewScale - _shownViewScale) * HalfSize.magnitude))
        {
            _shownViewScale = viewScale;
        }
        Show(_shownViewScale);
    }

    private void Show(float viewScale)
    {
        if (_autoSize != null && _autoSize.Share != viewScale)
        {
            _autoSize.Share = viewScale;
        }
    }

    private static float KeepAllVisible(float position, float least, float most) => least <= most ? Math.Clamp(position, least, most) : (least + most) / 2;

    private LevelEdges GetSurroundings(Vector3 position, LevelEdges level) => new(
        Mathf.Clamp(position.z - SideMargin - CoveredWidth, level.Right, level.Left), Mathf.Clamp(position.z + SideMargin, level.Right, level.Left),
        Mathf.Clamp(position.y - VerticalMargin, level.Down, level.Up), Mathf.Clamp(position.y + VerticalMargin, level.Down, level.Up));

    /// <summary>Zooms out at once but in gently, also when the type of camera has just changed.</summary>
    private void UpdateZoom(float halfWidth, float halfHeight)
    {
        var needed = Math.Clamp(Math.Max(halfWidth / HalfSize.x, halfHeight / HalfSize.y), 1, MaxViewScale);
        ViewScale = FixedViewScale ?? Math.Max(needed, Mathf.SmoothDamp(ViewScale, needed, ref _zoomVelocity, ZoomInTime));
    }

    private void UpdateBorders(Vector3 focus, LevelEdges level, bool includesDead)
    {
        var visibleArea = GetSurroundings(focus, level);
        var maxSize = 2 * (FixedViewScale ?? MaxViewScale) * HalfSize;
        FindFighters(focus, includesDead);
        foreach (var (fighter, _) in _fighters)
        {
            var area = GetSurroundings(fighter.hipRig.position, level);
            var combined = new LevelEdges(Math.Min(visibleArea.Right, area.Right), Math.Max(visibleArea.Left, area.Left),
                Math.Min(visibleArea.Down, area.Down), Math.Max(visibleArea.Up, area.Up));
            var spare = _leftOut.Contains(fighter) ? ReentryMargin : 0;
            if (combined.Left - combined.Right + spare <= maxSize.x && combined.Up - combined.Down + spare <= maxSize.y)
            {
                visibleArea = combined;
                _leftOut.Remove(fighter);
            }
            else
            {
                _leftOut.Add(fighter);
            }
        }
        _right.GlideTo(visibleArea.Right);
        _left.GlideTo(visibleArea.Left);
        _down.GlideTo(visibleArea.Down);
        _up.GlideTo(visibleArea.Up);
    }

    /// <summary>The nearest first.</summary>
    private void FindFighters(Vector3 focus, bool includesDead)
    {
        _fighters.Clear();
        foreach (var fighter in GameMgr.ins?.characterAllList ?? [])
        {
            if (fighter != null && (includesDead || !fighter.info.isNotAlive))
            {
                _fighters.Add((fighter, (fighter.hipRig.position - focus).magnitude + (_leftOut.Contains(fighter) ? ReplacementDistance : 0)));
            }
        }
        _fighters.Sort(static (x, y) => x.Distance.CompareTo(y.Distance));
    }

    /// <summary>A border that moves outwards in time for fighters who run towards it, and comes back slowly.</summary>
    private sealed class Border(int outwards)
    {
        private const float MoveOutTime = 0.3f;
        private const float MoveBackTime = 1.2f;

        /// <summary>Units per second. Faster fighters aren't running: they were teleported, or are flying through the air.</summary>
        private const float MaxRunSpeed = 12;

        private float _lastTarget = float.NaN;
        private float _speed;

        public float Position { get; private set; }

        public void Reset() => (_lastTarget, _speed) = (float.NaN, 0);

        public void GlideTo(float to)
        {
            if (float.IsNaN(_lastTarget))
            {
                (Position, _lastTarget) = (to, to);
            }
            var targetSpeed = (to - _lastTarget) / Time.deltaTime;
            _lastTarget = to;
            var isMovingOut = (to - Position) * outwards > 0;
            // Otherwise the border would always lag behind.
            var ahead = isMovingOut && targetSpeed * outwards is > 0 and < MaxRunSpeed ? targetSpeed * MoveOutTime : 0;
            Position = Mathf.SmoothDamp(Position, to + ahead, ref _speed, isMovingOut ? MoveOutTime : MoveBackTime);
        }
    }
}
