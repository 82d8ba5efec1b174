/*
 * Places children in a grid whose column and row counts come from a constraint or from the space
 * available. The horizontal pass collects the children and reports a width, then sizes them; the
 * vertical pass derives the height from the width now in effect, and finally positions the
 * children on both axes. Both passes share the child list of the base class, so the horizontal
 * calculation has to run first.
 */
namespace EngineApi.UI;

/// <summary>Arranges children in cells of equal size.</summary>
public class GridLayoutGroup : LayoutGroup
{
    // Keeps rounding errors from adding or removing a row or column when the cells fit exactly.
    private const float Tolerance = 0.001f;

    public enum Corner
    {
        UpperLeft = 0,
        UpperRight = 1,
        LowerLeft = 2,
        LowerRight = 3,
    }

    public enum Axis
    {
        Horizontal = 0,
        Vertical = 1,
    }

    public enum Constraint
    {
        Flexible = 0,
        FixedColumnCount = 1,
        FixedRowCount = 2,
    }

    private Corner _startCorner;
    private Axis _startAxis;
    private Vector2 _cellSize = new(100, 100);
    private Vector2 _spacing;
    private Constraint _constraint;
    private int _constraintCount = 2;

    /// <summary>The corner where the first cell is.</summary>
    public Corner startCorner
    {
        get => _startCorner;
        set => SetProperty(ref _startCorner, value);
    }

    /// <summary>Whether rows or columns are filled first.</summary>
    public Axis startAxis
    {
        get => _startAxis;
        set => SetProperty(ref _startAxis, value);
    }

    public Vector2 cellSize
    {
        get => _cellSize;
        set => SetProperty(ref _cellSize, value);
    }

    public Vector2 spacing
    {
        get => _spacing;
        set => SetProperty(ref _spacing, value);
    }

    public Constraint constraint
    {
        get => _constraint;
        set => SetProperty(ref _constraint, value);
    }

    public int constraintCount
    {
        get => _constraintCount;
        // At least 1, because LinesFor and SetLayoutVertical divide by it.
        set => SetProperty(ref _constraintCount, Math.Max(1, value));
    }

    public override void CalculateLayoutInputHorizontal()
    {
        base.CalculateLayoutInputHorizontal();
        // Without a constraint, one column is the minimum and a roughly square grid is preferred:
        // 10 children give ceil(3.16) = 4 columns.
        var (min, preferred) = _constraint switch
        {
            Constraint.FixedColumnCount => (_constraintCount, _constraintCount),
            Constraint.FixedRowCount => (LinesFor(_constraintCount), LinesFor(_constraintCount)),
            _ => (1, (int)MathF.Ceiling(MathF.Sqrt(rectChildren.Count))),
        };
        SetLayoutInputForAxis(SpaceFor(min, 0), SpaceFor(preferred, 0), -1, 0);
    }

    public override void CalculateLayoutInputVertical()
    {
        // The flexible case reads the width that the horizontal pass has already applied, so the
        // height follows from the real number of columns.
        var rows = _constraint switch
        {
            Constraint.FixedColumnCount => LinesFor(_constraintCount),
            Constraint.FixedRowCount => _constraintCount,
            _ => LinesFor(CellsThatFit(0)),
        };
        var height = SpaceFor(rows, 1);
        SetLayoutInputForAxis(height, height, -1, 1);
    }

    /// <summary>
    /// Only sizes are set here. Positions wait for the vertical pass, as the number of rows and the
    /// height aren't settled yet.
    /// </summary>
    public override void SetLayoutHorizontal()
    {
        foreach (var child in rectChildren)
        {
            // With both anchors in one point, sizeDelta is the child's actual size.
            child.anchorMin = Vector2.up;
            child.anchorMax = Vector2.up;
            child.sizeDelta = _cellSize;
        }
    }

    public override void SetLayoutVertical()
    {
        var count = rectChildren.Count;
        // Without children the upper limits below would be 0, and Math.Clamp throws if the maximum
        // is less than the minimum.
        if (count == 0)
        {
            return;
        }
        var (columns, rows) = _constraint switch
        {
            Constraint.FixedColumnCount => (_constraintCount, LinesFor(_constraintCount)),
            Constraint.FixedRowCount => (LinesFor(_constraintCount), _constraintCount),
            _ => (CellsThatFit(0), CellsThatFit(1)),
        };
        var horizontal = _startAxis == Axis.Horizontal;
        var perLine = horizontal ? columns : rows;
        // Rounds up: 7 children at 3 per line give 9 / 3 = 3 lines. The sum is a long because
        // perLine can be int.MaxValue.
        var lines = (count + (long)perLine - 1) / perLine;
        // Limits the counts to what the children can occupy, so that alignment applies to that
        // block: 2 children in 5 columns are aligned as 2 columns. perLine stays as it was.
        columns = (int)Math.Clamp(columns, 1, horizontal ? count : lines);
        rows = (int)Math.Clamp(rows, 1, horizontal ? lines : count);
        var step = _cellSize + _spacing;
        var start = new Vector2(
            GetStartOffset(0, columns * step.x - _spacing.x),
            GetStartOffset(1, rows * step.y - _spacing.y));
        for (var i = 0; i < count; i++)
        {
            // With 3 per line, child 5 is at column 2, row 1 if rows are filled first, and at
            // column 1, row 2 otherwise.
            var (x, y) = horizontal ? (i % perLine, i / perLine) : (i / perLine, i % perLine);
            if (_startCorner is Corner.UpperRight or Corner.LowerRight)
            {
                // Positions are measured from the left and the top, so starting at the right or
                // the bottom mirrors the cell index.
                x = columns - 1 - x;
            }
            if (_startCorner is Corner.LowerLeft or Corner.LowerRight)
            {
                y = rows - 1 - y;
            }
            SetChildAlongAxis(rectChildren[i], 0, start.x + step.x * x, _cellSize.x);
            SetChildAlongAxis(rectChildren[i], 1, start.y + step.y * y, _cellSize.y);
        }
    }

    private int LinesFor(int perLine) => (int)MathF.Ceiling(rectChildren.Count / (float)perLine - Tolerance);

    /// <summary>
    /// One gap fewer than cells: 3 cells of 100 with spacing 10 and padding 20 take 20 + 330 - 10 =
    /// 340.
    /// </summary>
    private float SpaceFor(int cells, int axis) => GetPadding(axis) + (_cellSize[axis] + _spacing[axis]) * cells - _spacing[axis];

    /// <summary>
    /// The inverse of SpaceFor. The spacing is added because the last cell needs no gap: 340 wide
    /// gives (340 - 20 + 10) / 110 = 3. At least one cell fits, and cells without a positive step
    /// fit without limit.
    /// </summary>
    private int CellsThatFit(int axis)
    {
        var step = _cellSize[axis] + _spacing[axis];
        return step <= 0
            ? int.MaxValue
            : Math.Max(1, (int)MathF.Floor((rectTransform.rectSize[axis] - GetPadding(axis) + _spacing[axis] + Tolerance) / step));
    }
}
