/*
 * Drives single controls with simulated mouse and key input and checks which callbacks fire and
 * how the controls scale. A test makes its control with CreateControl under the screen root, lets
 * at least a frame run so that the control is set up, and then sends input through Game.input.
 * Input is handled as frames run, so the tests let time pass between a press, its release and the
 * asserts. Callbacks append words to _events, whose order is part of what is checked.
 */
using Client.Ui;
using EngineApi.UI;

namespace Client.Tests.Ui;

public sealed class PointerTests : ScreenTest
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so the list starts empty every
    /// time.
    /// </summary>
    private readonly List<string> _events = [];

    private T CreateControl<T>() where T : Component
    {
        var control = new GameObject("Control", typeof(RectTransform)) { layer = Client.Data.ConstLayers.UI };
        // With false the local position is kept instead of the world position, so the control
        // lands at its parent's anchor whatever the scale of the canvas.
        control.transform.SetParent(Screens.transform, false);
        ((RectTransform)control.transform).sizeDelta = new Vector2(200, 200);
        // The image is the graphic that pointer raycasts hit. It is added before T, so it is
        // already there when T wakes up.
        control.AddComponent<Image>();
        return control.AddComponent<T>();
    }

    /// <summary>
    /// Presses at the control's pivot, which is its centre by default, and keeps the button down
    /// for the given game time. The two frames after the release let the up and click events arrive
    /// before the caller looks at them.
    /// </summary>
    private void Hold(Component control, float seconds)
    {
        Game.input.MoveMouse(control.transform.position);
        Game.input.Press(KeyCode.Mouse0);
        Game.Run(seconds);
        Game.input.Release(KeyCode.Mouse0);
        Game.RunFrames(2);
    }

    /// <summary>
    /// The long press threshold lies between 0.2 and 0.7 seconds of scaled time. With a time scale
    /// of 0 that time stands still, so even 0.7 seconds end as a plain click. After a long press
    /// the release still reports up, press False and swipe False, but no click.
    /// </summary>
    [Theory]
    [InlineData(0.2f, 1, "down up swipe False click")]
    [InlineData(0.7f, 1, "down long press True up press False swipe False")]
    [InlineData(0.7f, 0, "down up swipe False click")]
    public void LongPressIsNotAClickUnlessPaused(float seconds, float timeScale, string expected)
    {
        var control = CreateControl<EventTriggerListener>();
        control.onPointerDown += _ => _events.Add("down");
        control.onPointerUp += _ => _events.Add("up");
        control.onPointerClick += _ => _events.Add("click");
        control.onLongPress += _ => _events.Add("long");
        control.onPress += isDown => _events.Add($"press {isDown}");
        control.onPointerUpEx += isSwipe => _events.Add($"swipe {isSwipe}");
        Game.RunFrames();
        Time.timeScale = timeScale;
        Hold(control, seconds);
        Assert.Equal(expected, string.Join(' ', _events));
    }

    /// <summary>
    /// Within 0.8 seconds the long press comes first and the repeats follow it. Their count may be
    /// 3 or 4, because it depends on where the frames fall.
    /// </summary>
    [Fact]
    public void LongPressRepeatsEvent()
    {
        var control = CreateControl<LongPressEvent>();
        control.onPointerClick += _ => _events.Add("click");
        control.onLongPress += _ => _events.Add("long");
        control.onLongPressContinue += _ => _events.Add("on");
        Game.RunFrames();
        Hold(control, 0.8f);
        Assert.Equal("long", _events[0]);
        Assert.InRange(_events.Count(static what => what == "on"), 3, 4);
        Assert.DoesNotContain("click", _events);
    }

    /// <summary>
    /// The control hides itself in the middle of the press, so the mouse is released while it is
    /// inactive. Showing it again and waiting a second would add "on" if it still believed that it
    /// was held.
    /// </summary>
    [Fact]
    public void HiddenControlIsReleased()
    {
        var control = CreateControl<LongPressEvent>();
        control.onLongPress += go => go.SetActive(false);
        control.onLongPressContinue += _ => _events.Add("on");
        Game.RunFrames();
        Hold(control, 0.7f);
        control.gameObject.SetActive(true);
        Game.Run(1);
        Assert.Empty(_events);
    }

    /// <summary>
    /// The pointer stays over the button throughout, so changing interactable is enough to shrink
    /// it and to let it grow again. Each pass waits 0.3 seconds for the animation before it
    /// compares the scale with 1.03.
    /// </summary>
    [Fact]
    public void OnlyEnabledButtonGrowsOnHover()
    {
        var button = CreateControl<Button>();
        button.gameObject.AddComponent<PressFeel>();
        Game.RunFrames();
        Game.input.MoveMouse(button.transform.position);
        foreach (var isOn in (bool[])[true, false, true])
        {
            button.interactable = isOn;
            Game.Run(0.3f);
            Assert.Equal(isOn, button.transform.localScale.x > 1.03f);
        }
    }

    /// <summary>
    /// With a time scale of 0, an animation that used scaled time would never leave its first step,
    /// so this one has to run on unscaled time.
    /// </summary>
    [Fact]
    public void ButtonAnimatesWhilePaused()
    {
        var button = CreateControl<Button>();
        (button.transition, button.spriteState) = (Selectable.Transition.SpriteSwap, new SpriteState { pressedSprite = Sprite.Create(new Texture2D(2, 2), new Rect(0, 0, 2, 2), Vector2.zero) });
        button.gameObject.AddComponent<PressFeel>();
        Time.timeScale = 0;
        // Return goes to the selected control, so without this the key press would not reach the
        // button.
        button.Select();
        Tap(KeyCode.Return);
        // Tap has run just three frames, so the button is still in the middle of its press:
        // shrunk, and showing the pressed sprite.
        Assert.True(button.transform.localScale.x < 1);
        Assert.NotNull(button.image!.overrideSprite);
        // Thirty frames are enough for the animation to end, which must restore both the scale and
        // the normal sprite.
        Game.RunFrames(30);
        Assert.Equal(1, button.transform.localScale.x, 0.001f);
        Assert.Null(button.image.overrideSprite);
        // The focus frame has been added meanwhile, and must not stay shifted.
        Assert.Equal(Vector3.zero, button.transform.GetChild(0).localPosition);
    }

    /// <summary>Another button lies behind, and would get the pointer when the pressed one shrinks.</summary>
    [Theory]
    [InlineData(0, "click")]
    [InlineData(8, "")]
    public void PressedButtonKeepsItsClickArea(float slide, string expected)
    {
        ((RectTransform)CreateControl<Button>().transform).pivot = Vector2.zero;
        var button = CreateControl<Button>();
        var control = (RectTransform)button.transform;
        // With the pivot in a corner, plain scaling would move the button's centre. This makes the
        // check of the centre below meaningful.
        control.pivot = Vector2.zero;
        button.gameObject.AddComponent<PressFeel>();
        button.onClick!.AddListener(() => _events.Add("click"));
        Game.RunFrames();
        // Both points are taken at scale 1, before hovering changes it. The rectangle goes from 0
        // to 200, so the edge point is at 199. Shrunk to 0.98 around its centre at 100, the button
        // ends at 198, and the pointer is then outside what is drawn.
        var (middle, edge) = (control.TransformPoint(control.rect.center), control.TransformPoint(control.rect.max - Vector2.one));
        Game.input.MoveMouse(edge);
        Game.Run(0.3f);
        Game.input.Press(KeyCode.Mouse0);
        Game.Run(0.1f);
        // Makes sure that the button has really shrunk away from the pointer, as otherwise the
        // click below would prove nothing.
        Assert.True(control.localScale.x < 0.98f);
        Assert.Equal(0, (control.TransformPoint(control.rect.center) - middle).magnitude, 0.01f);
        // A slide of 0 stays within the original area and must click. A slide of 8 leaves even
        // that area, so the release must not count.
        Game.input.MoveMouse(edge + new Vector3(slide, 0));
        Game.RunFrames();
        Game.input.Release(KeyCode.Mouse0);
        Game.RunFrames(2);
        Assert.Equal(expected, string.Join(' ', _events));
    }

    /// <summary>A button moves away when the mouse wheel scrolls its list, or its panel closes.</summary>
    [Fact]
    public void ButtonMovedAwayIsNotClicked()
    {
        var button = CreateControl<Button>();
        button.onClick!.AddListener(() => _events.Add("click"));
        Game.RunFrames();
        Game.input.MoveMouse(button.transform.position);
        Game.input.Press(KeyCode.Mouse0);
        Game.RunFrames(2);
        ((RectTransform)button.transform).anchoredPosition += new Vector2(0, 300);
        // The button is 200 high and its centre has moved up by 300, so its lower edge is now 200
        // above the resting pointer. This frame lets the new position take effect before the
        // release.
        Game.RunFrames();
        Game.input.Release(KeyCode.Mouse0);
        Game.RunFrames(2);
        Assert.Empty(_events);
    }

    /// <summary>
    /// The first click counts, the one about 0.9 seconds later is too fast, and the one 0.3 seconds
    /// after that counts again. So the interval is measured from the last accepted click, and a
    /// rejected click doesn't start it anew.
    /// </summary>
    [Fact]
    public void LazyButtonLimitsClickRate()
    {
        var control = CreateControl<LazyButton>();
        control.onClick!.AddListener(() => _events.Add("click"));
        control.onFastClick.AddListener(() => _events.Add("fast"));
        Game.Run(1.2f);
        Click(control);
        Game.Run(0.9f);
        Click(control);
        Game.Run(0.3f);
        Click(control);
        Assert.Equal("click fast click", string.Join(' ', _events));
        Assert.Equal("Not so fast! Try again in a moment", Text("UIPanelToast", "Pill/Text"));
    }

    [Fact]
    public void CoordinatePadReportsFractions()
    {
        var pad = CreateControl<UICoordinateDrag>();
        pad.rect = (RectTransform)pad.transform;
        // The position is a fraction of the pad's size, measured from its centre: on a pad of 200,
        // the point (50, -20) gives 0.25 and -0.1.
        pad.onPositionChanged = position => _events.Add($"{position.x:0.##} {position.y:0.##}");
        Game.RunFrames();
        // The second point is in a corner of the rectangle, outside the round pad.
        foreach (var position in (Vector3[])[new(50, -20), new(90, 90)])
        {
            Game.input.Click(pad.transform.TransformPoint(position));
            Game.RunFrames(3);
        }
        // The point (90, 90) is about 127 from the centre, beyond the radius of 100, so it must
        // not add a second entry.
        Assert.Equal(["0.25 -0.1"], _events);
    }
}
