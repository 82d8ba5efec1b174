using EngineApi.EventSystems;

namespace Client.Ui;

/// <summary>
/// A list of any length, in rows (or columns, when it scrolls sideways) of cells that may differ in size. Only visible cells exist, and the content
/// spans only them: cells that leave at one end are reused at the other. The content then moves one way and its cells the other, so that they stay in
/// place on the screen. Lines are the rows or columns; all lengths are measured in the scrolling direction, so the length of a row is its height.
/// </summary>
public class LGrid : ScriptBehaviour
{
    /// <summary>How far beyond its end the list is pulled to load more: a fraction of the length outside of the view, or of the view if all fits.</summary>
    private const float PullToLoad = 0.01f;

    public enum Direction
    {
        horizontal = 1,
        vertical = 2,
    }

    private readonly Dictionary<int, IRecycleItem> _cells = [];
    private readonly Stack<IRecycleItem> _idle = [];
    private Action<int>? _loadMore;
    private LScrollRect _scroll = null!;
    private RectTransform _content = null!;
    private AverageCellLength _lineLength;
    private int _count;
    private int _first;
    private int _last = -1;
    private bool _isVertical;
    private bool _isBeyondEnd;
    private bool _hasRequest;

    /// <summary>The list was pulled beyond its last entry, or the arrow keys have reached its last line.</summary>
    public event Action? PulledPastEnd;

    public GameObject? m_Template { get; set; }

    /// <summary>Cells in a column, when it scrolls sideways.</summary>
    public int row { get; set; } = int.MaxValue;

    /// <summary>Cells in a row, when it scrolls up and down.</summary>
    public int column { get; set; } = int.MaxValue;

    public float gapHorizontal { get; set; }

    public float gapVertical { get; set; }

    public float paddingLeft { get; set; }

    public float paddingRight { get; set; }

    public float paddingTop { get; set; }

    public float paddingBottom { get; set; }

    /// <summary>While there are fewer cells than this, none is removed.</summary>
    public int m_MaxCached { get; set; } = -1;

    /// <summary>Whether the list requests more entries when it is pulled beyond its end.</summary>
    public bool m_PullAndLoadMore { get; set; }

    public int m_OnceLoadMoreCount { get; set; } = 5;

    public Direction m_ScrollDirection => _isVertical ? Direction.vertical : Direction.horizontal;

    private int PerLine => Math.Max(1, _isVertical ? column : row);

    private float Gap => _isVertical ? gapVertical : gapHorizontal;

    private float PaddingBefore => _isVertical ? paddingTop : paddingLeft;

    private float ContentLength => _isVertical ? _content.sizeDelta.y : _content.sizeDelta.x;

    /// <param name="resetPos">Also goes back to the beginning.</param>
    public void SetData(int dataNum, bool resetPos)
    {
        _count = Math.Max(0, dataNum);
        if (resetPos)
        {
            ScrollTo(0);
            return;
        }
        Fill(_first < _count ? _first : 0);
        UpdateVisibleLines();
    }

    /// <summary>Refills the list after the requested entries were loaded.</summary>
    public void ReFillData(int count)
    {
        var (selected, index) = (EventSystem.current?.currentSelectedGameObject, GetFocusedEntry());
        var item = _cells.GetValueOrDefault(index);
        SetData(count, resetPos: false);
        _hasRequest = false;
        if (item is not null && _cells.GetValueOrDefault(index) == item)
        {
            // The cell was inactive for a moment and lost the focus, which the arrow keys need.
            EventSystem.current!.SetSelectedGameObject(selected);
        }
    }

    /// <summary>Scrolls the line of this entry to the view's beginning.</summary>
    public void SetStartIndex(int startIndex) => ScrollTo(startIndex >= 0 && startIndex < _count ? startIndex : 0);

    /// <param name="callback">Gets the number of entries to load.</param>
    public void AddListenerPullLoadMore(Action<int>? callback) => _loadMore = callback;

    protected override void Awake()
    {
        _content = transform.Find("Viewport/Content") as RectTransform ?? throw new InvalidOperationException($"{name} has no Viewport/Content");
        if (m_Template == null)
        {
            // "m_Template must not be null."
            throw new InvalidOperationException("m_Template 不能为空");
        }
        m_Template.SetActive(false);
        _scroll = GetComponent<LScrollRect>() ?? throw new InvalidOperationException($"{name} has no LScrollRect");
        _scroll.onValueChanged!.AddListener(_ => OnMoved());
        _scroll.WheelPulledPastEnd += RequestMoreIfPulled;
        _isVertical = _scroll.vertical;
    }

    protected override void OnDestroy() => (_loadMore, PulledPastEnd) = (null, null);

    private void OnMoved()
    {
        if (_count > 0)
        {
            RequestMoreIfPulled();
            UpdateVisibleLines();
        }
    }

    private void RequestMoreIfPulled()
    {
        // The end of a short list is always in view: it counts as pulled only when its beginning leaves the view.
        var pulled = Math.Min(_scroll.ViewEnd - ContentLength, _scroll.ViewStart);
        var overflow = ContentLength - _scroll.ViewLength;
        var wasBeyondEnd = _isBeyondEnd;
        _isBeyondEnd = _last == _count - 1 && (pulled > PullToLoad * (overflow > 0 ? overflow : _scroll.ViewLength) || IsFocusAtEnd());
        if (!_isBeyondEnd || wasBeyondEnd)
        {
            return;
        }
        SafeInvoker.CallAll(PulledPastEnd);
        if (m_PullAndLoadMore && !_hasRequest && _loadMore is not null)
        {
            // Set before the call, which may deliver the entries immediately.
            _hasRequest = true;
            _loadMore(m_OnceLoadMoreCount);
        }
    }

    /// <summary>Keys can't pull the list; with them, reaching the last line requests more entries.</summary>
    private bool IsFocusAtEnd() => _last >= 0 && EventSystem.isUsingKeys && GetFocusedEntry() >= _last - _last % PerLine;

    /// <summary>The entry that has the focus; -1 for none.</summary>
    private int GetFocusedEntry()
    {
        if (EventSystem.current?.currentSelectedGameObject is { } selected)
        {
            foreach (var (index, item) in _cells)
            {
                if (item is Component cell && selected.transform.IsChildOf(cell.transform))
                {
                    return index;
                }
            }
        }
        return -1;
    }

    private void ScrollTo(int index)
    {
        _scroll.StopMovement();
        _scroll.ContentTranslate(-_content.anchoredPosition);
        Fill(index);
        UpdateVisibleLines();
    }

    /// <summary>Refills the content, beginning with the line of this entry.</summary>
    private void Fill(int index)
    {
        // Backwards: the last cell released is the first one reused, so that entries keep their cells if the list still begins with the same line.
        for (var i = _last; i >= _first; i--)
        {
            Release(i);
        }
        _first = index - index % PerLine;
        _last = _first - 1;
        var position = _first == 0 ? PaddingBefore : 0;
        while (_last < _count - 1 && (_last < _first || position <= _scroll.ViewEnd))
        {
            position += AddLine(_last + 1, position) + Gap;
            _last = GetLineEnd(_last + 1);
        }
        UpdateContentSize();
    }

    private void UpdateVisibleLines()
    {
        if (_count == 0)
        {
            return;
        }
        var ends = _scroll.GetEndDistances(ContentLength);
        if (_scroll.ViewStart > ContentLength || _scroll.ViewEnd < 0)
        {
            Jump();
        }
        AddMissingLines();
        if (_scroll.StayAtEnd(ends, ContentLength, _first == 0, _last == _count - 1))
        {
            AddMissingLines();
        }
    }

    private void AddMissingLines()
    {
        while (_first > 0 && _scroll.ViewStart <= 0)
        {
            RemoveLastLine();
            AddLineBefore();
        }
        while (_last < _count - 1 && _scroll.ViewEnd >= ContentLength)
        {
            RemoveFirstLines();
            AddLineAfter();
        }
    }

    /// <summary>The scroll bar was dragged far away: skips the lines in between.</summary>
    private void Jump()
    {
        var length = _lineLength.Value + Gap;
        var lines = (_count - 1) / PerLine + 1;
        var line = _first / PerLine;
        var target = length > 0 ? Math.Clamp(line + (int)MathF.Floor(_scroll.ViewStart / length), 0, lines - 1) : line;
        if (target != line)
        {
            _scroll.Slide((line - target) * length);
            Fill(target * PerLine);
        }
    }

    private void AddLineBefore()
    {
        var last = _first - 1;
        var first = last - last % PerLine;
        var padding = first == 0 ? PaddingBefore : 0;
        Shift(AddLine(first, padding) + Gap + padding);
        _first = first;
        UpdateContentSize();
    }

    private void AddLineAfter()
    {
        var line = _last - _last % PerLine;
        AddLine(_last + 1, GetPosition(_cells[line]) + GetLineLength(line) + Gap);
        _last = GetLineEnd(_last + 1);
        UpdateContentSize();
    }

    /// <summary>Removes all lines before the view, not only one: each batch of new entries may leave one too many.</summary>
    private void RemoveFirstLines()
    {
        while (CanRecycle(_first))
        {
            var shift = GetLineLength(_first) + Gap + (_first == 0 ? PaddingBefore : 0);
            var end = GetLineEnd(_first);
            for (; _first <= end; _first++)
            {
                Release(_first);
            }
            Shift(-shift);
            UpdateContentSize();
        }
    }

    private void RemoveLastLine()
    {
        if (!CanRecycle(_last))
        {
            return;
        }
        for (var first = _last - _last % PerLine; _last >= first; _last--)
        {
            Release(_last);
        }
        UpdateContentSize();
    }

    private bool CanRecycle(int index)
    {
        if (_cells.Count < m_MaxCached || !_cells.TryGetValue(index, out var item))
        {
            return false;
        }
        var position = GetPosition(item);
        return position - Gap > _scroll.ViewEnd || position + GetLength(item) + Gap < _scroll.ViewStart;
    }

    /// <summary>Shows the entries of a line, and returns its length.</summary>
    private float AddLine(int first, float position)
    {
        var across = _isVertical ? paddingLeft : paddingTop;
        var length = 0f;
        for (int i = first, end = GetLineEnd(first); i <= end; i++)
        {
            var item = TakeCell(i);
            _cells[i] = item;
            item.OnViewShow(i);
            item.SetPosition(_isVertical ? across : position, _isVertical ? -position : -across);
            var size = item.GetSize();
            across += _isVertical ? size.x + gapHorizontal : size.y + gapVertical;
            length = Math.Max(length, _isVertical ? size.y : size.x);
        }
        _lineLength.Add(length);
        return length;
    }

    private int GetLineEnd(int index) => Math.Min(_count - 1, index - index % PerLine + PerLine - 1);

    private float GetLineLength(int first)
    {
        var length = 0f;
        for (int i = first, end = Math.Min(_last, GetLineEnd(first)); i <= end; i++)
        {
            length = Math.Max(length, GetLength(_cells[i]));
        }
        return length;
    }

    private float GetPosition(IRecycleItem item) => _isVertical ? -item.GetPosition().y : item.GetPosition().x;

    private float GetLength(IRecycleItem item) => _isVertical ? item.GetSize().y : item.GetSize().x;

    /// <summary>Moves the cells within the content, and the content the other way.</summary>
    private void Shift(float distance)
    {
        for (var i = _first; i <= _last; i++)
        {
            _cells[i].Translate(_isVertical ? new Vector2(0, -distance) : new Vector2(distance, 0));
        }
        _scroll.Slide(distance);
    }

    /// <summary>Sizes the content to the existing cells, with padding where they are the outermost.</summary>
    private void UpdateContentSize()
    {
        var size = Vector2.zero;
        for (var i = _first; i <= _last; i++)
        {
            var (position, cell) = (_cells[i].GetPosition(), _cells[i].GetSize());
            size = new Vector2(Math.Max(size.x, position.x + cell.x), Math.Max(size.y, cell.y - position.y));
        }
        if (_count > 0)
        {
            size += new Vector2(_isVertical || _last == _count - 1 ? paddingRight : 0, !_isVertical || _last == _count - 1 ? paddingBottom : 0);
        }
        _content.sizeDelta = size;
        var length = _lineLength.Value + Gap;
        _scroll.SetHiddenLengths(_first / PerLine * length, _count == 0 ? 0 : ((_count - 1) / PerLine - _last / PerLine) * length);
    }

    private IRecycleItem TakeCell(int index)
    {
        if (_cells.TryGetValue(index, out var item))
        {
            return item;
        }
        if (_idle.TryPop(out item))
        {
            item.InitFromCache(index);
            return item;
        }
        var made = Instantiate(m_Template!, _content, false);
        // Its script table is found by the name.
        made.name = m_Template!.name;
        item = made.GetComponent<IRecycleItem>() ?? made.AddComponent<RecycleViewItemForLua>();
        item.SetIndex(index);
        return item;
    }

    private void Release(int index)
    {
        if (_cells.Remove(index, out var item))
        {
            _idle.Push(item);
            item.OnViewHide(index);
        }
    }
}
