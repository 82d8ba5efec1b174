using EngineApi.EventSystems;
using EngineApi.UI;

internal static class UiBench
{
    private const int Buttons = 250;

    [Bench("screen of 500 elements, nothing changes", 0.5, "ms")]
    private static double IdleScreen() => WithScreen((host, frame) => Measure.Milliseconds(500, frame));

    [Bench("screen of 500 elements: allocation", 0, "bytes")]
    private static double IdleScreenBytes() => WithScreen((host, frame) => Measure.Bytes(500, frame));

    [Bench("screen of 500 elements, one text changes", 1, "ms")]
    private static double CountingScreen() => WithScreen((host, frame) =>
    {
        var label = Object.FindObjectOfType<Text>()!;
        string[] texts = ["10", "9", "8"];
        var count = 0;
        return Measure.Milliseconds(500, () =>
        {
            label.text = texts[count++ % texts.Length];
            frame();
        });
    });

    [Bench("layout of 500 elements from scratch", 3, "ms")]
    private static double Layout() => WithScreen((host, frame) =>
    {
        var root = (RectTransform)Object.FindObjectOfType<GridLayoutGroup>()!.transform;
        return Measure.Milliseconds(100, () => LayoutRebuilder.ForceRebuildLayoutImmediate(root));
    });

    /// <summary>Buttons with labels under the mouse; a frame includes handing the triangles over for drawing.</summary>
    private static double WithScreen(Func<HeadlessHost, Action, double> measure)
    {
        ContentFiles.SetRoots(ContentFiles.FindBasePath());
        ComponentTypes.Register(typeof(Client.Ui.PressFeel).Assembly);
        using var host = new HeadlessHost();
        var root = new GameObject("Canvas", typeof(Canvas), typeof(CanvasScaler), typeof(GraphicRaycaster), typeof(EventSystem), typeof(GridLayoutGroup));
        root.GetComponent<GridLayoutGroup>()!.cellSize = new Vector2(50, 40);
        for (var i = 0; i < Buttons; i++)
        {
            Template.Load("UI/button.template").Instantiate(root.transform);
        }
        host.input.MoveMouse(new Vector2(500, 300));
        host.Step(60);
        var list = new DrawList();
        void Frame()
        {
            host.Step();
            list.Clear();
            ((IDrawnInOrder)root.GetComponent<Canvas>()!).Draw(list);
        }
        Frame();
        return measure(host, Frame);
    }
}
