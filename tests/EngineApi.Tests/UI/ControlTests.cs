/*
 * Checks how buttons, input fields and pop-ups respond to mouse and keyboard. Most tests build a
 * UITestScreen from template text, send input, step frames and then look at counted presses, tints
 * or the object that EventSystem.current has selected. A pop-up ignores most keys for a while
 * unless the player requested or expected it, so the number of frames between opening and pressing
 * decides many results. Templates are joined as plain text, which makes line breaks and
 * indentation part of the test.
 */
using EngineApi.Events;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace EngineApi.Tests.UI;

public class ControlTests
{
    /// <summary>A panel that is closed at first. Can be appended to another template.</summary>
    private const string PopUpTemplate = """

        object Question
          active: no
          + Canvas
          + PopUp
          object Yes
            + Image
            + Button
            + InitialFocus
        """;

    /// <summary>An input field on the panel above.</summary>
    private const string InputFieldTemplate = """

          object Name
            at: 0 -200
            + Image
            + InputField
        """;

    /// <summary>A control that the keyboard has selected loses its highlight when the player uses the mouse; the keyboard can highlight it again.</summary>
    [Fact]
    public void OnlyKeyboardKeepsControlHighlighted()
    {
        using var screen = new UITestScreen("""
            object Left
              + Image
              + Button
                colors:
                  highlightedColor: #FF0000
            object Right
              at: 200 0
              + Image
              + Button
            """);
        // The tint of a control lies on the renderer and leaves the color of the image itself
        // unchanged.
        bool IsHighlighted() => screen.Get<Image>("Left").canvasRenderer.GetColor() == Color.red;

        screen.PressAndRelease(KeyCode.RightArrow);
        screen.Step(10);
        Assert.True(IsHighlighted());
        screen.Click("Left");
        // Takes the pointer off the button, so that hovering can't be the reason for a highlight.
        screen.input.MoveMouse(Vector2.zero);
        screen.Step(10);
        Assert.False(IsHighlighted());
        screen.PressAndRelease(KeyCode.RightArrow);
        screen.PressAndRelease(KeyCode.LeftArrow);
        screen.Step(10);
        Assert.True(IsHighlighted());
    }

    [Theory]
    [InlineData(Selectable.Transition.None, false)]
    [InlineData(Selectable.Transition.ColorTint, true)]
    public void ChangingTransitionOrTargetResetsOldGraphic(Selectable.Transition next, bool usesOtherGraphic)
    {
        using var screen = new UITestScreen("""
            object Control
              + Image
              + Button
                interactable: no
            object Other
              + Image
            """);
        var control = screen.Get<Button>("Control");
        // The button starts disabled, so its image carries the disabled tint. Both cases take away
        // what would normally remove it: without a transition nothing is tinted, and a new target
        // gets the tints instead. The old image must become white nevertheless.
        control.transition = next;
        control.targetGraphic = usesOtherGraphic ? screen.Get<Image>("Other") : control.targetGraphic;
        control.interactable = true;
        screen.Step(10);
        Assert.Equal(Color.white, screen.Get<Image>("Control").canvasRenderer.GetColor());
    }

    [Fact]
    public void FocusedInputFieldIsHighlighted()
    {
        using var screen = new UITestScreen("""
            object Field
              + Image
              + InputField
                colors:
                  highlightedColor: #FF0000
            """);
        bool IsHighlighted() => screen.Get<Image>("Field").canvasRenderer.GetColor() == Color.red;

        screen.Click("Field");
        screen.input.MoveMouse(Vector2.zero);
        screen.Step(10);
        Assert.True(IsHighlighted());
        // A click on an empty spot ends the typing and with it the highlight.
        screen.input.Click(Vector2.zero);
        screen.Step(10);
        Assert.False(IsHighlighted());
    }

    [Fact]
    public void ButtonIsClickedOnlyWhileInteractable()
    {
        using var screen = new UITestScreen("""
            object Group
              + CanvasGroup
              object Play
                + Image
                + Button
                  colors:
                    pressedColor: #FF0000
                  onClick:
                    calls:
                      - stored
                        target: @Marker
                        method: set_name
                        argument: stored
              object Marker
            """);
        var clicks = 0;
        var button = screen.Get<Button>("Group/Play");
        // Comes before the counting listener, which is reached only if this exception is
        // contained.
        button.onClick!.AddListener(() => throw new InvalidOperationException("on purpose"));
        button.onClick.AddListener(() => clicks++);

        screen.Click("Group/Play");
        Assert.Equal(1, clicks);
        // The call stored in the template has renamed Marker.
        Assert.NotNull(screen.root.transform.Find("Group/stored"));
        // The click has also selected the button, so Space presses it.
        screen.PressAndRelease(KeyCode.Space);
        Assert.Equal(2, clicks);

        screen.Get<CanvasGroup>("Group").interactable = false;
        screen.Click("Group/Play");
        // A direct call doesn't go through the event system, so the button itself has to refuse
        // it.
        button.OnPointerClick(null);
        Assert.Equal(2, clicks);
        Assert.Null(EventSystem.current!.currentSelectedGameObject);
        Assert.Equal(Color.red, button.colors.pressedColor);
        Assert.Equal(ColorBlock.defaultColorBlock.normalColor, button.colors.normalColor);
    }

    /// <summary>Players who press keys quickly haven't seen the panel yet, least of all at a low frame rate. But their keys aren't ignored forever.</summary>
    [Theory]
    [InlineData(false, 0, HeadlessHost.FrameLength, 8)]
    [InlineData(false, 0, 0.5f, 1)]
    // A requested panel accepts keys at once. With 0 frames between presses, there are no repeated ones.
    [InlineData(true, 1, HeadlessHost.FrameLength, 0)]
    public void UnexpectedPopUpIgnoresKeysExceptEscape(bool isRequested, int immediatePresses, float frameTime, int framesBetweenPresses)
    {
        using var screen = new UITestScreen("""
            object Opener
              at: 0 200
              + Image
              + Button
            """ + PopUpTemplate);
        var (question, presses, closeRequests) = (screen.Get<PopUp>("Question"), 0, 0);
        // Counts the requests and returns true each time. The panel has to stay open, as later
        // presses must still reach Yes.
        question.onCloseRequested = () => ++closeRequests > 0;
        screen.Get<Button>("Question/Yes").onClick!.AddListener(() => presses++);
        screen.Get<Button>("Opener").onClick!.AddListener(() => question.gameObject.SetActive(true));
        if (isRequested)
        {
            screen.Click("Opener");
        }
        else
        {
            screen.PressAndRelease(KeyCode.Space);
        }
        // Changes nothing after the click, which has already opened the panel. In the other cases,
        // this opens it without a request from the player.
        question.gameObject.SetActive(true);
        screen.Step();
        screen.PressAndRelease(KeyCode.Return);
        screen.PressAndRelease(KeyCode.Escape);
        Assert.Equal((immediatePresses, 1), (presses, closeRequests));
        // Seven presses take 56 frames in the first case and 3.5 seconds in the second, and both
        // are still too early. With the next 20, at least one has to count.
        PressRepeatedly(7);
        Assert.Equal(immediatePresses, presses);
        PressRepeatedly(20);
        // For the requested panel no repeated presses were made, so both sides are false.
        Assert.Equal(framesBetweenPresses > 0 && !isRequested, presses > immediatePresses);
        // After a pause of 60 frames, a single press is enough in each case.
        screen.Step(60);
        var pressesBefore = presses;
        screen.PressAndRelease(KeyCode.Return);
        Assert.Equal(pressesBefore + 1, presses);

        void PressRepeatedly(int times)
        {
            for (var i = 0; framesBetweenPresses > 0 && i < times; i++)
            {
                screen.input.Press(KeyCode.Space);
                screen.input.Release(KeyCode.Space);
                screen.Step(framesBetweenPresses, frameTime);
            }
        }
    }

    /// <summary>Players who have walked to where a panel opens expect it, but may still be pressing the jump key. Others have to see it first.</summary>
    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 0)]
    public void ExpectedPopUpAcceptsKeysSooner(bool isExpected, int expectedPresses)
    {
        using var screen = new UITestScreen(PopUpTemplate);
        var presses = 0;
        screen.Get<Button>("Question/Yes").onClick!.AddListener(() => presses++);
        screen.Step(150);
        if (isExpected)
        {
            // No frame runs between this press and the opening of the panel, so the jump key is
            // still queued when the panel appears. It must not press Yes.
            screen.input.Press(KeyCode.Space);
            screen.input.Release(KeyCode.Space);
            EventSystem.current!.SetPanelExpected();
        }
        screen.Rect("Question").gameObject.SetActive(true);
        screen.Step(20);
        screen.PressAndRelease(KeyCode.Return);
        Assert.Equal(0, presses);
        screen.Step(4);
        // Of these two presses, just one counts if the panel was expected, and none if it wasn't.
        screen.PressAndRelease(KeyCode.Space);
        screen.PressAndRelease(KeyCode.Return);
        Assert.Equal(expectedPresses, presses);
        screen.Step(50);
        screen.PressAndRelease(KeyCode.Space);
        Assert.Equal(expectedPresses + 1, presses);
    }

    /// <summary>On a slow computer, queued presses are handled long after the player has stopped.</summary>
    [Theory]
    [InlineData(KeyCode.Space)]
    [InlineData(KeyCode.Mouse0)]
    public void QueuedPressesDontPressPopUpButtons(KeyCode key)
    {
        using var screen = new UITestScreen(PopUpTemplate);
        var presses = 0;
        screen.Get<Button>("Question/Yes").onClick!.AddListener(() => presses++);
        // The pointer waits where Yes will appear, so a late mouse press would hit the button.
        screen.input.MoveMouse(screen.Rect("Question/Yes").position);
        for (var i = 0; i < 40; i++)
        {
            screen.input.Press(key);
            screen.input.Release(key);
        }
        // A single frame runs after 40 presses were queued, and only then does the panel open.
        // None of them may reach Yes during the 100 frames that follow.
        screen.Step(1, 0.1f);
        screen.Rect("Question").gameObject.SetActive(true);
        screen.Step(100, 0.1f);
        Assert.Equal(0, presses);
    }

    /// <summary>Panels that open after a choice were requested, except for a friend's invitation and the like.</summary>
    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void PopUpAfterChoiceIsExpected(bool isUnexpected, int expectedPresses)
    {
        using var screen = new UITestScreen(PopUpTemplate.Replace("Question", "Menu") + PopUpTemplate);
        var presses = 0;
        screen.Get<Button>("Question/Yes").onClick!.AddListener(() => presses++);
        screen.Rect("Menu").gameObject.SetActive(true);
        screen.Step(150);
        // Pressing Yes in Menu is the choice that makes the next panel expected.
        // SetPanelExpected(false) takes that back.
        screen.PressAndRelease(KeyCode.Return);
        screen.Rect("Menu").gameObject.SetActive(false);
        if (isUnexpected)
        {
            EventSystem.current!.SetPanelExpected(false);
        }
        screen.Rect("Question").gameObject.SetActive(true);
        screen.Step(30);
        screen.PressAndRelease(KeyCode.Return);
        Assert.Equal(expectedPresses, presses);
    }

    /// <summary>By default no action in a fight uses Return, so players who press it mean the panel.</summary>
    [Theory]
    [InlineData(6)]
    [InlineData(30)]
    public void ReturnWorksSoonAtAnyPressRate(int framesBetweenPresses)
    {
        using var screen = new UITestScreen(PopUpTemplate);
        var presses = 0;
        screen.Get<Button>("Question/Yes").onClick!.AddListener(() => presses++);
        screen.Rect("Question").gameObject.SetActive(true);
        // With 6 frames between them, presses come at frames 0, 6 and so on up to 66; with 30, at
        // 0, 30 and 60. Those up to frame 30 must not count, but one after that must. So quick
        // presses can't put off the panel forever, and a slow player needs no further try after
        // frame 60.
        for (var i = 0; i < 72; i += framesBetweenPresses)
        {
            screen.input.Press(KeyCode.Return);
            screen.input.Release(KeyCode.Return);
            screen.Step(framesBetweenPresses);
            Assert.True(i > 30 || presses == 0, "The key was accepted before the player could have read the panel.");
        }
        Assert.NotEqual(0, presses);
    }

    [Fact]
    public void ReturnIgnoresButtonsAfterSelectionIsRemoved()
    {
        // The empty first line ends the last line of the pop-up template, and the indentation
        // makes Friend a child of Question.
        using var screen = new UITestScreen(PopUpTemplate + """

              object Friend
                at: 0 -200
                + Image
                + Button
            """);
        var presses = 0;
        screen.Get<Button>("Question/Yes").onClick!.AddListener(() => presses++);
        screen.Rect("Question").gameObject.SetActive(true);
        screen.Step(60);
        screen.PressAndRelease(KeyCode.DownArrow);
        Assert.Equal("Friend", EventSystem.current!.currentSelectedGameObject?.name);
        // Destroyed at once, so that nothing is selected when Return comes. Yes must not step in
        // as the default button here, because the player had chosen another one.
        Object.DestroyImmediate(screen.Rect("Question/Friend").gameObject);
        screen.PressAndRelease(KeyCode.Return);
        Assert.Equal(0, presses);
    }

    [Fact]
    public void ClickedInputFieldAcceptsKeysAtOnce()
    {
        using var screen = new UITestScreen(PopUpTemplate + InputFieldTemplate);
        screen.Rect("Question").gameObject.SetActive(true);
        // A single frame is too short for the panel to accept keys by itself, so it is the click
        // on the field that lets the typing through.
        screen.Step();
        screen.Click("Question/Name");
        screen.input.Type("Ann");
        screen.Step();
        Assert.Equal("Ann", screen.Get<InputField>("Question/Name").text);
    }

    [Theory]
    [InlineData("", 1)]
    // With a text field, Return may only have ended the typing.
    [InlineData(InputFieldTemplate, 0)]
    public void ReturnPressesDefaultButtonWithoutSelection(string more, int remainingPresses)
    {
        using var screen = new UITestScreen(PopUpTemplate + more);
        // Counts down from the expected number, so 0 at the end means exactly that many presses.
        // One too many would give -1.
        screen.Get<Button>("Question/Yes").onClick!.AddListener(() => remainingPresses--);
        screen.Rect("Question").gameObject.SetActive(true);
        screen.Step(60);
        // Clicking an empty corner takes away the focus that Yes got when the panel opened.
        screen.input.Click(new Vector2(5, 5));
        screen.Step(3);
        Assert.Null(EventSystem.current!.currentSelectedGameObject);
        screen.PressAndRelease(KeyCode.Return);
        Assert.Equal(0, remainingPresses);
    }

    [Theory]
    [InlineData(true, "Opener")]
    [InlineData(false, null)]
    public void FocusReturnsToControlThatOpenedPopUp(bool byKey, string? selected)
    {
        using var screen = new UITestScreen("""
            object Before
              at: -200 0
              + Image
              + Button
                navigation:
                  mode: none
            object Opener
              + Image
              + Button
                navigation:
                  mode: none
            """ + PopUpTemplate);
        var question = screen.Get<PopUp>("Question").gameObject;
        screen.Get<Button>("Opener").onClick!.AddListener(() => question.SetActive(true));
        screen.Get<Button>("Question/Yes").onClick!.AddListener(() => Object.Destroy(question));
        if (byKey)
        {
            // The first Tab selects Before and the second one Opener.
            screen.PressAndRelease(KeyCode.Tab);
            screen.PressAndRelease(KeyCode.Tab);
            screen.PressAndRelease(KeyCode.Return);
        }
        else
        {
            screen.Click("Opener");
        }
        Assert.True(question.activeInHierarchy);
        // The player requested the panel, so it accepts Return at once, and Yes destroys it.
        screen.PressAndRelease(KeyCode.Return);
        // A destroyed object compares equal to null, although the variable still refers to it.
        // After a mouse click, no control gets the focus back.
        Assert.Equal((true, selected), (question == null, EventSystem.current!.currentSelectedGameObject?.name));
    }

    /// <summary>Each pop-up opens the next one, but may close before it, like a room that closes while it still asks whether to leave.</summary>
    [Theory]
    [InlineData("CBA", "More2 More1 More0")]
    [InlineData("BCA", "Yes More1 More0")]
    [InlineData("ACB", "Yes More2 More0")]
    [InlineData("ABC", "Yes Yes More0")]
    public void FocusReturnsForAnyClosingOrder(string closing, string selected)
    {
        const string MoreButton = """

              object More
                at: 0 -200
                + Image
                + Button
            """;
        using var screen = new UITestScreen("object Hub" + MoreButton.Replace("More", "More0")
            + string.Concat("ABC".Select(static (name, i) => PopUpTemplate.Replace("Question", name.ToString()) + MoreButton.Replace("More", $"More{i + 1}"))));
        // More0 on the hub opens A, More1 on A opens B, and More2 on B opens C. In a panel, the
        // focus starts on Yes, so Down has to move it to the extra button before Return.
        foreach (var (opener, opened) in new[] { ("Hub/More0", "A"), ("A/More1", "B"), ("B/More2", "C") })
        {
            screen.Get<Button>(opener).onClick!.AddListener(() => screen.Rect(opened).gameObject.SetActive(true));
            screen.PressAndRelease(KeyCode.DownArrow);
            screen.PressAndRelease(KeyCode.Return);
        }
        // Take BCA: closing B leaves the focus on Yes in C. Closing C can't lead back to More2,
        // which has gone with B, so More1 in A gets the focus. Closing A leads to More0. Join
        // pulls the names one by one, so the panels close in the given order.
        Assert.Equal(selected, string.Join(' ', closing.Select(name =>
        {
            screen.Rect(name.ToString()).gameObject.SetActive(false);
            screen.Step();
            return EventSystem.current!.currentSelectedGameObject?.name;
        })));
    }

    /// <summary>Controls without navigation lie over a running game: of all keys, only Tab selects them, and only Return presses them.</summary>
    [Fact]
    public void TabReachesUncoveredControlsOverRunningGame()
    {
        // Cover spans -150 to -50 and so hides Button1, which spans -145 to -55. Button0 ends at
        // -155 and Button2 starts at -45, so both stay free.
        using var screen = new UITestScreen(string.Join('\n', new[] { "-200", "-100", "0", "200" }.Select(static (x, i) => $"""
            object Button{i}
              at: {x} 0
              size: 90 40
              + Image
              + Button
                navigation:
                  mode: none
            """).Append("""
            object Cover
              at: -100 0
              + Image
            """)));
        var presses = new int[4];
        for (var i = 0; i < 4; i++)
        {
            // The listeners would otherwise share i, which is 4 once the loop has ended and lies
            // outside the array.
            var index = i;
            screen.Get<Button>($"Button{i}").onClick!.AddListener(() => presses[index]++);
        }
        screen.PressAndRelease(KeyCode.Tab);
        // Skips the covered Button1 and selects Button2. Space does nothing there, and the first
        // Return presses it. After the arrow key, the second Return must not press anything, so
        // the count stays at 1.
        screen.PressAndRelease(KeyCode.Tab);
        screen.PressAndRelease(KeyCode.Space);
        screen.PressAndRelease(KeyCode.Return);
        screen.PressAndRelease(KeyCode.LeftArrow);
        screen.PressAndRelease(KeyCode.Return);
        Assert.Equal([0, 0, 1, 0], presses);
    }

    [Fact]
    public void ArrowsSelectNearestUsableControl()
    {
        using var screen = new UITestScreen("""
            object Left
              at: -200 0
              + Image
              + Button
            object Off
              + Image
              + Button
                interactable: no
            object Right
              at: 200 0
              + Image
              + Button
            object Low
              at: -180 -150
              + Image
              + Button
                navigation:
                  mode: explicit
                  selectOnUp: @
            """);
        // Explicitly set neighbors only count in the mode that uses them.
        var left = screen.Rect("Left").GetComponent<Button>()!;
        // The with expression makes a changed copy, which has to be assigned back to take effect.
        left.navigation = left.navigation with { selectOnRight = screen.Rect("Low").GetComponent<Button>() };
        string? Selected() => EventSystem.current!.currentSelectedGameObject?.name;

        screen.PressAndRelease(KeyCode.DownArrow);
        Assert.Equal("Left", Selected());
        // Off is nearer than Right but can't be used, so it is passed over.
        screen.PressAndRelease(KeyCode.RightArrow);
        Assert.Equal("Right", Selected());
        screen.PressAndRelease(KeyCode.RightArrow);
        Assert.Equal("Right", Selected());
        screen.PressAndRelease(KeyCode.LeftArrow);
        screen.PressAndRelease(KeyCode.DownArrow);
        Assert.Equal("Low", Selected());
        // The explicit navigation of Low sets just a neighbor above, so this key finds nothing and
        // the selection stays.
        screen.PressAndRelease(KeyCode.RightArrow);
        Assert.Equal("Low", Selected());
        screen.PressAndRelease(KeyCode.UpArrow);
        Assert.Equal("Left", Selected());

        // Makes Right a pop-up, which takes the arrow keys away from controls outside it. After
        // the waiting time, Down therefore selects Right, although Low is below Left.
        screen.Rect("Right").gameObject.AddComponent<PopUp>();
        screen.Step(60);
        screen.PressAndRelease(KeyCode.DownArrow);
        Assert.Equal("Right", Selected());
    }

    /// <summary>A small button above a row of wider ones.</summary>
    [Fact]
    public void ArrowsStayInRowUntilItsEnd()
    {
        using var screen = new UITestScreen("""
            object Near
              at: 100 80
              size: 70 60
              + Image
              + Button
            object Wide
              size: 200 60
              + Image
              + Button
            object End
              at: 290 0
              size: 120 50
              + Image
              + Button
            """);
        Selectable Control(string name) => screen.Rect(name).GetComponent<Selectable>()!;

        // Measured between centers, Near is closer to End, about 206 units against 290, but Wide
        // lies in the same row.
        Assert.Equal("Wide", Control("End").FindSelectableOnLeft()!.name);
        Assert.Equal("End", Control("Wide").FindSelectableOnRight()!.name);
        Assert.Equal("Wide", Control("Near").FindSelectableOnDown()!.name);
        // Nothing is straight above End, so the search accepts Near, whose center is 190 units
        // further left.
        Assert.Equal("Near", Control("End").FindSelectableOnUp()!.name);
    }

    [Fact]
    public void ListenersCanChangeWhileEventIsRaised()
    {
        using var host = new HeadlessHost();
        var calls = new List<string>();
        var engineEvent = new EngineEvent<int>();
        // Removes itself and adds another listener during the call. The running round must neither
        // skip the listener after it nor call the new one, which is first called with 2.
        void Once(int value)
        {
            calls.Add($"once {value}");
            engineEvent.RemoveListener(Once);
            engineEvent.AddListener(later => calls.Add($"later {later}"));
        }
        engineEvent.AddListener(Once);
        engineEvent.AddListener(value => calls.Add($"always {value}"));

        engineEvent.Invoke(1);
        engineEvent.Invoke(2);
        engineEvent.RemoveAllListeners();
        engineEvent.Invoke(3);

        Assert.Equal(["once 1", "always 1", "always 2", "later 2"], calls);
    }
}
