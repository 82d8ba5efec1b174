/*
 * Tests toggles, sliders, scrollbars, dropdowns and event triggers as a user meets them. Each test
 * writes a small scene as a template, lets a UITestScreen build it, sends clicks, drags or keys,
 * and then compares values, received events and the selected object. Listeners are added after the
 * scene is built, so they record only what the test itself causes. Both dropdown tests share one
 * template, and one of them nests it in a masked frame.
 */
using EngineApi.EventSystems;
using EngineApi.UI;

namespace EngineApi.Tests.UI;

public class ValueControlTests
{
    [Fact]
    public void OnlyOneToggleOfGroupIsOn()
    {
        using var screen = new UITestScreen("""
            object Group
              + ToggleGroup
              object A
                at: -200 0
                + Image
                + Toggle
                  group: @
              object B
                + Image
                + Toggle
                  group: @
            """);
        var (a, b) = (screen.Get<Toggle>("Group/A"), screen.Get<Toggle>("Group/B"));
        // One list for both toggles, so that it also shows the order: the old toggle goes off
        // before the new one goes on.
        var receivedEvents = new List<string>();
        a.onValueChanged!.AddListener(on => receivedEvents.Add($"a {on}"));
        b.onValueChanged!.AddListener(on => receivedEvents.Add($"b {on}"));
        Assert.True(a.isOn);

        screen.Click("Group/B");
        Assert.Equal(["a False", "b True"], receivedEvents);
        // A click on the toggle that is already on must not leave the group without one, so it
        // stays on and raises no event.
        screen.Click("Group/B");
        Assert.True(b.isOn);
        Assert.Equal(2, receivedEvents.Count);

        // Outside the group, b is unknown to it: reporting b is an error, and switching the group
        // off leaves b on.
        b.group = null;
        Assert.Throws<ArgumentException>(() => screen.Get<ToggleGroup>("Group").NotifyToggleOn(b));
        screen.Get<ToggleGroup>("Group").SetAllTogglesOff();
        Assert.Empty(screen.Get<ToggleGroup>("Group").ActiveToggles());
        Assert.True(b.isOn);
    }

    [Theory]
    [InlineData(Slider.Direction.LeftToRight, 60, 0, 8)]
    [InlineData(Slider.Direction.RightToLeft, 60, 0, 2)]
    [InlineData(Slider.Direction.BottomToTop, 0, 60, 8)]
    [InlineData(Slider.Direction.TopToBottom, 0, 60, 2)]
    public void SliderFollowsPointerAndKeys(Slider.Direction direction, float x, float y, float expected)
    {
        using var screen = new UITestScreen("""
            object Slider
              size: 200 200
              + Image
              + Slider
                maxValue: 10
                wholeNumbers: yes
                fillRect: @Fill
                handleRect: @Handle
              object Fill
                anchor: stretch
              object Handle
                size: 20 20
                + Image
            """);
        var slider = screen.Get<Slider>("Slider");
        slider.direction = direction;
        var middle = screen.GetCenter("Slider");

        // The slider is 200 wide and 200 high, so 60 from the middle is 160 of 200, or 0.8 of the
        // way. That makes 8 of 10, or 2 when the direction is reversed.
        screen.Drag(middle, middle + new Vector2(x, y));
        Assert.Equal(expected, slider.value);
        var length = direction is Slider.Direction.LeftToRight or Slider.Direction.RightToLeft
            ? screen.Rect("Slider/Fill").rect.width
            : screen.Rect("Slider/Fill").rect.height;
        // The fill grows by 20 units for each step of the value, as 200 units stand for 10.
        Assert.Equal(expected * 20, length, 0.01f);

        screen.PressAndRelease(direction is Slider.Direction.LeftToRight or Slider.Direction.RightToLeft ? KeyCode.RightArrow : KeyCode.UpArrow);
        // The right and up arrows follow the screen, not the value: 8 becomes 9, but in the
        // reversed directions 2 becomes 1. An expected value above 5 marks the directions that
        // aren't reversed.
        Assert.Equal(expected + (expected > 5 ? 1 : -1), slider.value);
        // A value that isn't a number must not stick: the next assignment still works, and 2 is
        // limited to the upper end, 10.
        slider.value = float.NaN;
        slider.normalizedValue = 2;
        Assert.Equal(10, slider.value);
    }

    [Theory]
    [InlineData(Navigation.Mode.Horizontal, null)]
    [InlineData(Navigation.Mode.Automatic | Navigation.Mode.Explicit, "Other")]
    public void KeyMovesSliderOrSelectsNext(Navigation.Mode mode, string? next)
    {
        using var screen = new UITestScreen("""
            object Slider
              + Image
              + Slider
                value: 0.5
            object Other
              at: -200 0
              + Image
              + Button
            """);
        var slider = screen.Get<Slider>("Slider");
        // The neighbor is set in both cases, so only the mode decides whether the slider gives the
        // left arrow away.
        slider.navigation = new Navigation { mode = mode, selectOnLeft = screen.Get<Button>("Other") };
        Assert.Equal(next, slider.FindSelectableOnLeft()?.name);
        slider.Select();
        screen.PressAndRelease(KeyCode.LeftArrow);
        // Exactly one of two things happens. Without a next object, the slider keeps the focus and
        // its value falls below 0.5; otherwise "Other" is selected and the value stays.
        Assert.Equal((next ?? "Slider", next is null), (EngineApi.EventSystems.EventSystem.current!.currentSelectedGameObject!.name, slider.value < 0.5f));
    }

    [Fact]
    public void ScrollbarMovesByPagesAndSnaps()
    {
        using var screen = new UITestScreen("""
            object Bar
              size: 200 20
              + Image
              + Scrollbar
                handleRect: @Handle
              object Handle
                anchor: stretch
            """);
        var bar = screen.Get<Scrollbar>("Bar");
        // The pointer is 5 units from the right end of the bar, beyond the handle, and stays there
        // while the button is held.
        screen.input.MoveMouse(screen.GetCenter("Bar") + Vector2.right * 95);
        screen.input.Press(KeyCode.Mouse0);
        screen.Step(2);
        // Two frames are enough for one page of 0.2 only; the pages after it need the button to be
        // held longer.
        Assert.Equal(0.2f, bar.value, 0.001f);
        screen.Step(60);
        Assert.Equal(1, bar.value);

        bar.value = 0.4f;
        var receivedValue = 0f;
        bar.onValueChanged!.AddListener(value => receivedValue = value);
        // Five steps allow 0, 0.25, 0.5, 0.75 and 1, so 0.4 moves to 0.5. The listener was added
        // after 0.4 was set, so what it received comes from the snapping.
        bar.numberOfSteps = 5;
        Assert.Equal((0.5f, 0.5f), (bar.value, receivedValue));
    }

    /// <summary>
    /// References after @ start at the outermost object of a template. The list hangs from the
    /// lower edge of the button and is as wide as it; its Item is the pattern for one entry per
    /// option.
    /// </summary>
    private const string DropdownTemplate = """
        object Choice
          at: 0 200
          size: 200 40
          + Image
          + Dropdown
            options: Red; Green; Blue
            captionText: @Label
            template: @List
            itemText: @List/Content/Item/Text
          object Label
            + Text
          object List
            anchorMin: 0 0
            anchorMax: 1 0
            pivot: 0.5 1
            sizeDelta: 0 500
            + Image
            object Content
              anchor: left|right|top
              object Item
                anchor: left|right|top
                size: 0 30
                + Image
                + Toggle
                object Text
                  + Text
        """;

    [Fact]
    public void DropdownOpensSelectsAndCloses()
    {
        using var screen = new UITestScreen(DropdownTemplate);
        var choice = screen.Get<Dropdown>("Choice");
        var receivedEvents = new List<int>();
        choice.onValueChanged!.AddListener(receivedEvents.Add);
        Assert.Equal("Red", choice.captionText!.text);
        Assert.False(screen.Rect("Choice/List").gameObject.activeSelf);

        screen.Click("Choice");
        // The open list is a separate object, "Dropdown List", whose entries are named by index,
        // from 0, and text. It exists only while the dropdown is open, so looking for it shows the
        // state.
        Assert.Equal("Blue", screen.Get<Text>("Choice/Dropdown List/Content/Item 2: Blue/Text").text);
        screen.Click("Choice/Dropdown List/Content/Item 2: Blue");
        Assert.Equal([2], receivedEvents);
        Assert.Equal("Blue", choice.captionText.text);
        Assert.Null(screen.root.transform.Find("Choice/Dropdown List"));

        // Opened and used with the keyboard; then opened again, and closed by a click beside it.
        screen.PressAndRelease(KeyCode.Return);
        // The list opens with the current option, 2, selected; one step up is option 1, which
        // Return then chooses.
        screen.PressAndRelease(KeyCode.UpArrow);
        screen.PressAndRelease(KeyCode.Return);
        Assert.Equal(1, choice.value);
        choice.Show();
        screen.Step();
        // The point is in a corner of the screen, away from both the button and the list.
        screen.input.Click(new Vector2(5, 5));
        screen.Step(3);
        Assert.Null(screen.root.transform.Find("Choice/Dropdown List"));

        choice.ClearOptions();
        Assert.Equal("", choice.captionText.text);
        // The chosen index was 1, but with a single option only index 0 exists; the caption has to
        // show that one without any click.
        choice.AddOptions(new List<string> { "One" });
        Assert.Equal("One", choice.captionText.text);
    }

    [Theory]
    [InlineData("RectMask")]
    [InlineData("Mask")]
    public void OpenDropdownIgnoresMasksAndKeepsFocus(string mask)
    {
        using var screen = new UITestScreen($"""
            object Frame
              size: 200 40
              + Image
              + {mask}
            {DropdownTemplate.Replace("at: 0 200", "at: 0 0").Replace("@", "@Choice/").ReplaceLineEndings("\n  ").Insert(0, "  ")}
            object Neighbor
              at: 0 -300
              + Image
              + Button
            """);
        screen.Click("Frame/Choice");
        screen.Step(20);
        const string Last = "Frame/Choice/Dropdown List/Content/Item 2: Blue";
        var item = screen.Get<Image>(Last);
        // The frame is only as large as the button, so a mask would hide the list below it.
        // RectMask would cull or clip the item, and Mask would give it another material.
        Assert.Equal((false, false, item.defaultMaterial), (item.canvasRenderer.cull, item.canvasRenderer.hasRectClipping, item.materialForRendering));
        // Two steps lead from the first option to the last; the other three must not leave the
        // list for the button below it.
        for (var i = 0; i < 5; i++)
        {
            screen.PressAndRelease(KeyCode.DownArrow);
        }
        Assert.Same(item.gameObject, EventSystem.current!.currentSelectedGameObject);
        screen.Click(Last);
        Assert.Equal(2, screen.Get<Dropdown>("Frame/Choice").value);
        // Closing has to return the focus to the dropdown, or the key wouldn't lead from there to
        // the neighbor.
        screen.PressAndRelease(KeyCode.DownArrow);
        Assert.Equal("Neighbor", EventSystem.current.currentSelectedGameObject!.name);
    }

    [Fact]
    public void EventTriggerCallsMethodFromTemplate()
    {
        using var screen = new UITestScreen("""
            object Spot
              + Image
              + EventTrigger
                triggers:
                  - press
                    eventID: pointerDown
                    callback:
                      calls:
                        - hide
                          target: @
                          method: SetActive
                          argument: false
            """);

        // A click begins with pointerDown, which calls SetActive(false) on the target, Spot
        // itself.
        screen.Click("Spot");

        Assert.False(screen.Rect("Spot").gameObject.activeSelf);
    }
}
