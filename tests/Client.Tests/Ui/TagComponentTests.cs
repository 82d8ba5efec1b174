/*
 * Lays out tags of a TagComponent that is built from a small template, and checks wrapping,
 * alignment, the count of hidden tags and the click callback. The constructor writes the template
 * to the persistent data folder, makes that a content root and instantiates the screen. Tests
 * queue tags with AddTag, and nothing is laid out until Show, which also reports the number of
 * tags that didn't fit to _hiddenCounts.
 */
using Client.Ui;

namespace Client.Tests.Ui;

public sealed class TagComponentTests : GameTest
{
    /// <summary>
    /// The area is deliberately off centre, and the constructor checks that the component moves it
    /// back. The tag inside serves as the prefab. The area's width of 400 sets the limits of -200
    /// and 200 that the tests use.
    /// </summary>
    private const string Screen = """
        object Screen
          + Canvas
          object Tags
            size: 400 200
            + TagComponent
              m_prefab: @Tags/Tag
              m_boundaryRT: @Tags/Area
              m_isNeedAni: no
              m_contentMargin: 0 0
              m_childMargin: 10 10
              m_defaultPos: Center
            object Area
              at: 30 -20
              size: 400 200
            object Tag
              size: 100 40
              + TagCell
                m_btn: @Tags/Tag
                m_txtContent: @Tags/Tag/Text
                m_bg: @Tags/Tag
              + Image
              + Button
              object Text
                + Text
                  fontSize: 20
        """;

    private readonly TagComponent _tags;
    /// <summary>
    /// One entry per call of the callback, so comparing the whole list also shows that Show
    /// reported just once.
    /// </summary>
    private readonly List<int> _hiddenCounts = [];

    public TagComponentTests()
    {
        AtomicFile.Write(Path.Combine(Application.persistentDataPath, "Screen.template"), Screen);
        ContentFiles.SetRoots(Application.persistentDataPath, ContentFiles.FindBasePath());
        _tags = Template.Load("Screen.template").Instantiate().GetComponentInChildren<TagComponent>()!;
        _tags.AddFillDataCallback(_hiddenCounts.Add);
        Assert.Equal(Vector2.zero, _tags.m_boundaryRT!.anchoredPosition);
        Game.RunFrames();
    }

    /// <summary>
    /// Inactive objects are left out, so neither hidden cells nor a hidden prefab are counted. The
    /// list is read anew on each access.
    /// </summary>
    private List<TagCell> Shown => [.. _tags.GetComponentsInChildren<TagCell>()];

    /// <summary>
    /// A line count of -1 means no limit, so all 6 tags show. One line has room for 2 and leaves 4
    /// hidden, and 0 lines hide all 6.
    /// </summary>
    [Theory]
    [InlineData(-1, false, 6)]
    [InlineData(1, true, 2)]
    [InlineData(0, false, 0)]
    public void TagsWrapAndHiddenOnesAreCounted(int lines, bool centeredWithBoundary, int shown)
    {
        (_tags.m_line, _tags.m_IsCenter) = (lines, centeredWithBoundary);
        for (var i = 1; i <= 6; i++)
        {
            _tags.AddTag(i, "A tag, not long", i);
        }
        _tags.m_ShowBoundary = centeredWithBoundary;
        _tags.Show();
        // The child "real_boundary" has to exist with the size of the area when the boundary is
        // switched on, and must not match when it is off.
        Assert.Equal(centeredWithBoundary, _tags.transform.Find("real_boundary") is RectTransform { rect: { width: 400, height: 200 } });
        Assert.Equal(shown, Shown.Count);
        Assert.Equal([6 - shown], _hiddenCounts);
        // Positions are those of the cells' centres, so half the width on either side gives the
        // edges. Tags with the same y are in one line.
        var bounds = Shown.ConvertAll(static cell => (
            Left: cell.RT.anchoredPosition.x - cell.RT.rect.width / 2,
            Right: cell.RT.anchoredPosition.x + cell.RT.rect.width / 2,
            Line: cell.RT.anchoredPosition.y));
        Assert.All(bounds, static tag => Assert.True(tag is { Left: >= -200.01f, Right: <= 200.01f }));
        foreach (var line in bounds.GroupBy(static tag => tag.Line))
        {
            // In a centred line the left edge mirrors the right one: if the last tag ends at 150,
            // the first starts at -150. Other lines start at the area's left edge.
            Assert.Equal(centeredWithBoundary ? -line.Max(static tag => tag.Right) : -200, line.Min(static tag => tag.Left), 0.01f);
        }
        // Without new tags, a text says that there are none.
        _tags.Show();
        // Show has used up the queued tags, so the second call finds none and puts a single cell
        // in place of the old ones, even if the line count is 0.
        Assert.Equal("这家伙没有标签", Assert.Single(Shown).m_txtContent!.text);
    }

    [Fact]
    public void ClickReportsTag()
    {
        var clicked = 0;
        _tags.AddEventCallback(id => clicked = id, null);
        // The first and last arguments differ here, which shows that the callback gets the first
        // one.
        _tags.AddTag(7, "Seven", 99);
        _tags.Show();
        Shown[0].m_btn!.onClick!.Invoke();
        Assert.Equal(7, clicked);
    }
}
