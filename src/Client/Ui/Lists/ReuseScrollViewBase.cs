using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>A cell of a <see cref="ReuseScrollViewBase"/>. Entries are counted from 1.</summary>
public interface IReuseScrollViewItem
{
    int GetDataItemIndex();

    void StartRenderReuseScrollViewItem(int dataItemIndex, float anchoredPositionX, float anchoredPositionY);

    void EndRenderReuseScrollViewItem();

    void Dispose();
}

/// <summary>
/// A grid of cells of one size, of which only those in or next to the view exist. Content and cells have their anchors and pivots in the middle.
/// </summary>
public abstract class ReuseScrollViewBase : ScriptBehaviour
{
    /// <summary>The content has to move farther than this before the visible cells are determined again.</summary>
    private const float MinMovement = 3;

    private readonly List<IReuseScrollViewItem> _cells = [];
    private readonly HashSet<int> _entriesToShow = [];
    private Vector2 _lastPosition;
    private int _count;
    private int _rows;
    private int _columns;
    private int _linesAhead;

    public ScrollRect mScrollRect { get; set; } = null!;

    public RectTransform viewportRectTransform { get; set; } = null!;

    public RectTransform contentRectTransform { get; set; } = null!;

    public float viewItemWidth { get; set; } = 100;

    public float viewItemHeight { get; set; } = 30;

    public float spacingX { get; set; }

    public float spacingY { get; set; }

    public float borderX { get; set; }

    public float borderY { get; set; }

    /// <summary>0 for as many as needed.</summary>
    public int row { get; set; }

    /// <summary>0 for as many as needed.</summary>
    public int column { get; set; } = 1;

    /// <summary>Entries fill row after row; otherwise column after column.</summary>
    public bool isOrderByRightOrDown { get; set; } = true;

    private Vector2 CellDistance => new(viewItemWidth + spacingX, viewItemHeight + spacingY);

    /// <summary>One more line for arrow keys, which can only go to cells that exist.</summary>
    private static int LinesForKeys => EventSystem.isUsingKeys ? 1 : 0;

    /// <summary>Shows this number of entries. The upper left corner stays where it is.</summary>
    public virtual void Initialize(int dataItemCount)
    {
        _count = Math.Max(0, dataItemCount);
        for (var i = _cells.Count - 1; i >= 0; i--)
        {
            HideCell(_cells[i]);
        }
        _cells.Clear();
        UpdateLayout();
        SetContentPositionWhenInitialize();
        _lastPosition = contentRectTransform.anchoredPosition;
        mScrollRect.onValueChanged!.RemoveListener(OnMoved);
        mScrollRect.onValueChanged.AddListener(OnMoved);
        UpdateVisibleCells();
    }

    /// <summary>Sizes the content for all entries, and keeps its upper left corner in place.</summary>
    public virtual void SetContentPositionWhenInitialize()
    {
        var view = viewportRectTransform.rect.size;
        var before = contentRectTransform.rect.size;
        var size = new Vector2(
            Math.Max(view.x, 2 * borderX + _columns * CellDistance.x - spacingX),
            Math.Max(view.y, 2 * borderY + _rows * CellDistance.y - spacingY));
        contentRectTransform.sizeDelta += size - before;
        contentRectTransform.anchoredPosition += new Vector2(size.x - before.x, before.y - size.y) / 2;
    }

    public abstract IReuseScrollViewItem SpawnIReuseScrollViewItem();

    public abstract void RecycleIReuseScrollViewItem(IReuseScrollViewItem item);

    public virtual void Dispose()
    {
        for (var i = _cells.Count - 1; i >= 0; i--)
        {
            _cells[i].Dispose();
        }
        _cells.Clear();
        _count = 0;
    }

    protected override void Update()
    {
        if (_count > 0 && _linesAhead != LinesForKeys)
        {
            UpdateVisibleCells();
        }
    }

    private static int CountLines(int count, int perLine) => (count + perLine - 1) / perLine;

    private void UpdateLayout()
    {
        if (row > 0 && column > 0)
        {
            // The message says that row and column must not both be above 0.
            Debug.LogError($"设置的限定行列参数有问题!!! row:{row}, column:{column}, 行列参数不能同时大于0");
        }
        else if (row > 0)
        {
            (_rows, _columns) = (row, CountLines(_count, row));
        }
        else if (column > 0)
        {
            (_rows, _columns) = (CountLines(_count, column), column);
        }
        else
        {
            // As square as possible.
            var side = (int)MathF.Sqrt(_count);
            var other = side * side == _count ? side : side + 1;
            side = side * other < _count ? other : side;
            (_rows, _columns) = isOrderByRightOrDown ? (other, side) : (side, other);
        }
    }

    private void OnMoved(Vector2 position)
    {
        var moved = contentRectTransform.anchoredPosition - _lastPosition;
        if (MathF.Abs(moved.x) > MinMovement || MathF.Abs(moved.y) > MinMovement)
        {
            _lastPosition = contentRectTransform.anchoredPosition;
            UpdateVisibleCells();
        }
    }

    private void UpdateVisibleCells()
    {
        _linesAhead = LinesForKeys;
        var view = viewportRectTransform.rect.size;
        var overhang = (contentRectTransform.rect.size - view) / 2;
        var left = overhang.x - contentRectTransform.anchoredPosition.x;
        var top = overhang.y + contentRectTransform.anchoredPosition.y;
        var (firstRow, lastRow) = GetVisibleRange(top, view.y, borderY, CellDistance.y, _rows);
        var (firstColumn, lastColumn) = GetVisibleRange(left, view.x, borderX, CellDistance.x, _columns);
        _entriesToShow.Clear();
        for (var r = firstRow; r <= lastRow; r++)
        {
            for (var c = firstColumn; c <= lastColumn; c++)
            {
                var index = isOrderByRightOrDown ? c + _columns * (r - 1) : r + _rows * (c - 1);
                if (index <= _count)
                {
                    _entriesToShow.Add(index);
                }
            }
        }
        for (var i = _cells.Count - 1; i >= 0; i--)
        {
            if (!_entriesToShow.Remove(_cells[i].GetDataItemIndex()))
            {
                HideCell(_cells[i]);
                _cells.RemoveAt(i);
            }
        }
        foreach (var index in _entriesToShow)
        {
            ShowCell(index);
        }
    }

    /// <summary>The first and the last visible line, with one more before them, and one after them for the keys.</summary>
    private (int first, int last) GetVisibleRange(float start, float length, float border, float cellDistance, int lines) =>
        lines == 0 ? (1, 0)
        : (Math.Clamp((int)MathF.Floor((start - border) / cellDistance), 1, lines),
            Math.Clamp((int)MathF.Ceiling((start + length) / cellDistance) + _linesAhead, 1, lines));

    private void ShowCell(int index)
    {
        var perLine = isOrderByRightOrDown ? _columns : _rows;
        var (line, position) = ((index - 1) / perLine, (index - 1) % perLine);
        var (r, c) = isOrderByRightOrDown ? (line, position) : (position, line);
        var size = contentRectTransform.rect.size;
        var item = SpawnIReuseScrollViewItem();
        _cells.Add(item);
        item.StartRenderReuseScrollViewItem(
            index, borderX + viewItemWidth / 2 + c * CellDistance.x - size.x / 2, size.y / 2 - borderY - viewItemHeight / 2 - r * CellDistance.y);
    }

    private void HideCell(IReuseScrollViewItem item)
    {
        item.EndRenderReuseScrollViewItem();
        RecycleIReuseScrollViewItem(item);
    }
}
