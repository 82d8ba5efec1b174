using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Maps;
using Client.Match;
using Client.Player;
using Client.Weapons;

namespace Client.Ai;

/// <summary>Keeps the navigation grid of the running level up to date, a few columns in each step. All bots share it.</summary>
public sealed class NavigationGridBuilder : SceneSingleton<NavigationGridBuilder>
{
    private const int ColumnsPerStep = 8;

    /// <summary>Objects above each other.</summary>
    private const int MostInColumn = 64;

    /// <summary>The field of levels that don't define its size.</summary>
    private static readonly LevelEdges s_usualField = new(-24, 24, -20, 30);

    /// <summary>How far beside the outermost pieces others may still land that move or are pushed.</summary>
    private const float Margin = 8;

    /// <summary>The y component of a normal that leans 50 degrees.</summary>
    private const float Steep = 0.64f;

    private readonly RaycastHit[] _tops = new RaycastHit[MostInColumn];
    private readonly RaycastHit[] _undersides = new RaycastHit[MostInColumn];
    private readonly Span[] _spans = new Span[MostInColumn];
    private LevelEdges _field;
    private TimedHazards _timedHazards = null!;
    private MoveTable _moves = null!;
    private int _next;

    /// <summary>Made when the first bot asks for it.</summary>
    public static NavigationGridBuilder Present => ins ?? new GameObject("LevelNavigation").AddComponent<NavigationGridBuilder>();

    [NotCopied] public NavigationGrid Grid { get; private set; } = null!;

    [NotCopied] public RoutePlanner Routes { get; private set; } = null!;

    protected override void Awake()
    {
        base.Awake();
        Begin(true);
        GameMgr.GameHasStartEvent += Begin;
    }

    protected override void FixedUpdate() => Look(ColumnsPerStep);

    protected override void OnDestroy()
    {
        GameMgr.GameHasStartEvent -= Begin;
        base.OnDestroy();
    }

    /// <summary>Called when a level begins or ends; a new one is looked at as a whole.</summary>
    private void Begin(bool begins)
    {
        if (!begins)
        {
            return;
        }
        _field = GameMgr.ins?.edgebox_gaming.Edges ?? s_usualField;
        Grid = GridOf(_field.Right, _field.Left);
        _moves = new MoveTable(Grid);
        Routes = new RoutePlanner(Grid, _moves);
        _timedHazards = new TimedHazards(Grid);
        // Twice, since moves depend on everything around them.
        Look(Grid.Columns);
        Look(Grid.Columns);
    }

    /// <summary>A grid for the part of the level that has pieces: so a wide level costs no more than its contents.</summary>
    private static NavigationGrid GridOf(float right, float left)
    {
        var (first, last) = (left, right);
        foreach (var thing in FindObjectsOfType<Collider>())
        {
            if ((1 << thing.gameObject.layer & ConstLayers.Solid) != 0 && thing.GetComponent<EdgeBox>() == null)
            {
                (first, last) = (Math.Min(first, thing.bounds.min.z), Math.Max(last, thing.bounds.max.z));
            }
        }
        foreach (var stop in FindObjectsOfType<RingMover>().SelectMany(static mover => mover.positions).Where(static stop => stop != null))
        {
            (first, last) = (Math.Min(first, stop!.position.z), Math.Max(last, stop.position.z));
        }
        // The columns stay where they are, whatever is left out beside them.
        var skipped = MathF.Floor(Math.Max(0, first - Margin - right) / NavigationGrid.ColumnWidth);
        var from = right + skipped * NavigationGrid.ColumnWidth;
        return new NavigationGrid(from, Math.Max(from, Math.Min(left, last + Margin)));
    }

    private void Look(int columns)
    {
        for (; columns > 0; columns--)
        {
            _next = (_next + 1) % Grid.Columns;
            Look(_next, Grid.PlaceOf(_next));
            _moves.Refresh(_next);
        }
    }

    /// <summary>Ray casts from above find the tops of objects, those from below their undersides.</summary>
    private void Look(int column, float z)
    {
        var height = _field.Up - _field.Down;
        var tops = _tops.AsSpan(0, Physics.RaycastNonAlloc(new Vector3(0, _field.Up, z), Vector3.down, _tops, height, ConstLayers.Solid));
        var undersides = _undersides.AsSpan(0, Physics.RaycastNonAlloc(new Vector3(0, _field.Down, z), Vector3.up, _undersides, height, ConstLayers.Solid));
        var count = 0;
        foreach (var top in tops)
        {
            var kind = KindOf(top);
            if (kind != SpanKind.Deadly && (top.collider.isTrigger || IsLoose(top)))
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
            _spans[count] = new Span(bottom, top.point.y, kind, BounceOf(top.collider));
            if (kind == SpanKind.Deadly && top.rigidbody is not null)
            {
                _timedHazards.Remember(column, _spans[count]);
            }
            count++;
        }
        count = _timedHazards.Add(column, z, _spans, count);
        Grid.Set(column, _spans.AsSpan(0, count));
    }

    private static SpanKind KindOf(in RaycastHit top) =>
        Hazards.IsDeadly(top.collider.gameObject) ? SpanKind.Deadly
        : top.normal.y < Steep ? SpanKind.Steep
        : top.collider.GetComponentInParent<TemporarySurface>() is { IsAboutToVanish: true } ? SpanKind.Fleeting
        : SpanKind.Ground;

    private static float BounceOf(Collider thing) => thing.GetComponent<Trampoline>() is { } trampoline ? trampoline.characterSpeed : 0;

    /// <summary>True for what doesn't count as ground: loose weapons, on which nobody stands for long, and snakes, like fighters.</summary>
    private static bool IsLoose(in RaycastHit hit) =>
        hit.rigidbody is { } body && (body.GetComponent<WeaponArmer>() != null || CharacterLayers.Contains(body.transform.root.gameObject.layer));
}
