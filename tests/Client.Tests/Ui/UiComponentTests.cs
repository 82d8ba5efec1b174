/*
 * Checks separate UI components: the names that UIMarker derives, a stack that grows upwards,
 * labels that wrap, and the hit shape of CircleImage. A last test loads all UI templates of the
 * game and measures the contrast of their texts. The component tests mostly build their objects
 * with Add under the screen root and let frames run where a layout or canvas has to catch up.
 */
using Client.Ui;
using EngineApi.UI;

namespace Client.Tests.Ui;

public sealed class UiComponentTests : ScreenTest
{
    private RectTransform Add(string name, Transform parent, params Type[] parts)
    {
        var made = new GameObject(name, [typeof(RectTransform), .. parts]) { layer = Client.Data.ConstLayers.UI };
        made.transform.SetParent(parent, false);
        return (RectTransform)made.transform;
    }

    /// <summary>
    /// The type follows from the component on the object, with -1 if none is recognised. For
    /// buttons, the handler's name drops the prefix and joins the other parts with capitals:
    /// "btn_a_b" gives "OnClickAB". Other controls get an empty name.
    /// </summary>
    [Theory]
    [InlineData("btn_a_b", typeof(LazyButton), 1001, "OnClickAB")]
    [InlineData("Btn_Close_Panel", typeof(Button), 2, "OnClickClosePanel")]
    [InlineData("img_x", typeof(Image), 8, "")]
    [InlineData("node", typeof(LayoutElement), -1, "")]
    public void UIMarkerFindsControlTypeAndClickHandler(string name, Type part, int type, string handler)
    {
        var mark = Add(name, Screens.transform, part).gameObject.AddComponent<UIMarker>();
        Assert.Equal((type, handler), ((int)mark.GetMarkType(), mark.GetCustomTableKV()));
    }

    [Fact]
    public void StackCanGrowUpwards()
    {
        var stack = Add("Stack", Screens.transform, typeof(VerticalLayoutGroupExt));
        var group = stack.GetComponent<VerticalLayoutGroupExt>()!;
        (group.VerticalUp, group.spacing, group.childForceExpandHeight) = (true, 5, false);
        // Called after the fields are set, so that the group works with the new direction.
        group.Reset();
        var rows = Enumerable.Range(0, 2).Select(i => Add($"Row{i}", stack)).ToList();
        rows.ForEach(static row => row.sizeDelta = new Vector2(50, 30));
        Game.RunFrames(2);
        // A row of 30 and a spacing of 5 put the second row 35 above the first. A stack that grows
        // downwards would give -35.
        Assert.Equal(35, rows[1].localPosition.y - rows[0].localPosition.y, 0.01f);
    }

    /// <summary>
    /// A short text keeps its own width. A long one is held at exactly 100 and becomes higher than
    /// one line.
    /// </summary>
    [Theory]
    [InlineData("Hi", false)]
    [InlineData("A text that needs more than one line", true)]
    public void LabelsWrapAtMaxWidth(string text, bool wraps)
    {
        var root = Add("Label", Screens.transform, typeof(Text), typeof(ContentSizeFitter), typeof(WrapLabelLayout));
        var label = root.GetComponent<WrapLabelLayout>()!;
        (label.rootRT, label.txt_Content, label.contentSizeFitter) = (root, root.GetComponent<Text>(), root.GetComponent<ContentSizeFitter>());
        label.SetText(text);
        Assert.Equal(wraps, root.rect.width == 100);
        Assert.Equal(wraps, root.rect.height > 30);
    }

    /// <summary>
    /// The image has the default size of 100, so its radius is 50. The corner point (48, 48) is
    /// about 68 from the centre and misses. Half a fill covers the upper half only. Without fill, a
    /// thickness of 12 leaves a ring from 38 to 50, which (0, 45) hits and (10, -20), about 22 from
    /// the centre, does not.
    /// </summary>
    [Theory]
    [InlineData(1, true, 10, -20, true)]
    [InlineData(1, true, 48, 48, false)]
    [InlineData(0.5f, true, 10, -20, false)]
    [InlineData(0.5f, true, 10, 20, true)]
    [InlineData(1, false, 10, -20, false)]
    [InlineData(1, false, 0, 45, true)]
    public void CircleImageHitsMatchItsShape(float percent, bool fill, float x, float y, bool hits)
    {
        var disc = new GameObject("Disc", typeof(RectTransform)) { layer = Client.Data.ConstLayers.UI }.AddComponent<CircleImage>();
        disc.transform.SetParent(Screens.transform, false);
        disc.fillPercent = percent;
        disc.fill = fill;
        disc.thickness = 12;
        disc.sprite = ShapeSprites.white;
        Game.RunFrames(2);
        var position = disc.transform.TransformPoint(new Vector3(x, y));
        Assert.Equal(hits, disc.IsRaycastLocationValid(position, disc.canvas!.rootCanvas!.worldCamera));
    }

    /// <summary>
    /// The contrast ratio has to be at least 4.5: 1 is no difference, 21 black on white. Large and outlined texts don't need it, and a "Sign" is only a
    /// symbol. Texts without a solid background aren't checked.
    /// </summary>
    [Fact]
    public void TextContrastIsSufficient()
    {
        const int MaxFontSize = 28;
        var all = Add("All", Screens.transform);
        // Under an inactive parent the instantiated components don't wake up, so no panel code
        // runs. This is also why the searches below have to include inactive objects.
        all.gameObject.SetActive(false);
        foreach (var file in ContentFiles.List("UI", ".template"))
        {
            Template.Load(file).Instantiate(all);
        }
        var texts = all.GetComponentsInChildren<Text>(true)
            .Where(static text =>
                text.fontSize <= MaxFontSize && text.name != "Sign" && text.GetComponent<Outline>() == null && GetBackgroundColor(text).a > 0.9f).ToList();
        var lowContrast = texts.FindAll(static text =>
        {
            var backgroundColor = GetBackgroundColor(text);
            // A translucent text is first blended with its background, as it appears on screen.
            // The 0.05 keeps black from dividing by zero and gives 1.05 / 0.05 = 21 for black and
            // white. The larger of both quotients is used because either colour may be the lighter
            // one.
            var (foreground, background) = (GetLuminance(Color.Lerp(backgroundColor, text.color, text.color.a)) + 0.05f, GetLuminance(backgroundColor) + 0.05f);
            return Math.Max(foreground / background, background / foreground) < 4.5f;
        });
        Assert.True(lowContrast.Count == 0,
            string.Join('\n', lowContrast.Select(static text => $"{text.transform.parent!.parent?.name}/{text.transform.parent.name}/{text.name}")));
        // Guards against passing merely because no templates or texts were found.
        Assert.InRange(texts.Count, 50, int.MaxValue);
    }

    /// <summary>
    /// Parents are returned from the text outwards, so they are reversed to paint the outermost
    /// image first. Each image is blended over the result so far: half-transparent black on opaque
    /// white gives mid grey. The alpha is the highest one met, so it shows whether anything nearly
    /// solid lies behind the text.
    /// </summary>
    private static Color GetBackgroundColor(Text text) => text.GetComponentsInParent<Image>(true).Where(static image => image.enabled).Reverse()
        .Aggregate(Color.clear, static (below, image) => Color.Lerp(below, image.color, image.color.a) with { a = Math.Max(below.a, image.color.a) });

    /// <summary>
    /// Relative luminance, with a power of 2.2 to approximate the sRGB curve. The weights add up to
    /// 1, so black gives 0 and white 1.
    /// </summary>
    private static float GetLuminance(Color color) =>
        0.2126f * MathF.Pow(color.r, 2.2f) + 0.7152f * MathF.Pow(color.g, 2.2f) + 0.0722f * MathF.Pow(color.b, 2.2f);
}
