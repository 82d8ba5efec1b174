/*
 * Drives scrolling lists with a simulated mouse, wheel, keyboard and scroll bar, and checks which
 * rows are visible and where. CreateList builds the lists that reuse rows of unequal height,
 * CreateCells a view of equally large cells, and NearestChildIsCentered its own row of pictures.
 * SetUpRow names a row after its index, and GetVisibleRows parses that name, so the two must agree
 * and a row that was never set up is ignored. Input takes effect while frames run, so the tests
 * call Game.RunFrames before they look at its result.
 */
using Client.Ui;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Tests.Ui;

/// <summary>
/// Most of these lists only create rows for the visible entries and a few more. Those of <see cref="CreateList"/> are 200 x 100, with rows 20 to 50 high.
/// </summary>
public sealed class ListTests : GameTest
{
    /// <summary>
    /// Far above the 20 rows that a jump may fill, so a list that fills all entries on its way
    /// fails. It also sets the tolerance for scroll bar positions: EntryCount / 50 is 200 rows.
    /// </summary>
    private const int EntryCount = 10_000;

    private readonly GameObject _root;

    /// <summary>
    /// The raycaster and the event system pass mouse and key input on to the rows; without them no
    /// click, drag or arrow key would arrive.
    /// </summary>
    public ListTests() => _root = new GameObject("Root", typeof(Canvas), typeof(GraphicRaycaster), typeof(EventSystem));

    /// <summary>
    /// The wheel and drags go to whatever is under the mouse, so this point has to lie inside the
    /// list.
    /// </summary>
    private Vector2 Middle => new(568, 320);

    /// <summary>
    /// CreateList turns "grid" into an LScrollRect with an LGrid and any other kind into a
    /// LoopVerticalScrollRect, which "upwards" reverses so that row 0 is at the bottom.
    /// </summary>
    public static TheoryData<string> Lists => ["grid", "column", "upwards"];

    public sealed class Row : RecycleViewItemForLua
    {
        /// <summary>
        /// Static because the grid creates the rows, so a test has no instance to ask. CreateList
        /// clears it and returns this same list, so what a test clears or reads there is live.
        /// </summary>
        public static List<int> Shown { get; } = [];

        public override void OnViewShow(int index)
        {
            Shown.Add(index);
            base.OnViewShow(index);
            SetUpRow(rectTransform, index);
        }
    }

    /// <summary>All rows that stay visible move by the same distance, whichever rows are replaced meanwhile.</summary>
    [Theory, MemberData(nameof(Lists))]
    public void RowsScrollSmoothly(string kind)
    {
        var (list, _) = CreateList(kind, EntryCount);
        var before = GetVisibleRows(list);
        Game.input.MoveMouse(Middle);
        // The steps add up to 60 - 30 + 200 - 229 = 1 notch, so the list ends almost where it
        // began and row 1 must be visible again.
        var steps = new[] { 60, -30, 200, -229 };
        foreach (var step in steps)
        {
            for (var i = 0; i < Math.Abs(step); i++)
            {
                // Normalizing leaves only the direction of the step. The sign flips for "upwards",
                // where later rows lie above earlier ones.
                Game.input.Scroll(new Vector2(0, kind == "upwards" ? step : -step).normalized * 0.9f);
                Game.RunFrames();
                var now = GetVisibleRows(list);
                Assert.True(now.Values.Max(row => row.yMax) >= 49.9f && now.Values.Min(row => row.yMin) <= -49.9f, "The rows don't fill the view.");
                // Compares with the previous frame and leaves out rows that have just appeared.
                // Max throws if no row stayed, so one notch must move the list by less than the
                // height of the view.
                var moves = now.Where(row => before.ContainsKey(row.Key)).Select(row => row.Value.yMin - before[row.Key].yMin).ToList();
                Assert.True(moves.Max() - moves.Min() < 0.01f);
                Assert.InRange(now.Count, 3, 8);
                before = now;
            }
        }
        Assert.Contains(1, before.Keys);
        Assert.Empty(Errors);
    }

    [Theory, MemberData(nameof(Lists))]
    public void ScrollBarReachesAnyPosition(string kind)
    {
        var (list, shown) = CreateList(kind, EntryCount);
        // The bar runs from 0 at the bottom to 1 at the top. The last entry is at the bottom,
        // except in the "upwards" list.
        var end = kind == "upwards" ? 1 : 0;

        // At 0.25 the view is a quarter of the way up from the bottom: row 2,500 in the "upwards"
        // list, row 7,500 in the others.
        foreach (var (position, row) in new[] { (0.5f, EntryCount / 2), (end, EntryCount - 1), (1 - end, 0),
            (0.25f, kind == "upwards" ? EntryCount / 4 : EntryCount * 3 / 4) })
        {
            shown.Clear();
            list.verticalScrollbar!.value = position;
            Game.RunFrames(60);
            // Row heights differ, so a bar position matches an entry only roughly; being off by
            // less than 200 rows is accepted.
            Assert.Contains(GetVisibleRows(list).Keys, index => Math.Abs(index - row) < EntryCount / 50);
            // The list was cleared before the jump, so this counts the rows filled by it. Passing
            // through the skipped entries would fill thousands.
            Assert.InRange(shown.Count, 1, 20);
        }
        list.verticalScrollbar!.value = end;
        Game.RunFrames(60);
        // The ends must be exact, unlike the positions between them: the last row touches the edge
        // of the view.
        var last = GetVisibleRows(list)[EntryCount - 1];
        Assert.Equal(kind == "upwards" ? 50 : -50, kind == "upwards" ? last.yMax : last.yMin, 0.1f);
    }

    [Fact]
    public void ArrowKeysReachEveryRow()
    {
        var (list, _) = CreateList("column", 40);
        // More presses than the 40 rows need, so the surplus ones check that the focus stays on
        // the last row.
        for (var i = 0; i < 60; i++)
        {
            Game.input.Press(KeyCode.DownArrow);
            Game.input.Release(KeyCode.DownArrow);
            Game.RunFrames(2);
        }

        Assert.Equal("39", EventSystem.current!.currentSelectedGameObject!.name);
        Assert.Equal(-50, GetVisibleRows(list)[39].yMin, 0.1f);
    }

    /// <summary>If the row kept the focus, Return would press the entry for which it is reused.</summary>
    [Theory, MemberData(nameof(Lists))]
    public void ReusedRowLosesFocus(string kind)
    {
        var (list, _) = CreateList(kind, EntryCount);
        // Focuses the first button found in the content, near row 0. The jump to the middle then
        // takes this row away from its entry.
        EventSystem.current!.SetSelectedGameObject(list.content!.GetComponentInChildren<Button>()!.gameObject);
        list.verticalScrollbar!.value = 0.5f;
        Game.RunFrames(60);
        Assert.Null(EventSystem.current.currentSelectedGameObject);
    }

    /// <summary>
    /// With 2 entries the rows are 20 + 25 = 45 high and don't fill the view of 100, so pulling
    /// must work without any room to scroll.
    /// </summary>
    [Theory]
    [InlineData(100, true)]
    [InlineData(2, true)]
    [InlineData(100, false)]
    public void PullingPastEndRequestsMoreOnce(int count, bool byDragging)
    {
        var (list, _) = CreateList("grid", count);
        var grid = list.GetComponent<LGrid>()!;
        var requests = new List<int>();
        grid.m_PullAndLoadMore = true;
        grid.AddListenerPullLoadMore(requests.Add);
        list.verticalScrollbar!.value = 0;
        Game.RunFrames(60);
        // Reaching the end with the scroll bar isn't a pull and must not request anything.
        Assert.Empty(requests);

        for (var i = 0; i < 2; i++)
        {
            Pull(byDragging);
        }
        // The second pull comes before ReFillData has answered the first, so it must not request
        // again.
        Assert.Equal([5], requests);

        // Taken before the refill, to show that added entries neither move the last row nor give
        // it another cell.
        var (position, cell) = (GetVisibleRows(list)[count - 1], list.content!.Find($"{count - 1}"));
        grid.ReFillData(count + 5);
        Game.RunFrames();
        Assert.Equal(position.yMin, GetVisibleRows(list)[count - 1].yMin, 0.1f);
        // The entry keeps its cell: another one would have to load the image again.
        Assert.Same(cell, list.content.Find($"{count - 1}"));
        list.verticalScrollbar.value = 0;
        Game.RunFrames(60);
        Pull(byDragging);
        // ReFillData ends the wait for more entries, so the next pull at the new end requests
        // again.
        Assert.Equal([5, 5], requests);
        Assert.Contains(count + 4, GetVisibleRows(list).Keys);
    }

    [Fact]
    public void ArrowKeysReachAddedRows()
    {
        var (list, _) = CreateList("grid", 10);
        var (grid, count) = (list.GetComponent<LGrid>()!, 10);
        grid.m_PullAndLoadMore = true;
        // Answers a request at once, from within the callback. The lambda captures count, so the
        // total grows with each request.
        grid.AddListenerPullLoadMore(more => grid.ReFillData(count += more));
        for (var i = 0; i < 30; i++)
        {
            Game.input.Press(KeyCode.DownArrow);
            Game.input.Release(KeyCode.DownArrow);
            Game.RunFrames(2);
        }
        // Thirty presses end at index 29: one enters the list at row 0 and each of the others
        // moves one row on. No press may be lost while entries are added, and the 10 initial rows
        // must have grown to at least 30.
        Assert.Equal("29", EventSystem.current!.currentSelectedGameObject!.name);
    }

    [Fact]
    public void GridAppliesSpacingAndStartIndex()
    {
        var (list, _) = CreateList("grid", 0);
        var grid = list.GetComponent<LGrid>()!;
        grid.column = 3;
        grid.paddingTop = 7;
        grid.paddingBottom = 9;
        grid.gapVertical = 5;
        // Without entries the content has no size, and setting the padding alone doesn't change
        // that.
        Assert.Equal(Vector2.zero, list.content!.sizeDelta);

        grid.SetData(7, true);
        // Three columns put entries 0-2, 3-5 and 6 into rows, each as high as its tallest cell: 7
        // + 30 + 5 + 45 + 5 + 50 + 9 = 151.
        Assert.Equal(7 + GetRowHeight(2) + 5 + GetRowHeight(5) + 5 + GetRowHeight(6) + 9, list.content.sizeDelta.y);

        grid.SetData(70, true);
        // Entry 31 is the middle one of the row 30-32, so that whole row goes to the top of the
        // view. Entries 30 and 32 differ in height but share the upper edge.
        grid.SetStartIndex(31);
        Game.RunFrames();
        Assert.Equal(50, GetVisibleRows(list)[30].yMax, 0.1f);
        Assert.Equal(50, GetVisibleRows(list)[32].yMax, 0.1f);

        grid.SetData(0, false);
        Assert.Empty(GetVisibleRows(list));
    }

    [Fact]
    public void ListScrollsAndSnapsToEntries()
    {
        var (list, _) = CreateList("column", 200);
        var loop = (LoopScrollRect)list;

        // The rows before entry 150 are 21 * 245 + 20 + 25 + 30 = 5,220 high, a way that the list
        // has to cover within the 120 frames.
        loop.SrollToCell(150, 6000);
        Game.RunFrames(120);
        Assert.Equal(50, GetVisibleRows(list)[150].yMax, 0.1f);

        // The argument counts from the end: 0 would be entry 199, so 1 puts entry 198 at the
        // bottom edge.
        loop.RefillCellsFromEnd(1);
        Game.RunFrames(30);
        Assert.Equal(-50, GetVisibleRows(list)[198].yMin, 0.1f);

        // Nothing follows entry 199 to fill the view below it, so it ends up at the bottom and not
        // at the top. No frame runs before the check, so the call itself must place the rows.
        loop.RefillCells(199, true);
        Assert.Equal(-50, GetVisibleRows(list)[199].yMin, 0.1f);

        // The list mustn't scroll away from the last entry while the player reads it.
        loop.totalCount += 2;
        Game.RunFrames(30);
        Assert.Equal(-50, GetVisibleRows(list)[199].yMin, 0.1f);

        loop.snapsToCenter = true;
        Game.RunFrames(120);
        Assert.Contains(GetVisibleRows(list).Values, row => MathF.Abs(row.center.y) < 0.5f);

        // The list is far beyond entry 2 now and has to return. The three rows are 20 + 25 + 30 =
        // 75 high, so all of them fit.
        loop.totalCount = 3;
        Game.RunFrames(60);
        Assert.Equal([0, 1, 2], GetVisibleRows(list).Keys.Order());
    }

    /// <summary>
    /// A zero leaves that dimension to the view. With 2 rows, 7 cells need 4 columns. With both
    /// zero the cells form a near square: 10 cells make 4 rows of 3 when ordered by row but 3 rows
    /// of 4 otherwise, and 13 cells make 4 rows of 4.
    /// </summary>
    [Theory]
    [InlineData(0, 1, true, 10, 3, 1)]
    [InlineData(2, 0, true, 7, 2, 4)]
    [InlineData(0, 0, true, 10, 4, 3)]
    [InlineData(0, 0, false, 10, 3, 4)]
    [InlineData(0, 0, true, 13, 4, 4)]
    public void CellsOfEqualSizeFillRowsOrColumns(int rows, int columns, bool byRow, int count, int expectedRows, int expectedColumns)
    {
        var view = CreateCells();
        var content = view.contentRectTransform;
        (view.row, view.column, view.isOrderByRightOrDown) = (rows, columns, byRow);

        view.Initialize(count);

        var cells = content.Cast<Transform>().Where(cell => cell.gameObject.activeSelf).Cast<RectTransform>()
            .ToDictionary(cell => cell.GetComponent<IReuseScrollViewItem>()!.GetDataItemIndex(), cell => cell.anchoredPosition);
        // Only three rows fit into the view.
        Assert.Equal(Math.Min(expectedRows, 3), cells.Values.Select(position => position.y).Distinct().Count());
        Assert.Equal(expectedColumns, cells.Values.Select(position => position.x).Distinct().Count());
        // Data indices start at 1. The second cell is one cell width to the right of the first, or
        // one cell height below it when cells are ordered by column or there is just one column.
        Assert.Equal(byRow && expectedColumns > 1 ? new Vector2(100, 0) : new Vector2(0, -30), cells[2] - cells[1]);

        // At the bottom the last row exists, too.
        view.mScrollRect.verticalNormalizedPosition = 0;
        Game.RunFrames(2);
        Assert.Contains(content.Cast<Transform>(), cell =>
            cell.gameObject.activeSelf && cell.GetComponent<IReuseScrollViewItem>()!.GetDataItemIndex() == count);
        // Inactive cells count here too, so cells that are merely hidden use up the limit.
        Assert.InRange(content.childCount, 1, 16);
    }

    [Fact]
    public void ArrowKeysReachCellsOfEqualSize()
    {
        var view = CreateCells();
        view.Initialize(40);
        for (var i = 0; i < 60; i++)
        {
            Game.input.Press(KeyCode.DownArrow);
            Game.input.Release(KeyCode.DownArrow);
            Game.RunFrames(2);
        }

        Assert.Equal(40, EventSystem.current!.currentSelectedGameObject!.GetComponent<IReuseScrollViewItem>()!.GetDataItemIndex());
    }

    /// <summary>
    /// Three rows of four cells, 100 x 30 each, fill the view of 400 x 90. The caller sets row,
    /// column and order before it calls Initialize.
    /// </summary>
    private ReuseScrollViewForNormal CreateCells()
    {
        var root = Template.Parse("test", """
            object List
              size: 400 90
              + ScrollRect
                content: @Content
              object Content
                size: 400 90
                object Cell
                  size: 100 30
                  + ReuseScrollViewItemForLua
                  + Image
                  + Button
            """).Instantiate(_root.transform);
        var view = root.AddComponent<ReuseScrollViewForNormal>();
        var content = root.GetComponent<ScrollRect>()!.content!;
        (view.mScrollRect, view.viewportRectTransform, view.contentRectTransform) =
            (root.GetComponent<ScrollRect>()!, (RectTransform)root.transform, content);
        view.viewItemPrefabGameObject = content.GetChild(0).gameObject;
        return view;
    }

    [Fact]
    public void NearestChildIsCentered()
    {
        var root = Template.Parse("test", """
            object List
              size: 600 100
              + Image
              + ScrollRect
                vertical: no
                content: @Content
              + UICenterOnChild
              object Content
                anchor: left
                size: 900 100
                + GridLayoutGroup
                  cellSize: 200 100
                  spacing: 20 0
                  padding: 10 0 0 0
                object A
                object B
                object C
                object D
            """).Instantiate(_root.transform);
        var (center, content) = (root.GetComponent<UICenterOnChild>()!, root.GetComponent<ScrollRect>()!.content!);
        var chosen = new List<int>();
        center.onCenter = chosen.Add;
        // Centering has to finish even while game time stands still.
        Time.timeScale = 0;

        // The four children have indices 0 to 3, so 4 is out of range: it must neither move the
        // content nor reach onCenter.
        center.JumpTo(4);
        center.JumpTo(3);
        Game.RunFrames(60);
        // D's center is at 10 + 3 * 220 + 100 = 770 in the content, and the view's center is at
        // 300, so the content moves to 300 - 770 = -470.
        Assert.Equal(-470, content.anchoredPosition.x, 0.1f);

        // B is centered at -30 and C at -250. From -160, C is nearer, with 90 against 130. From
        // -140 both are 110 away, and the earlier child, B, is chosen. No frame runs between the
        // two calls, so the second target replaces the first.
        content.anchoredPosition = new Vector2(-160, 0);
        center.OnEndDrag(null);
        content.anchoredPosition = new Vector2(-140, 0);
        center.OnEndDrag(null);
        Game.RunFrames(60);
        Assert.Equal(-30, content.anchoredPosition.x, 0.1f);
        Assert.Equal([3, 2, 1], chosen);
    }

    /// <summary>
    /// Repeats 20, 25, 30, 35, 40, 45, 50, together 245 for seven rows. A list that assumes one
    /// height for all rows would misplace them.
    /// </summary>
    private static float GetRowHeight(int index) => 20 + index % 7 * 5;

    private static void SetUpRow(RectTransform row, int index)
    {
        row.name = index.ToString();
        row.sizeDelta = new Vector2(row.sizeDelta.x, GetRowHeight(index));
    }

    /// <summary>The visible rows. The view reaches from -50 to 50.</summary>
    private Dictionary<int, Rect> GetVisibleRows(ScrollRect list) =>
        list.content!.Cast<Transform>().Where(row => row.gameObject.activeSelf && int.TryParse(row.name, out _)).Cast<RectTransform>()
            .Select(row => (index: int.Parse(row.name), low: row.TransformPoint(row.rect.min) - list.transform.position, row.rect.size))
            .Where(row => row.low.y < 49.99f && row.low.y + row.size.y > -49.99f)
            .ToDictionary(row => row.index, row => new Rect(new Vector2(row.low.x, row.low.y), row.size));

    /// <summary>
    /// Pulls the content upwards beyond its end, by mouse or by one notch of the wheel, then waits
    /// until the list has come to rest.
    /// </summary>
    private void Pull(bool byDragging)
    {
        Game.input.MoveMouse(Middle);
        if (byDragging)
        {
            Game.input.Press(KeyCode.Mouse0);
            Game.RunFrames();
            // Five moves of 8 make 40 in total. A frame after each lets the list see a gradual
            // drag and not a single jump.
            for (var i = 1; i < 6; i++)
            {
                Game.input.MoveMouse(Middle + Vector2.up * i * 8);
                Game.RunFrames();
            }
            Game.input.Release(KeyCode.Mouse0);
        }
        else
        {
            Game.input.Scroll(Vector2.down);
        }
        Game.RunFrames(60);
    }

    /// <returns>The list, and the entries that were filled.</returns>
    private (LScrollRect list, List<int> shown) CreateList(string kind, int count)
    {
        var component = kind == "grid" ? "LScrollRect" : "LoopVerticalScrollRect";
        var root = Template.Parse("test", $"""
            object List
              size: 200 100
              + {component}
                horizontal: no
                viewport: @Viewport
                content: @Viewport/Content
                verticalScrollbar: @Bar
              object Viewport
                anchor: stretch
                + Image
                object Content
                  anchor: left|top
                  size: 200 0
                  object Row
                    anchor: left|top
                    size: 60 20
                    + Image
                    + Button
              object Bar
                anchor: right|top|bottom
                size: 20 0
                + Image
                + Scrollbar
                  direction: bottomToTop
                  handleRect: @Bar/Handle
                object Handle
                  anchor: stretch
                  + Image
            """).Instantiate(_root.transform);
        var list = root.GetComponent<LScrollRect>()!;
        var row = list.content!.GetChild(0).gameObject;
        var shown = Row.Shown;
        shown.Clear();
        if (list is LoopScrollRect loop)
        {
            var source = new LoopScrollSendIndexSource();
            // Does for loop lists what Row.OnViewShow does for the grid: records the entry and
            // sets up its row.
            source.SetCallBack((cell, index) =>
            {
                shown.Add(index);
                SetUpRow((RectTransform)cell, index);
            });
            loop.template = row;
            loop.dataSource = source;
            loop.totalCount = count;
            loop.reverseDirection = kind == "upwards";
            loop.RefillCells();
        }
        else
        {
            row.AddComponent<Row>();
            // Awake needs the template.
            root.SetActive(false);
            var grid = root.AddComponent<LGrid>();
            (grid.m_Template, grid.column) = (row, 1);
            // Awake was held back while the object was inactive, so it runs now, with the template
            // and the column count in place.
            root.SetActive(true);
            grid.SetData(count, true);
        }
        Game.RunFrames();
        return (list, shown);
    }
}
