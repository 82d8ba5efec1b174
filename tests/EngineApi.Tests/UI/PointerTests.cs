/*
 * Checks how mouse input reaches UI objects: which object a raycast finds, and which events arrive
 * there in what order. Tests drive a UITestScreen through Click, Drag and its input object, and
 * Step lets queued input be handled. PointerEventLog writes down the callbacks of one object,
 * while HitAt and the sorting test ask EventSystem.RaycastAll directly, without input events. A
 * test that changes the resolution sets it back, because Screen is static and outlives the test.
 */
using EngineApi.EventSystems;
using EngineApi.UI;

namespace EngineApi.Tests.UI;

public class PointerTests
{
    /// <summary>
    /// Turns callbacks into short strings, so that one list comparison checks their kind, number
    /// and order. Click count and vertical scroll distance are part of the string.
    /// </summary>
    private sealed class PointerEventLog : UIBehaviour, IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler, IPointerUpHandler, IPointerClickHandler,
        IBeginDragHandler, IDragHandler, IEndDragHandler, IDropHandler, IScrollHandler
    {
        public List<string> lines { get; } = [];

        public void OnPointerEnter(PointerEventData eventData) => lines.Add("enter");

        public void OnPointerExit(PointerEventData eventData) => lines.Add("exit");

        public void OnPointerDown(PointerEventData eventData) => lines.Add("down");

        public void OnPointerUp(PointerEventData eventData) => lines.Add("up");

        public void OnPointerClick(PointerEventData eventData) => lines.Add($"click {eventData.clickCount}");

        public void OnBeginDrag(PointerEventData eventData) => lines.Add("begin");

        public void OnDrag(PointerEventData eventData) => lines.Add("drag");

        public void OnEndDrag(PointerEventData eventData) => lines.Add("end");

        public void OnDrop(PointerEventData eventData) => lines.Add("drop");

        public void OnScroll(PointerEventData eventData) => lines.Add($"scroll {eventData.scrollDelta.y}");
    }

    private const string TwoBoxes = """
        object Box
          at: -200 0
          + Image
          object Mark
            + Image
        object Other
          at: 200 0
          + Image
        """;

    [Fact]
    public void EventsArriveInOrder()
    {
        using var screen = new UITestScreen(TwoBoxes);
        // This is the log's own list, not a copy, so it keeps growing during the test and Clear
        // empties the log itself.
        var box = screen.Rect("Box").gameObject.AddComponent<PointerEventLog>().lines;
        var other = screen.Rect("Other").gameObject.AddComponent<PointerEventLog>().lines;

        // The mark is in front of the box, but handles no events, so the box gets them.
        screen.Click("Box/Mark");
        // The pointer has not left the box, so the second click brings no new enter, and it
        // follows quickly enough to count as click 2.
        screen.Click("Box/Mark");
        Assert.Equal(["enter", "down", "up", "click 1", "down", "up", "click 2"], box);
        box.Clear();

        screen.Drag(screen.GetCenter("Box"), screen.GetCenter("Other"), 2);
        // The button is released over the other box, so there is an up and an end, but no click.
        // The two logs are separate, so the order of drop and end is not checked.
        Assert.Equal(["down", "exit", "begin", "drag", "drag", "up", "end"], box);
        Assert.Equal(["enter", "drop"], other);

        // The pointer still rests on Other after the drag, so the wheel event goes there.
        screen.input.Scroll(new Vector2(0, -2));
        screen.Step();
        Assert.Equal("scroll -2", other[^1]);
        Assert.True(EventSystem.current!.IsPointerOverGameObject());

        screen.Rect("Other").gameObject.SetActive(false);
        screen.Step(2);
        Assert.False(EventSystem.current.IsPointerOverGameObject());
    }

    /// <summary>Presses count again after a pause, or once the player has gone on pressing for a second.</summary>
    [Theory]
    [InlineData(5, 1, false, false)]
    [InlineData(5, 4, false, false)]
    [InlineData(5, 20, false, true)]
    [InlineData(30, 1, false, true)]
    // Like the buttons for the pen and the eraser, which replace each other.
    [InlineData(5, 1, true, true)]
    public void DoubleClickDoesntPressOpenedPopUp(int framesBetween, int presses, bool isReplaced, bool isPressed)
    {
        // Publish and Yes share the default position, so the next click lands on the pop-up.
        // Presses 5 frames apart are ignored at first: 4 of them span little more than 20 frames,
        // but 20 of them at least 100. A single press after 30 frames counts at once.
        using var screen = new UITestScreen("""
            object Publish
              + Image
              + Button
            object Yes
              active: no
              + Image
              + Button
            """);
        var (question, answers) = (screen.Rect("Yes").gameObject, 0);
        screen.Get<Button>("Publish").onClick!.AddListener(() =>
        {
            question.SetActive(true);
            // Where the first button disappears, the new one takes its place and even a quick
            // press on it has to count.
            screen.Rect("Publish").gameObject.SetActive(!isReplaced);
        });
        screen.Get<Button>("Yes").onClick!.AddListener(() => answers++);

        screen.Click("Publish");
        for (var i = 0; i < presses; i++)
        {
            screen.Step(framesBetween);
            screen.Click("Yes");
        }
        // The first value makes sure that the pop-up has opened, as otherwise a missing answer
        // would prove nothing.
        Assert.Equal((true, isPressed), (question.activeSelf, answers > 0));
    }

    [Theory]
    [InlineData(720, 0)]
    [InlineData(1200, 1)]
    public void TapsInListsMayMoveFartherOnFinerScreens(int height, int expectedClicks)
    {
        using var screen = new UITestScreen("""
            object List
              + ScrollRect
              object Button
                + Image
                + Button
            """);
        var clicks = 0;
        screen.Get<Button>("List/Button").onClick!.AddListener(() => clicks++);
        try
        {
            // The resolution is set before the centers are read, since positions on the screen
            // depend on it.
            Screen.SetResolution(1136, height, false);
            screen.Step();
            // The same 14 pixels are a drag at a height of 720, which the list takes over so that
            // the button gets no click, but still a tap at 1200.
            screen.Drag(screen.GetCenter("List/Button"), screen.GetCenter("List/Button") + new Vector2(0, 14));
            Assert.Equal(expectedClicks, clicks);
        }
        finally
        {
            // Runs even after a failed assertion, so that later tests find the size they count on.
            Screen.SetResolution(1136, 640, false);
        }
    }

    [Theory]
    [InlineData("", "Cover")]
    [InlineData("raycastTarget: no", "Low")]
    [InlineData("enabled: no", "Low")]
    public void TopmostRaycastTargetIsHit(string setting, string expected)
    {
        // Both images have the same place and size, and Cover is in front as the later sibling.
        // Low can only be hit if Cover lets the ray through.
        using var screen = new UITestScreen($"""
            object Low
              + Image
            object Cover
              + Image
                {setting}
            """);

        Assert.Equal(expected, HitAt(screen, screen.GetCenter("Low"))?.name);
    }

    [Theory]
    [InlineData("+ RectMask", 0, 0, "Wide")]
    [InlineData("+ RectMask", 90, 0, null)]
    [InlineData("+ CanvasGroup\n    blocksRaycasts: no", 0, 0, null)]
    [InlineData("+ Canvas\n    overrideSorting: yes\n    sortingOrder: 3", 90, 0, "Wide")]
    [InlineData("scale: 0.5 0.5 1", 90, 0, "Behind")]
    public void ParentsCanBlockOrClipRaycasts(string parent, float x, float y, string? expected)
    {
        // A parent with settings of its own brings line breaks with four spaces, which put these
        // settings below the component. Behind only accepts rays where its place in the order
        // matters; in the other cases a point that misses Wide has to give null.
        using var screen = new UITestScreen($"""
            object Frame
              {parent}
              object Wide
                size: 200 50
                + Image
            object Behind
              at: 90 0
              size: 10 10
              + Image
                raycastTarget: {(expected == "Behind" || parent.Contains("Sorting") ? "yes" : "no")}
            """);

        // (568, 320) is the middle of the 1136 x 640 screen. Wide reaches 100 to either side, so
        // 90 hits it unless the mask cuts it off or the scale of 0.5 shrinks its reach to 50.
        Assert.Equal(expected, HitAt(screen, new Vector2(568 + x, 320 + y))?.name);
    }

    [Fact]
    public void HitsAreSortedAcrossCanvases()
    {
        using var screen = new UITestScreen("""
            object A
              + Image
              object Inner
                + Canvas
                + Image
            object High
              + Canvas
                overrideSorting: yes
                sortingOrder: 1
              + Image
            object B
              + Image
            """);
        // The list starts with an entry that has no object, to show that RaycastAll clears old
        // results instead of adding to them.
        var hits = new List<RaycastResult> { default };

        EventSystem.current!.RaycastAll(new PointerEventData(null) { position = screen.GetCenter("A") }, hits);

        // High wins by its sorting order. B is a later sibling than A, and Inner, whose canvas
        // doesn't override sorting, stays within A's place, but in front of A itself.
        Assert.Equal(["High", "B", "Inner", "A"], hits.Select(hit => hit.gameObject!.name));
    }

    /// <summary>A simple ring fills the whole box; tiled, it fits three times.</summary>
    [Theory]
    [InlineData(Image.Type.Simple, 0, false)]
    [InlineData(Image.Type.Simple, 90, true)]
    [InlineData(Image.Type.Tiled, 30, true)]
    [InlineData(Image.Type.Tiled, 64, false)]
    public void TransparentPixelsAreNotHit(Image.Type type, float x, bool hits)
    {
        using var screen = new UITestScreen("""
            object Box
              size: 192 64
              + Image
                shape: ring
                alphaHitTestMinimumThreshold: 0.5
            """);
        screen.Get<Image>("Box").type = type;
        // Stretched to 192, the ring has its hole at 0 and its edge near 96, so 90 hits. Tiles are
        // 64 wide with centers at -64, 0 and 64: 30 is near the edge of the middle one, and 64 is
        // in the hole of the right one.
        Assert.Equal(hits, HitAt(screen, screen.GetCenter("Box") + new Vector2(x, 0)) is not null);
    }

    [Fact]
    public void ClickEventsHaveCountAndModifiers()
    {
        using var screen = new UITestScreen("");
        var (next, eventLog) = (new Event(), "");
        screen.input.Press(KeyCode.LeftShift);
        screen.input.Click(Vector2.zero);
        screen.input.Click(Vector2.zero);
        // Events are collected over several steps, so the result doesn't depend on the frame in
        // which each one arrives. PopEvent fills the same Event object again and again, so its
        // values are copied into the string at once.
        for (var i = 0; i < 4; i++)
        {
            screen.Step();
            while (Event.PopEvent(next))
            {
                eventLog += $"{next.type} {next.clickCount} {next.modifiers} ";
            }
        }
        Assert.Equal("MouseDown 1 Shift MouseUp 1 Shift MouseDown 2 Shift MouseUp 2 Shift ", eventLog);
    }

    /// <summary>
    /// Returns the frontmost object at a screen position, relying on RaycastAll to sort its results
    /// front to back. Without a hit, FirstOrDefault gives an empty result, whose gameObject is
    /// null.
    /// </summary>
    private static GameObject? HitAt(UITestScreen screen, Vector2 position)
    {
        var hits = new List<RaycastResult>();
        EventSystem.current!.RaycastAll(new PointerEventData(null) { position = position }, hits);
        return hits.FirstOrDefault().gameObject;
    }
}
