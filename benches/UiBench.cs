/*
 * Times user interface work and counts the bytes it allocates, in a host without a window. Each
 * benchmark goes through MeasureWithScreen, directly or by way of MeasureLayout, MeasureWithRows
 * or MeasureWithGrid. It builds a screen of buttons and passes the host and an action that runs
 * one frame to a callback, whose result is the measurement. The list and grid helpers wrap that
 * action in one that also scrolls. The host is disposed when the callback returns, so all
 * measuring has to happen inside it.
 */
using Client.Ui;
using EngineApi.EventSystems;
using EngineApi.UI;

internal static class UiBench
{
    /// <summary>With their labels, these are 500 elements.</summary>
    private const int Buttons = 250;

    [Bench("UI frame time, 500 elements, no changes", 0.5, "ms")]
    private static double IdleScreen() => MeasureWithScreen((host, frame) => Measure.Milliseconds(500, frame));

    [Bench("UI frame allocation, 500 elements, no changes", 0, "bytes")]
    private static double IdleScreenBytes() => MeasureWithScreen((host, frame) => Measure.Bytes(500, frame));

    [Bench("UI frame time, 500 elements, one text changes", 1, "ms")]
    private static double ChangingTextScreen() => MeasureWithScreen((host, frame) =>
    {
        var label = Object.FindObjectOfType<Text>()!;
        // Neighbouring texts differ, also where the index wraps from "8" back to "10", so each
        // frame really changes the label.
        string[] texts = ["10", "9", "8"];
        var count = 0;
        return Measure.Milliseconds(500, () =>
        {
            label.text = texts[count++ % texts.Length];
            frame();
        });
    });

    /// <summary>
    /// Each repeated piece has ten characters with its line break, so 1,000 of them make 10,000.
    /// Even and odd indexes use different tags, so that consecutive texts differ.
    /// </summary>
    [Bench("text layout: 10,000 characters", 2, "ms")]
    private static double LongText() => MeasureLayout(static index => string.Concat(Enumerable.Repeat(index % 2 == 0 ? "word <b>w\n" : "word <i>w\n", 1000)));

    [Bench("text layout: 100 characters of Hindi", 1, "ms")]
    private static double Hindi() => MeasureLayout(static index => string.Concat(Enumerable.Repeat(index % 2 == 0 ? "हिंदी मित्र" : "मित्र हिंदी", 10)));

    /// <summary>Rare Chinese characters, different ones each time, as in chat messages.</summary>
    [Bench("text layout: 100 characters missing from all fonts", 1, "ms")]
    private static double Unknown() => MeasureLayout(static index => string.Concat(Enumerable.Range(0x21000 + index * 100, 100).Select(char.ConvertFromUtf32)));

    private static double MeasureLayout(Func<int, string> textFor) => MeasureWithScreen((host, frame) =>
    {
        const int Times = 50;
        var generator = new TextGenerator();
        var settings = Object.FindObjectOfType<Text>()!.GetGenerationSettings(new Vector2(300, 200));
        // The texts are built before timing starts, so that only Populate is measured. Indexes run
        // from 0 to 49; in Unknown, index 0 ends at 0x21063 and index 1 starts at 0x21064, so no
        // character repeats.
        string[] all = [.. Enumerable.Range(0, Times).Select(textFor)];
        var count = 0;
        return Measure.Milliseconds(Times, () => generator.Populate(all[count++ % all.Length], settings));
    });

    /// <summary>
    /// Doesn't use the frame action: the rebuild is forced directly, so that input and drawing
    /// don't count.
    /// </summary>
    [Bench("UI layout: 500 elements from scratch", 3, "ms")]
    private static double Layout() => MeasureWithScreen((host, frame) =>
    {
        var root = (RectTransform)Object.FindObjectOfType<GridLayoutGroup>()!.transform;
        return Measure.Milliseconds(100, () => LayoutRebuilder.ForceRebuildLayoutImmediate(root));
    });

    /// <summary>
    /// The screen of buttons is still there, so its frame time is part of this result.
    /// </summary>
    [Bench("UI frame time, scrolling a list of 10,000 rows", 0.5, "ms")]
    private static double Rows() => MeasureWithRows((host, frame) => Measure.Milliseconds(500, frame));

    [Bench("UI frame allocation, scrolling a list of 10,000 rows", 0, "bytes")]
    private static double RowsBytes() => MeasureWithRows((host, frame) => Measure.Bytes(500, frame));

    [Bench("UI frame allocation, scrolling a grid of 10,000 cells", 0, "bytes")]
    private static double GridBytes() => MeasureWithGrid((host, frame) => Measure.Bytes(500, frame));

    /// <summary>The list shows a new row about every other frame.</summary>
    private static double MeasureWithRows(Func<HeadlessHost, Action, double> measure) => MeasureWithScreen((host, frame) =>
    {
        var list = Template.Load("UI/rows.template").Instantiate(CreateCanvas()).GetComponent<LoopScrollRect>()!;
        list.template = Template.Load("UI/button.template").Instantiate(list.content);
        (list.dataSource, list.totalCount) = (new EmptyDataSource(), 10_000);
        // Has to follow the lines above, since the cells are made from the template, data source
        // and count.
        list.RefillCells();
        return measure(host, CreateScroller(list, frame));
    });

    private static double MeasureWithGrid(Func<HeadlessHost, Action, double> measure) => MeasureWithScreen((host, frame) =>
    {
        // Four columns of 70 take 280 of the width of 320, and four rows of 60 fill the height of
        // 240.
        var made = Template.Parse("bench", """
            object List
              size: 320 240
              + LScrollRect
                horizontal: no
                content: @Viewport/Content
              + LGrid
                column: 4
                m_Template: @Viewport/Content/Cell
              object Viewport
                anchor: stretch
                object Content
                  anchor: left|top
                  object Cell
                    anchor: left|top
                    size: 70 60
                    + Image
                    + RecycleViewItemForLua
            """).Instantiate(CreateCanvas());
        made.GetComponent<LGrid>()!.SetData(10_000, resetPos: true);
        return measure(host, CreateScroller(made.GetComponent<ScrollRect>()!, frame));
    });

    private static Transform CreateCanvas() => new GameObject("Lists", typeof(Canvas)).transform;

    private static Action CreateScroller(ScrollRect list, Action frame)
    {
        void Scroll()
        {
            // Set again before each frame, because the inertia of a ScrollRect lets its velocity
            // decay.
            list.velocity = new Vector2(0, 2000);
            frame();
        }
        // Scrolls until all buffers have reached their final size.
        for (var i = 0; i < 500; i++)
        {
            Scroll();
        }
        return Scroll;
    }

    /// <summary>
    /// Leaves the rows as the template made them, so that only the list's own work is measured.
    /// </summary>
    private sealed class EmptyDataSource : LoopScrollDataSource
    {
        public override void ProvideData(Transform transform, int idx)
        {
        }
    }

    /// <summary>Measures frames of a screen full of buttons, one of them under the mouse. A frame also collects the triangles to draw.</summary>
    private static double MeasureWithScreen(Func<HeadlessHost, Action, double> measure)
    {
        using var host = new HeadlessHost();
        var root = new GameObject("Canvas", typeof(Canvas), typeof(CanvasScaler), typeof(GraphicRaycaster), typeof(EventSystem), typeof(GridLayoutGroup));
        root.GetComponent<GridLayoutGroup>()!.cellSize = new Vector2(50, 40);
        for (var i = 0; i < Buttons; i++)
        {
            Template.Load("UI/button.template").Instantiate(root.transform);
        }
        // The mouse moves before the warm-up frames, so that the button's reaction to it isn't
        // measured.
        host.input.MoveMouse(new Vector2(500, 300));
        host.RunFrames(60);
        // Shared by all frames, so that the allocation benchmarks don't count a new list for each
        // one.
        var list = new DrawList();
        void Frame()
        {
            host.RunFrames();
            list.Clear();
            ((ISortedDrawable)root.GetComponent<Canvas>()!).Draw(list);
        }
        // The warm-up above doesn't draw, so this call fills the list once before measuring
        // starts.
        Frame();
        return measure(host, Frame);
    }
}
