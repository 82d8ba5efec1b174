using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>
/// A list of cells in one line, of any number and size, of which only the visible ones exist. Cells come from <see cref="prefabSource"/> and are filled
/// by <see cref="dataSource"/>, or fill themselves (<see cref="ILoopListViewItem"/>). <see cref="RefillCells"/> starts it.
/// </summary>
public class LoopScrollRect : LScrollRect
{
    private const float SnapTime = 0.12f;

    /// <summary>The length of an endless list for its scroll bar, in entries.</summary>
    private const int MostAhead = 10_000;

    /// <summary>No view shows more. Plug-ins may set sizes with which a view is never full.</summary>
    private const int MostCells = 500;

    /// <summary>The speed below which it stops at a cell.</summary>
    private const float SnapBelow = 120;

    private readonly record struct Cell(RectTransform Place, ILoopListViewItem? Item, bool FitsContent);

    private readonly List<Cell> _cells = [];
    private AverageLength _mean;
    private int _first;
    private int _nextId;
    private bool _isFilled;
    private int _goal = -1;
    private float _goalSpeed;
    private float _snapSpeed;

    /// <summary>Supplies the cells, and takes them back.</summary>
    public LoopScrollCells? prefabSource { get; set; }

    public LoopScrollDataSource? dataSource { get; set; } = LoopScrollSendIndexSource.Instance;

    /// <summary>Negative for an endless list.</summary>
    public int totalCount { get; set; }

    /// <summary>The space between cells.</summary>
    public float spacing { get; set; }

    /// <summary>It comes to rest with a cell in the middle.</summary>
    public bool snapsToCenter { get; set; }

    /// <summary>How far it gives way when it is pulled beyond its ends.</summary>
    public float rubberScale
    {
        get => stretch;
        set => stretch = value;
    }

    /// <summary>Without a <see cref="prefabSource"/>, cells are copies of this object, or else of the first one in the content.</summary>
    public GameObject? template { get; set; }

    /// <summary>The cells get these values instead of their numbers.</summary>
    [NotCopied]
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
    private float LengthAhead => (totalCount < 0 ? MostAhead : totalCount - End) * _mean.Value;

    private float ContentLength => _cells.Count == 0 ? 0 : PlaceOf(_cells[^1]) + LengthOf(_cells[^1]);

    public void ClearCells()
    {
        while (_cells.Count > 0)
        {
            Remove(_cells.Count - 1);
        }
        (_isFilled, _first, _goal) = (false, 0, -1);
    }

    /// <summary>Refills the list, with this entry at the view's beginning.</summary>
    /// <param name="fillViewRect">If too few entries follow, earlier ones fill the view at once; otherwise the list glides there.</param>
    public void RefillCells(int offset = 0, bool fillViewRect = false)
    {
        Begin(offset);
        if (fillViewRect && End == Count && ViewEnd > ContentLength)
        {
            Slide(ContentLength - ViewEnd);
            Fill();
            Slide(Math.Max(0, -ViewStart));
        }
    }

    /// <summary>Refills the list, with the last entry but <paramref name="offset"/> at the view's end.</summary>
    public void RefillCellsFromEnd(int offset = 0)
    {
        Begin(totalCount < 0 ? 0 : totalCount - 1 - offset);
        if (_cells.Count > 0)
        {
            var last = _cells[Math.Max(0, Count - 1 - offset - _first)];
            Slide(PlaceOf(last) + LengthOf(last) - ViewEnd);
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
        var seen = 0;
        while (seen < _cells.Count - 1 && PlaceOf(_cells[seen]) + LengthOf(_cells[seen]) <= ViewStart)
        {
            seen++;
        }
        var before = _cells.Count == 0 ? 0 : PlaceOf(_cells[seen]);
        var place = 0f;
        for (var i = 0; i < _cells.Count && _first + i < Count; i++)
        {
            Show(_cells[i], _first + i);
            Put(_cells[i], place);
            place += PitchOf(_cells[i]);
        }
        Slide(_cells.Count == 0 ? 0 : PlaceOf(_cells[seen]) - before);
        Fill();
    }

    /// <summary>Glides until this entry is at the view's beginning, or as near as it gets.</summary>
    /// <param name="speed">In units a second.</param>
    public void SrollToCell(int index, float speed)
    {
        if (index < 0 || index >= Count || !_isFilled)
        {
            return;
        }
        StopMovement();
        (_goal, _goalSpeed) = (index, speed);
        if (!(speed > 0))
        {
            RefillCells(index, true);
        }
    }

    public override void OnBeginDrag(PointerEventData? eventData)
    {
        _goal = -1;
        base.OnBeginDrag(eventData);
    }

    public override void OnScroll(PointerEventData? eventData)
    {
        _goal = -1;
        base.OnScroll(eventData);
    }

    protected override void LateUpdate()
    {
        if (_isFilled && !isDragged)
        {
            Steer();
        }
        base.LateUpdate();
        if (_isFilled)
        {
            Fill();
        }
    }

    private void Begin(int index)
    {
        ClearCells();
        if (content is not { } held)
        {
            return;
        }
        prefabSource ??= template != null || held.childCount > 0 ? new TemplateCells(template.Alive() ?? held.GetChild(0).gameObject) : null;
        if (prefabSource is null)
        {
            return;
        }
        StopMovement();
        (held.anchorMin, held.anchorMax, held.pivot) = (AtHead(held.anchorMin), AtHead(held.anchorMax), AtHead(held.pivot));
        ContentTranslate(-held.anchoredPosition);
        (_isFilled, _first) = (true, Math.Clamp(index, 0, Math.Max(0, Count - 1)));
        Fill();
    }

    private Vector2 AtHead(Vector2 place)
    {
        place[Axis] = Head;
        return place;
    }

    private void Fill()
    {
        while (_cells.Count > 0 && End > Count)
        {
            Remove(_cells.Count - 1);
        }
        _first = Math.Min(_first, Math.Max(0, Count - 1));
        // There may be more entries than a moment ago.
        Measure();
        var ends = Ends(ContentLength);
        if (_cells.Count > 0 && (ViewStart > ContentLength || ViewEnd < 0))
        {
            Jump();
        }
        Exchange();
        if (!snapsToCenter && StayAtEnd(ends, ContentLength, _first == 0, End == Count))
        {
            Exchange();
        }
        Measure();
    }

    private void Exchange()
    {
        while (End < Count && ViewEnd >= ContentLength && _cells.Count < MostCells)
        {
            Add(_cells.Count, End, _cells.Count == 0 ? 0 : PlaceOf(_cells[^1]) + PitchOf(_cells[^1]));
        }
        while (_first > 0 && ViewStart <= 0 && _cells.Count < MostCells)
        {
            _first--;
            Shift(PitchOf(Add(0, _first, 0)), 1);
        }
        // One hidden cell stays on each side: the arrow keys find it there.
        while (_cells.Count > 2 && PlaceOf(_cells[1]) + LengthOf(_cells[1]) < ViewStart)
        {
            var pitch = PitchOf(_cells[0]);
            Remove(0);
            _first++;
            Shift(-pitch, 0);
        }
        while (_cells.Count > 2 && PlaceOf(_cells[^2]) > ViewEnd)
        {
            Remove(_cells.Count - 1);
        }
    }

    /// <summary>The scroll bar was dragged far away: skips the cells in between.</summary>
    private void Jump()
    {
        var pitch = _mean.Value;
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

    private void Measure()
    {
        var size = content!.sizeDelta;
        size[Axis] = ContentLength;
        content.sizeDelta = size;
        // The first and the last cell can come to the middle, too.
        var spare = snapsToCenter ? Math.Max(0, (ViewLength - _mean.Value) / 2) : 0;
        SetHidden(_first * _mean.Value + spare, LengthAhead + spare);
        foreach (var cell in _cells)
        {
            if (cell.Item is { } item)
            {
                item.DistanceWithViewPortSnapCenter = FromMiddle(cell);
            }
        }
    }

    /// <summary>Scrolls to the entry that a script has asked for, or snaps to the nearest cell.</summary>
    private void Steer()
    {
        if (_goal >= 0)
        {
            var distance = _goal >= _first && _goal < End ? PlaceOf(_cells[_goal - _first]) - ViewStart : (_goal - _first) * _mean.Value - ViewStart;
            var room = ContentLength + LengthAhead - ViewEnd;
            distance = Math.Min(distance, Math.Max(0, room));
            var step = Math.Clamp(distance, -_goalSpeed * Time.unscaledDeltaTime, _goalSpeed * Time.unscaledDeltaTime);
            Move(step);
            _goal = step == distance ? -1 : _goal;
        }
        else if (snapsToCenter && _cells.Count > 0 && MathF.Abs(velocity[Axis]) < SnapBelow)
        {
            var nearest = FromMiddle(_cells[0]);
            foreach (var cell in _cells)
            {
                nearest = MathF.Abs(FromMiddle(cell)) < MathF.Abs(nearest) ? FromMiddle(cell) : nearest;
            }
            StopMovement();
            Move(Mathf.SmoothDamp(0, nearest, ref _snapSpeed, SnapTime, float.PositiveInfinity, Time.unscaledDeltaTime));
        }
    }

    private void Move(float distance)
    {
        var position = content!.anchoredPosition;
        position[Axis] -= Way * distance;
        SetContentAnchoredPosition(position);
    }

    /// <summary>Moves cells within the content, and the content the other way.</summary>
    private void Shift(float distance, int from)
    {
        for (var i = from; i < _cells.Count; i++)
        {
            Put(_cells[i], PlaceOf(_cells[i]) + distance);
        }
        Slide(distance);
    }

    private float PlaceOf(Cell cell) => Way * cell.Place.anchoredPosition[Axis];

    private float LengthOf(Cell cell) => Math.Max(1, cell.Place.rect.size[Axis]);

    private float PitchOf(Cell cell) => LengthOf(cell) + spacing + (cell.Item?.Padding ?? 0);

    private float FromMiddle(Cell cell) => PlaceOf(cell) + LengthOf(cell) / 2 - ViewStart - ViewLength / 2;

    private Cell Add(int at, int index, float place)
    {
        var made = (RectTransform)prefabSource!.GetObject()!.transform;
        made.SetParent(content, false);
        (made.anchorMin, made.anchorMax, made.pivot) = (AtHead(made.anchorMin), AtHead(made.anchorMax), AtHead(made.pivot));
        var cell = new Cell(made, made.GetComponent<ILoopListViewItem>(), made.GetComponent<ContentSizeFitter>() != null);
        if (cell.Item is { IsInitHandlerCalled: false } item)
        {
            (item.ItemId, item.ItemPrefabName, item.IsInitHandlerCalled) = (_nextId++, made.name, true);
        }
        _cells.Insert(at, cell);
        Show(cell, index);
        Put(cell, place);
        _mean.Add(PitchOf(cell));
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
            cell.Place.gameObject.SetActive(true);
            dataSource?.ProvideData(cell.Place, index);
        }
        if (cell.FitsContent)
        {
            LayoutRebuilder.ForceRebuildLayoutImmediate(cell.Place);
        }
    }

    private void Put(Cell cell, float place)
    {
        var position = cell.Place.anchoredPosition;
        position[Axis] = Way * place;
        cell.Place.anchoredPosition = position;
        if (cell.Item is { } item)
        {
            (item.StartPosOffset, item.ItemOffset) = (place, position);
        }
    }

    private void Remove(int at)
    {
        var cell = _cells[at];
        _cells.RemoveAt(at);
        cell.Item?.OnViewHide();
        prefabSource?.ReturnObject(cell.Place);
    }
}

public class LoopVerticalScrollRect : LoopScrollRect
{
    public LoopVerticalScrollRect() => (horizontal, vertical) = (false, true);
}
