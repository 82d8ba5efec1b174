using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Maps;
using Client.Match;
using Client.Player;
using Client.Weapons;

namespace Client.Ai;

/// <summary>Keeps the navigation grid of the running level up to date, a few columns in each physics step. All bots share it.</summary>
public sealed class LevelNavigation : SceneSingleton<LevelNavigation>
{
    private const int ColumnsPerStep = 8;

    /// <summary>The maximum number of objects above each other.</summary>
    private const int MaxSpansPerColumn = 64;

    /// <summary>The level's edges when there are no edge boxes, as outside of matches.</summary>
    private static readonly LevelEdges s_defaultEdges = new(-24, 24, -20, 30);

    /// <summary>The margin beside the outermost pieces, where moving or pushed objects may still land.</summary>
    private const float Margin = 8;

    /// <summary>The y component of the normal of a 50 degree slope.</summary>
    private const float MinGroundNormalY = 0.64f;

    private readonly RaycastHit[] _tops = new RaycastHit[MaxSpansPerColumn];
    private readonly RaycastHit[] _undersides = new RaycastHit[MaxSpansPerColumn];
    private readonly ColumnSpan[] _spans = new ColumnSpan[MaxSpansPerColumn];
    private LevelEdges _edges;
    private RecurringHazards _recurringHazards = null!;
    private MoveTable _moves = null!;
    private int _nextColumn;

    /// <summary>Created on first use.</summary>
    public static LevelNavigation Current => ins ?? new GameObject("LevelNavigation").AddComponent<LevelNavigation>();

    [NotCloned] public NavigationGrid Grid { get; private set; } = null!;

    [NotCloned] public RoutePlanner Routes { get; private set; } = null!;

    protected override void Awake()
    {
        base.Awake();
        OnLevelChanged(true);
        GameMgr.GameHasStartEvent += OnLevelChanged;
    }

    protected override void FixedUpdate() => ScanColumns(ColumnsPerStep);

    protected override void OnDestroy()
    {
        GameMgr.GameHasStartEvent -= OnLevelChanged;
        base.OnDestroy();
    }

    /// <summary>Called when a level starts or ends; scans a new level completely.</summary>
    private void OnLevelChanged(bool begins)
    {
        if (!begins)
        {
            return;
        }
        _edges = GameMgr.ins?.edgebox_gaming.Edges ?? s_defaultEdges;
        Grid = CreateGrid(_edges.Right, _edges.Left);
        _moves = new MoveTable(Grid);
        Routes = new RoutePlanner(Grid, _moves);
        _recurringHazards = new RecurringHazards(Grid);
        // Twice, since the moves from a column depend on the columns around it, which the first pass hasn't all scanned yet.
        ScanColumns(Grid.ColumnCount);
        ScanColumns(Grid.ColumnCount);
    }

    /// <summary>Creates a grid for the part of the level that has pieces, so that a wide level costs no more than its contents.</summary>
    private static NavigationGrid CreateGrid(float right, float left)
    {
        var (minZ, maxZ) = (left, right);
        foreach (var collider in FindObjectsOfType<Collider>())
        {
            if ((1 << collider.gameObject.layer & ConstLayers.Solid) != 0 && collider.GetComponent<EdgeBox>() == null)
            {
                (minZ, maxZ) = (Math.Min(minZ, collider.bounds.min.z), Math.Max(maxZ, collider.bounds.max.z));
            }
        }
        foreach (var stop in FindObjectsOfType<RouteMover>().SelectMany(static mover => mover.positions).Where(static stop => stop != null))
        {
            (minZ, maxZ) = (Math.Min(minZ, stop!.position.z), Math.Max(maxZ, stop.position.z));
        }
        // Columns keep their positions, regardless of how much is skipped beside them.
        var skipped = MathF.Floor(Math.Max(0, minZ - Margin - right) / NavigationGrid.ColumnWidth);
        var from = right + skipped * NavigationGrid.ColumnWidth;
        return new NavigationGrid(from, Math.Max(from, Math.Min(left, maxZ + Margin)));
    }

    private void ScanColumns(int columns)
    {
        for (; columns > 0; columns--)
        {
            _nextColumn = (_nextColumn + 1) % Grid.ColumnCount;
            ScanColumn(_nextColumn, Grid.GetColumnCenter(_nextColumn));
            _moves.Refresh(_nextColumn);
        }
    }

    /// <summary>Ray casts from above find the tops of objects, those from below their undersides.</summary>
    private void ScanColumn(int column, float z)
    {
        var height = _edges.Up - _edges.Down;
        var tops = _tops.AsSpan(0, Physics.RaycastNonAlloc(new Vector3(0, _edges.Up, z), Vector3.down, _tops, height, ConstLayers.Solid));
        var undersides = _undersides.AsSpan(0, Physics.RaycastNonAlloc(new Vector3(0, _edges.Down, z), Vector3.up, _undersides, height, ConstLayers.Solid));
        var count = 0;
        foreach (var top in tops)
        {
            var kind = GetSpanKind(top);
            if (kind != SpanKind.Deadly && (top.collider.isTrigger || IsWeaponOrCharacter(top)))
            {
                continue;
            }
            var bottom = top.point.y;
            foreach (var underside in undersides)
            {
                if (underside.collider == top.collider)
                {
                    bottom = Math.Min(bottom, underside.point.y);
                }
            }
            _spans[count] = new ColumnSpan(bottom, top.point.y, kind, GetBounceSpeed(top.collider));
            if (kind == SpanKind.Deadly && top.rigidbody is not null)
            {
                _recurringHazards.Remember(column, _spans[count]);
            }
            count++;
        }
        count = _recurringHazards.Add(column, z, _spans, count);
        Grid.Set(column, _spans.AsSpan(0, count));
    }

    private static SpanKind GetSpanKind(in RaycastHit top) =>
        Hazards.IsDeadly(top.collider.gameObject) ? SpanKind.Deadly
        : top.normal.y < MinGroundNormalY ? SpanKind.Steep
        : top.collider.GetComponentInParent<TemporarySurface>() is { IsAboutToVanish: true } ? SpanKind.Vanishing
        : SpanKind.Ground;

    private static float GetBounceSpeed(Collider collider) => collider.GetComponent<Trampoline>() is { } trampoline ? trampoline.characterSpeed : 0;

    /// <summary>Whether an object doesn't count as ground: loose weapons, which roll away, and snakes and fighters.</summary>
    private static bool IsWeaponOrCharacter(in RaycastHit hit) =>
        hit.rigidbody is { } body && (body.GetComponent<WeaponArmer>() != null || CharacterLayers.Contains(body.transform.root.gameObject.layer));
}
