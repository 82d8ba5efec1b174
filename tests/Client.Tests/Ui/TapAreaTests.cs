/*
 * Checks AreaClick, which tells registered screen areas whether a tap was inside or outside them,
 * and which also moves pop-ups into the screen. Add registers an area whose callback writes its
 * name to _events, with "+" for a tap inside and "-" for one outside. The ids that it returns are
 * used to cancel areas.
 */
using Client.Ui;
using EngineApi.UI;

namespace Client.Tests.Ui;

public sealed class TapAreaTests : ScreenTest
{
    private readonly List<string> _events = [];

    private int Add(string name, Rect area) =>
        AreaClick.Ins.AddCheck(new AreaRect(area, inside => _events.Add($"{name}{(inside ? '+' : '-')}"), allNotice: true));

    [Fact]
    public void AreasReportTapsAndReuseIds()
    {
        var (a, b) = (Add("a", new Rect(0, 0, 100, 100)), Add("b", new Rect(200, 0, 100, 100)));
        AreaClick.Ins.CancelCheck(a);
        // Cancelling twice must free the id only once. Otherwise both of the next areas would get
        // id 1, while the expected ids are 1 and then 3.
        AreaClick.Ins.CancelCheck(a);
        Assert.Equal((1, 2, 1, 3), (a, b, Add("c", new Rect(0, 0, 50, 50)), Add("d", new Rect(9, 9, 9, 9))));
        Game.input.Click(new Vector2(40, 40));
        Game.RunFrames(4);
        // The point (40, 40) is inside c, which reaches to 50, but outside b and d. The names are
        // sorted, so the order of the calls doesn't matter.
        Assert.Equal(["b-", "c+", "d-"], _events.Order());

        _events.Clear();
        WritePanel("P");
        // Unlike other panels, this one doesn't close the pop-ups when it opens: AreaClick.IgnorePanels.
        Screens.ShowOrCreatePanel("UIPanelCommonDetail", 0);
        Assert.Empty(_events);
        Screens.ShowOrCreatePanel("P", 0);
        // Opening an ordinary panel notifies all three remaining areas without any tap.
        Assert.Equal(3, _events.Count);
    }

    /// <summary>
    /// The button's handler registers an area while the click is still being handled. If that area
    /// heard the same click, a pop-up opened by a button would close at once.
    /// </summary>
    [Fact]
    public void NewAreaIgnoresOpeningClick()
    {
        WritePanel("P", "+ UILuaPanel\nobject Key\n  + Image\n  + Button");
        Screens.ShowOrCreatePanel("P", 0);
        Game.RunFrames(2);
        var button = Find<Button>("P", "Key");
        button.onClick!.AddListener(() => Add("new", new Rect(0, 0, 10, 10)));
        Add("old", new Rect(0, 0, 10, 10));
        Click(button);
        Assert.Equal(["old-"], _events);
    }

    /// <summary>
    /// Moving by 20 along x and 2 along y is still a tap, but 20 along both is not.
    /// </summary>
    [Theory]
    [InlineData(20, 2, true)]
    [InlineData(20, 20, false)]
    public void TapMayMoveAlongOneAxisButNotBoth(float x, float y, bool isTap)
    {
        Add("a", new Rect(0, 0, 500, 500));
        Game.input.MoveMouse(new Vector2(100, 100));
        Game.input.Press(KeyCode.Mouse0);
        Game.RunFrames(2);
        Game.input.MoveMouse(new Vector2(100 + x, 100 + y));
        Game.RunFrames(2);
        Game.input.Release(KeyCode.Mouse0);
        Game.RunFrames(2);
        Assert.Equal(isTap ? ["a+"] : [], _events);
    }

    /// <summary>
    /// The tip is 200 by 100 and keeps a margin of 20. At x = 448 its right edge is at 548, and
    /// with the margin at 568, half the screen's width. With the pivot at the top, y = 300 plus 20
    /// gives 320, half the height. A tip that already fits stays where it is.
    /// </summary>
    [Theory]
    [InlineData(0.5f, 700, 0, 448, 0)]
    [InlineData(0.5f, -700, -400, -448, -250)]
    [InlineData(1, 0, 400, 0, 300)]
    [InlineData(0.5f, 10, 20, 10, 20)]
    public void PopUpsAreMovedIntoScreen(float pivot, float x, float y, float newX, float newY)
    {
        var tip = (RectTransform)new GameObject("Tip", typeof(RectTransform)).transform;
        tip.SetParent(Screens.transform, false);
        (tip.pivot, tip.sizeDelta, tip.anchoredPosition) = (new Vector2(0.5f, pivot), new Vector2(200, 100), new Vector2(x, y));
        AreaClick.Ins.ScreenPosCorrect(tip, 20);
        Assert.Equal(new Vector2(newX, newY), tip.anchoredPosition);
    }
}
