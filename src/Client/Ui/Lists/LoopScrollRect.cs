using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>
/// A row or column of any number of cells, which may differ in size. Only the visible ones exist, and at most one more on each side.
/// <see cref="prefabSource"/> supplies them, and <see cref="dataSource"/> fills them, unless they fill themselves (<see cref="ILoopListViewItem"/>).
/// <see cref="RefillCells"/> shows the list.
/// </summary>
public class LoopScrollRect : LScrollRect
{
    private const float SnapDuration = 0.12f;

    /// <summary>How many more entries the scroll bar of an endless list assumes.</summary>
    private const int EndlessEntriesAhead = 10_000;

    /// <summary>More than any view shows. Stops the filling when a plug-in sets sizes that never fill the view.</summary>
    private const int MaxCells = 500;

    /// <summary>Below this speed, the list snaps to a cell.</summary>
    private const float MaxSnapSpeed = 120;

    private readonly record struct Cell(RectTransform Root, ILoopListViewItem? Item, bool HasSizeFitter);

    private readonly List<Cell> _cells = [];

    /// <summary>The pitch of a cell is the distance from its start to that of the next one.</summary>
    private AverageCellLength _averagePitch;
    private int _first;
    private int _nextId;
    private bool _isFilled;
    private int _targetIndex = -1;
    private float _targetSpeed;
    private float _snapSpeed;

    /// <summary>Supplies the cells and reuses returned ones.</summary>
    public LoopScrollCells? prefabSource { get; set; }

    public LoopScrollDataSource? dataSource { get; set; } = LoopScrollSendIndexSource.Instance;

    /// <summary>Negative for an endless list.</summary>
    public int totalCount { get; set; }

    /// <summary>The space between cells.</summary>
    public float spacing { get; set; }

    /// <summary>The list stops with a cell in the middle.</summary>
    public bool snapsToCenter { get; set; }

    /// <summary>How far it gives way when it is pulled beyond its ends.</summary>
    public float rubberScale
    {
        get => stretch;
        set => stretch = value;
    }

    /// <summary>Without a <see cref="prefabSource"/>, cells are copies of this object, or else of the first one in the content.</summary>
    public GameObject? template { get; set; }

    /// <summary>The cells receive these values instead of their indices.</summary>
    [NotCloned]
    public object?[] objectsToFill
    {
        set
        {
            dataSource = new LoopScrollArraySource(value);
            totalCount = value.Length;
        }
    }

    private int Count => totalCount < 0 ? int.MaxValue : totalCount;

    private int End => _first + _cells.Count;

    /// <summary>The estimated length of the entries after the existing cells.</summary>
    private float LengthAhead => (totalCount < 0 ? EndlessEntriesAhead : totalCount - End) * _averagePitch.Value;

    private float ContentLength => _cells.Count == 0 ? 0 : GetPosition(_cells[^1]) + GetLength(_cells[^1]);

    public void ClearCells()
    {
        while (_cells.Count > 0)
        {
            Remove(_cells.Count - 1);
        }
        (_isFilled, _first, _targetIndex) = (false, 0, -1);
    }

    /// <summary>Refills the list, with the entry at the index <paramref name="offset"/> at the view's beginning.</summary>
    /// <param name="fillViewRect">If too few entries follow: true fills the view with earlier ones at once, false lets the list scroll there smoothly.</param>
    public void RefillCells(int offset = 0, bool fillViewRect = false)
    {
        ResetTo(offset);
        if (fillViewRect && End == Count && ViewEnd > ContentLength)
        {
            Slide(ContentLength - ViewEnd);
            Fill();
            Slide(Math.Max(0, -ViewStart));
        }
    }

    /// <summary>Refills the list, with the view's end at the entry that is <paramref name="offset"/> entries before the last one.</summary>
    public void RefillCellsFromEnd(int offset = 0)
    {
        ResetTo(totalCount < 0 ? 0 : totalCount - 1 - offset);
        if (_cells.Count > 0)
        {
            var last = _cells[Math.Max(0, Count - 1 - offset - _first)];
            Slide(GetPosition(last) + GetLength(last) - ViewEnd);
            Fill();
            Slide(Math.Max(0, _first == 0 ? -ViewStart : 0));
        }
    }

    /// <summary>Fills the visible cells again. Whatever their new sizes, the first of them stays where it is.</summary>
    public void RefreshCells()
    {
        if (!_isFilled)
        {
            return;
        }
        var firstVisible = 0;
        while (firstVisible < _cells.Count - 1 && GetPosition(_cells[firstVisible]) + GetLength(_cells[firstVisible]) <= ViewStart)
        {
            firstVisible++;
        }
        var before = _cells.Count == 0 ? 0 : GetPosition(_cells[firstVisible]);
        var offset = 0f;
        for (var i = 0; i < _cells.Count && _first + i < Count; i++)
        {
            Show(_cells[i], _first + i);
            SetPosition(_cells[i], offset);
            offset += GetPitch(_cells[i]);
        }
        Slide(_cells.Count == 0 ? 0 : GetPosition(_cells[firstVisible]) - before);
        Fill();
    }

    /// <summary>Scrolls smoothly until this entry is at the view's beginning, or as near as possible.</summary>
    /// <param name="speed">In units a second; 0 jumps there at once.</param>
    public void SrollToCell(int index, float speed)
    {
        if (index < 0 || index >= Count || !_isFilled)
        {
            return;
        }
        StopMovement();
        (_targetIndex, _targetSpeed) = (index, speed);
        if (!(speed > 0))
        {
            RefillCells(index, true);
        }
    }

    public override void OnBeginDrag(PointerEventData? eventData)
    {
        _targetIndex = -1;
        base.OnBeginDrag(eventData);
    }

    public override void OnScroll(PointerEventData? eventData)
    {
        _targetIndex = -1;
        base.OnScroll(eventData);
    }

    protected override void LateUpdate()
    {
        if (_isFilled && !isDragged)
        {
            UpdateScrolling();
        }
        base.LateUpdate();
        if (_isFilled)
        {
            Fill();
        }
    }

    private void ResetTo(int index)
    {
        ClearCells();
        if (content is not { } list)
        {
            return;
        }
        prefabSource ??= template != null || list.childCount > 0 ? new TemplateCells(template.Alive() ?? list.GetChild(0).gameObject) : null;
        if (prefabSource is null)
        {
            return;
        }
        StopMovement();
        (list.anchorMin, list.anchorMax, list.pivot) = (PlaceAtStart(list.anchorMin), PlaceAtStart(list.anchorMax), PlaceAtStart(list.pivot));
        ContentTranslate(-list.anchoredPosition);
        (_isFilled, _first) = (true, Math.Clamp(index, 0, Math.Max(0, Count - 1)));
        Fill();
    }

    private Vector2 PlaceAtStart(Vector2 anchor)
    {
        anchor[Axis] = StartAnchor;
        return anchor;
    }

    private void Fill()
    {
        while (_cells.Count > 0 && End > Count)
        {
            Remove(_cells.Count - 1);
        }
        _first = Math.Min(_first, Math.Max(0, Count - 1));
        // The number of entries may have changed.
        UpdateContentSize();
        var ends = GetEndDistances(ContentLength);
        if (_cells.Count > 0 && (ViewStart > ContentLength || ViewEnd < 0))
        {
            Jump();
        }
        UpdateCells();
        if (!snapsToCenter && StayAtEnd(ends, ContentLength, _first == 0, End == Count))
        {
            UpdateCells();
        }
        UpdateContentSize();
    }

    private void UpdateCells()
    {
        while (End < Count && ViewEnd >= ContentLength && _cells.Count < MaxCells)
        {
            Add(_cells.Count, End, _cells.Count == 0 ? 0 : GetPosition(_cells[^1]) + GetPitch(_cells[^1]));
        }
        while (_first > 0 && ViewStart <= 0 && _cells.Count < MaxCells)
        {
            _first--;
            Shift(GetPitch(Add(0, _first, 0)), 1);
        }
        // One hidden cell stays on each side: the arrow keys find it there.
        while (_cells.Count > 2 && GetPosition(_cells[1]) + GetLength(_cells[1]) < ViewStart)
        {
            var pitch = GetPitch(_cells[0]);
            Remove(0);
            _first++;
            Shift(-pitch, 0);
        }
        while (_cells.Count > 2 && GetPosition(_cells[^2]) > ViewEnd)
        {
            Remove(_cells.Count - 1);
        }
    }

    /// <summary>The scroll bar was dragged far away: skips the cells in between.</summary>
    private void Jump()
    {
        var pitch = _averagePitch.Value;
        var target = (int)Math.Clamp(_first + Math.Floor(ViewStart / (double)pitch), 0, Count - 1);
        if (target == _first)
        {
            return;
        }
        Slide((_first - target) * pitch);
        while (_cells.Count > 0)
        {
            Remove(_cells.Count - 1);
        }
        _first = target;
    }

    private void UpdateContentSize()
    {
        var size = content!.sizeDelta;
        size[Axis] = ContentLength;
        content.sizeDelta = size;
        // Lets the first and the last cell reach the middle.
        var spare = snapsToCenter ? Math.Max(0, (ViewLength - _averagePitch.Value) / 2) : 0;
        SetHiddenLengths(_first * _averagePitch.Value + spare, LengthAhead + spare);
        foreach (var cell in _cells)
        {
            if (cell.Item is { } item)
            {
                item.DistanceWithViewPortSnapCenter = GetDistanceFromMiddle(cell);
            }
        }
    }

    /// <summary>Scrolls to the entry that a script requested, or snaps to the nearest cell.</summary>
    private void UpdateScrolling()
    {
        if (_targetIndex >= 0)
        {
            var distance = _targetIndex >= _first && _targetIndex < End ? GetPosition(_cells[_targetIndex - _first]) - ViewStart
                : (_targetIndex - _first) * _averagePitch.Value - ViewStart;
            var room = ContentLength + LengthAhead - ViewEnd;
            distance = Math.Min(distance, Math.Max(0, room));
            var step = Math.Clamp(distance, -_targetSpeed * Time.unscaledDeltaTime, _targetSpeed * Time.unscaledDeltaTime);
            ScrollBy(step);
            _targetIndex = step == distance ? -1 : _targetIndex;
        }
        else if (snapsToCenter && _cells.Count > 0 && MathF.Abs(velocity[Axis]) < MaxSnapSpeed)
        {
            var nearest = GetDistanceFromMiddle(_cells[0]);
            foreach (var cell in _cells)
            {
                nearest = MathF.Abs(GetDistanceFromMiddle(cell)) < MathF.Abs(nearest) ? GetDistanceFromMiddle(cell) : nearest;
            }
            StopMovement();
            ScrollBy(Mathf.SmoothDamp(0, nearest, ref _snapSpeed, SnapDuration, float.PositiveInfinity, Time.unscaledDeltaTime));
        }
    }

    private void ScrollBy(float distance)
    {
        var position = content!.anchoredPosition;
        position[Axis] -= Direction * distance;
        SetContentAnchoredPosition(position);
    }

    /// <summary>Moves the cells from an index on within the content, and the view with them.</summary>
    private void Shift(float distance, int from)
    {
        for (var i = from; i < _cells.Count; i++)
        {
            SetPosition(_cells[i], GetPosition(_cells[i]) + distance);
        }
        Slide(distance);
    }

    private float GetPosition(Cell cell) => Direction * cell.Root.anchoredPosition[Axis];

    private float GetLength(Cell cell) => Math.Max(1, cell.Root.rect.size[Axis]);

    private float GetPitch(Cell cell) => GetLength(cell) + spacing + (cell.Item?.Padding ?? 0);

    private float GetDistanceFromMiddle(Cell cell) => GetPosition(cell) + GetLength(cell) / 2 - ViewStart - ViewLength / 2;

    private Cell Add(int at, int index, float offset)
    {
        var made = (RectTransform)prefabSource!.GetObject()!.transform;
        made.SetParent(content, false);
        (made.anchorMin, made.anchorMax, made.pivot) = (PlaceAtStart(made.anchorMin), PlaceAtStart(made.anchorMax), PlaceAtStart(made.pivot));
        var cell = new Cell(made, made.GetComponent<ILoopListViewItem>(), made.GetComponent<ContentSizeFitter>() != null);
        if (cell.Item is { IsInitHandlerCalled: false } item)
        {
            (item.ItemId, item.ItemPrefabName, item.IsInitHandlerCalled) = (_nextId++, made.name, true);
        }
        _cells.Insert(at, cell);
        Show(cell, index);
        SetPosition(cell, offset);
        _averagePitch.Add(GetPitch(cell));
        return cell;
    }

    private void Show(Cell cell, int index)
    {
        if (cell.Item is { } item)
        {
            (item.ParentListView, item.ItemIndex, item.ItemCreatedCheckFrameCount) = (this, index, Time.frameCount);
            item.OnViewShow(index);
        }
        else
        {
            cell.Root.gameObject.SetActive(true);
            dataSource?.ProvideData(cell.Root, index);
        }
        if (cell.HasSizeFitter)
        {
            LayoutRebuilder.ForceRebuildLayoutImmediate(cell.Root);
        }
    }

    private void SetPosition(Cell cell, float offset)
    {
        var position = cell.Root.anchoredPosition;
        position[Axis] = Direction * offset;
        cell.Root.anchoredPosition = position;
        if (cell.Item is { } item)
        {
            (item.StartPosOffset, item.ItemOffset) = (offset, position);
        }
    }

    private void Remove(int at)
    {
        var cell = _cells[at];
        _cells.RemoveAt(at);
        cell.Item?.OnViewHide();
        prefabSource?.ReturnObject(cell.Root);
    }
}

public class LoopVerticalScrollRect : LoopScrollRect
{
    public LoopVerticalScrollRect() => (horizontal, vertical) = (false, true);
}
