using EngineApi.Events;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace EngineApi.Tests.UI;

public class ControlTests
{
    /// <summary>A panel that is closed at first. Appended to another template.</summary>
    private const string Question = """

        object Question
          active: no
          + Canvas
          + PopUp
          object Yes
            + Image
            + Button
            + FirstChoice
        """;

    /// <summary>A text in the question.</summary>
    private const string Name = """

          object Name
            at: 0 -200
            + Image
            + InputField
        """;

    /// <summary>The keyboard may have highlighted it before, and can do so again.</summary>
    [Fact]
    public void OnlyKeysLeaveAControlHighlighted()
    {
        using var screen = new Screenful("""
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
        bool IsHighlighted() => screen.Get<Image>("Left").canvasRenderer.GetColor() == Color.red;

        screen.Tap(KeyCode.RightArrow);
        screen.Step(10);
        Assert.True(IsHighlighted());
        screen.Click("Left");
        screen.input.MoveMouse(Vector2.zero);
        screen.Step(10);
        Assert.False(IsHighlighted());
        screen.Tap(KeyCode.RightArrow);
        screen.Tap(KeyCode.LeftArrow);
        screen.Step(10);
        Assert.True(IsHighlighted());
    }

    [Theory]
    [InlineData(Selectable.Transition.None, false)]
    [InlineData(Selectable.Transition.ColorTint, true)]
    public void WhatNoLongerShowsAStateLooksAsBefore(Selectable.Transition next, bool isElsewhere)
    {
        using var screen = new Screenful("""
            object Key
              + Image
              + Button
                interactable: no
            object Other
              + Image
            """);
        var key = screen.Get<Button>("Key");
        key.transition = next;
        key.targetGraphic = isElsewhere ? screen.Get<Image>("Other") : key.targetGraphic;
        key.interactable = true;
        screen.Step(10);
        Assert.Equal(Color.white, screen.Get<Image>("Key").canvasRenderer.GetColor());
    }

    [Fact]
    public void AFieldIsHighlightedWhileOneWritesInIt()
    {
        using var screen = new Screenful("""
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
        screen.input.Click(Vector2.zero);
        screen.Step(10);
        Assert.False(IsHighlighted());
    }

    [Fact]
    public void AButtonIsClickedByMouseAndKeyboardUnlessItIsSwitchedOff()
    {
        using var screen = new Screenful("""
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
        button.onClick!.AddListener(() => throw new InvalidOperationException("on purpose"));
        button.onClick.AddListener(() => clicks++);

        screen.Click("Group/Play");
        Assert.Equal(1, clicks);
        Assert.NotNull(screen.root.transform.Find("Group/stored"));
        screen.Tap(KeyCode.Space);
        Assert.Equal(2, clicks);

        screen.Get<CanvasGroup>("Group").interactable = false;
        screen.Click("Group/Play");
        button.OnPointerClick(null);
        Assert.Equal(2, clicks);
        Assert.Null(EventSystem.current!.currentSelectedGameObject);
        Assert.Equal(Color.red, button.colors.pressedColor);
        Assert.Equal(ColorBlock.defaultColorBlock.normalColor, button.colors.normalColor);
    }

    /// <summary>Players who press keys quickly haven't seen yet what they would answer, least of all at a low frame rate. But the wait has a limit.</summary>
    [Theory]
    [InlineData(false, 0, HeadlessHost.FrameLength, 8)]
    [InlineData(false, 0, 0.5f, 1)]
    [InlineData(true, 1, HeadlessHost.FrameLength, 0)]
    public void WhatOpensByItselfTakesNoKeysForAMomentButEscape(bool isAskedFor, int pressesAtOnce, float picture, int picturesBetweenPresses)
    {
        using var screen = new Screenful("""
            object Opener
              at: 0 200
              + Image
              + Button
            """ + Question);
        var (question, presses, left) = (screen.Get<PopUp>("Question"), 0, 0);
        question.onCloseRequested = () => ++left > 0;
        screen.Get<Button>("Question/Yes").onClick!.AddListener(() => presses++);
        screen.Get<Button>("Opener").onClick!.AddListener(() => question.gameObject.SetActive(true));
        if (isAskedFor)
        {
            screen.Click("Opener");
        }
        else
        {
            screen.Tap(KeyCode.Space);
        }
        question.gameObject.SetActive(true);
        screen.Step();
        screen.Tap(KeyCode.Return);
        screen.Tap(KeyCode.Escape);
        Assert.Equal((pressesAtOnce, 1), (presses, left));
        Hammer(7);
        Assert.Equal(pressesAtOnce, presses);
        Hammer(20);
        Assert.Equal(picturesBetweenPresses > 0 && !isAskedFor, presses > pressesAtOnce);
        screen.Step(60);
        var pressesBefore = presses;
        screen.Tap(KeyCode.Return);
        Assert.Equal(pressesBefore + 1, presses);

        void Hammer(int times)
        {
            for (var i = 0; picturesBetweenPresses > 0 && i < times; i++)
            {
                screen.input.Press(KeyCode.Space);
                screen.input.Release(KeyCode.Space);
                screen.Step(picturesBetweenPresses, picture);
            }
        }
    }

    /// <summary>Players who have gone where a panel opens expect it, and may still be jumping. All others have to see it first.</summary>
    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 0)]
    public void WhoeverWaitsForAPanelIsHeardAfterAGlance(bool isExpected, int heard)
    {
        using var screen = new Screenful(Question);
        var presses = 0;
        screen.Get<Button>("Question/Yes").onClick!.AddListener(() => presses++);
        screen.Step(150);
        if (isExpected)
        {
            screen.input.Press(KeyCode.Space);
            screen.input.Release(KeyCode.Space);
            EventSystem.current!.ExpectPanel();
        }
        screen.Rect("Question").gameObject.SetActive(true);
        screen.Step(20);
        screen.Tap(KeyCode.Return);
        Assert.Equal(0, presses);
        screen.Step(4);
        screen.Tap(KeyCode.Space);
        screen.Tap(KeyCode.Return);
        Assert.Equal(heard, presses);
        screen.Step(50);
        screen.Tap(KeyCode.Space);
        Assert.Equal(heard + 1, presses);
    }

    /// <summary>On a slow machine they come long after the player has stopped.</summary>
    [Theory]
    [InlineData(KeyCode.Space)]
    [InlineData(KeyCode.Mouse0)]
    public void WaitingTapsOfAFightChooseNothing(KeyCode key)
    {
        using var screen = new Screenful(Question);
        var presses = 0;
        screen.Get<Button>("Question/Yes").onClick!.AddListener(() => presses++);
        screen.input.MoveMouse(screen.Rect("Question/Yes").position);
        for (var i = 0; i < 40; i++)
        {
            screen.input.Press(key);
            screen.input.Release(key);
        }
        screen.Step(1, 0.1f);
        screen.Rect("Question").gameObject.SetActive(true);
        screen.Step(100, 0.1f);
        Assert.Equal(0, presses);
    }

    /// <summary>Panels that open after a choice were requested, except for a friend's invitation and the like.</summary>
    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void WhatFollowsAPanelIsNoSurprise(bool isCall, int heard)
    {
        using var screen = new Screenful(Question.Replace("Question", "Menu") + Question);
        var presses = 0;
        screen.Get<Button>("Question/Yes").onClick!.AddListener(() => presses++);
        screen.Rect("Menu").gameObject.SetActive(true);
        screen.Step(150);
        screen.Tap(KeyCode.Return);
        screen.Rect("Menu").gameObject.SetActive(false);
        if (isCall)
        {
            EventSystem.current!.ExpectPanel(false);
        }
        screen.Rect("Question").gameObject.SetActive(true);
        screen.Step(30);
        screen.Tap(KeyCode.Return);
        Assert.Equal(heard, presses);
    }

    /// <summary>That key isn't used in fights, so players who press it mean the panel.</summary>
    [Theory]
    [InlineData(6)]
    [InlineData(30)]
    public void ReturnIsHeardWithinASecondAtAnyPace(int picturesBetweenPresses)
    {
        using var screen = new Screenful(Question);
        var presses = 0;
        screen.Get<Button>("Question/Yes").onClick!.AddListener(() => presses++);
        screen.Rect("Question").gameObject.SetActive(true);
        for (var i = 0; i < 72; i += picturesBetweenPresses)
        {
            screen.input.Press(KeyCode.Return);
            screen.input.Release(KeyCode.Return);
            screen.Step(picturesBetweenPresses);
            Assert.True(i > 30 || presses == 0, "It was heard before anybody could have read it.");
        }
        Assert.NotEqual(0, presses);
    }

    [Fact]
    public void ReturnPressesNothingElseWhenWhatWasChosenByTheKeyboardIsGone()
    {
        using var screen = new Screenful(Question + """

              object Friend
                at: 0 -200
                + Image
                + Button
            """);
        var presses = 0;
        screen.Get<Button>("Question/Yes").onClick!.AddListener(() => presses++);
        screen.Rect("Question").gameObject.SetActive(true);
        screen.Step(60);
        screen.Tap(KeyCode.DownArrow);
        Assert.Equal("Friend", EventSystem.current!.currentSelectedGameObject?.name);
        Object.DestroyImmediate(screen.Rect("Question/Friend").gameObject);
        screen.Tap(KeyCode.Return);
        Assert.Equal(0, presses);
    }

    [Fact]
    public void WhoeverClicksIntoATextIsHeardAtOnce()
    {
        using var screen = new Screenful(Question + Name);
        screen.Rect("Question").gameObject.SetActive(true);
        screen.Step();
        screen.Click("Question/Name");
        screen.input.Type("Ann");
        screen.Step();
        Assert.Equal("Ann", screen.Get<InputField>("Question/Name").text);
    }

    [Theory]
    [InlineData("", 1)]
    // In a text field the key may only have ended the text.
    [InlineData(Name, 0)]
    public void AfterAClickBesideAllKeysReturnPressesTheUsualOne(string more, int presses)
    {
        using var screen = new Screenful(Question + more);
        screen.Get<Button>("Question/Yes").onClick!.AddListener(() => presses--);
        screen.Rect("Question").gameObject.SetActive(true);
        screen.Step(60);
        screen.input.Click(new Vector2(5, 5));
        screen.Step(3);
        Assert.Null(EventSystem.current!.currentSelectedGameObject);
        screen.Tap(KeyCode.Return);
        Assert.Equal(0, presses);
    }

    [Theory]
    [InlineData(true, "Opener")]
    [InlineData(false, null)]
    public void TheKeyboardComesBackToWhatHasOpenedAPopUp(bool byKey, string? selected)
    {
        using var screen = new Screenful("""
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
            """ + Question);
        var question = screen.Get<PopUp>("Question").gameObject;
        screen.Get<Button>("Opener").onClick!.AddListener(() => question.SetActive(true));
        screen.Get<Button>("Question/Yes").onClick!.AddListener(() => Object.Destroy(question));
        if (byKey)
        {
            screen.Tap(KeyCode.Tab);
            screen.Tap(KeyCode.Tab);
            screen.Tap(KeyCode.Return);
        }
        else
        {
            screen.Click("Opener");
        }
        Assert.True(question.activeInHierarchy);
        screen.Tap(KeyCode.Return);
        Assert.Equal((true, selected), (question == null, EventSystem.current!.currentSelectedGameObject?.name));
    }

    /// <summary>Each opens the next one, and may end before that, like a room below the question whether to leave it.</summary>
    [Theory]
    [InlineData("CBA", "More2 More1 More0")]
    [InlineData("BCA", "Yes More1 More0")]
    [InlineData("ACB", "Yes More2 More0")]
    [InlineData("ABC", "Yes Yes More0")]
    public void InWhateverOrderPopUpsCloseTheKeyboardComesBackToWhereItWas(string closing, string selected)
    {
        const string Keys = """

              object More
                at: 0 -200
                + Image
                + Button
            """;
        using var screen = new Screenful("object Town" + Keys.Replace("More", "More0")
            + string.Concat("ABC".Select(static (name, i) => Question.Replace("Question", name.ToString()) + Keys.Replace("More", $"More{i + 1}"))));
        foreach (var (key, opened) in new[] { ("Town/More0", "A"), ("A/More1", "B"), ("B/More2", "C") })
        {
            screen.Get<Button>(key).onClick!.AddListener(() => screen.Rect(opened).gameObject.SetActive(true));
            screen.Tap(KeyCode.DownArrow);
            screen.Tap(KeyCode.Return);
        }
        Assert.Equal(selected, string.Join(' ', closing.Select(name =>
        {
            screen.Rect(name.ToString()).gameObject.SetActive(false);
            screen.Step();
            return EventSystem.current!.currentSelectedGameObject?.name;
        })));
    }

    [Fact]
    public void TabComesAlsoToControlsThatLeaveTheKeysToTheGameButNotBehindOthers()
    {
        using var screen = new Screenful(string.Join('\n', new[] { "-200", "-100", "0", "200" }.Select(static (x, i) => $"""
            object Key{i}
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
            var own = i;
            screen.Get<Button>($"Key{i}").onClick!.AddListener(() => presses[own]++);
        }
        screen.Tap(KeyCode.Tab);
        screen.Tap(KeyCode.Tab);
        screen.Tap(KeyCode.Space);
        screen.Tap(KeyCode.Return);
        screen.Tap(KeyCode.LeftArrow);
        screen.Tap(KeyCode.Return);
        Assert.Equal([0, 0, 1, 0], presses);
    }

    [Fact]
    public void ArrowsLeadToTheNearestControlThatCanBeUsed()
    {
        using var screen = new Screenful("""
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
                  selectOnUp: @/
            """.Replace("@/", "@"));
        // Explicitly set neighbours only count in the mode that uses them.
        var left = screen.Rect("Left").GetComponent<Button>()!;
        left.navigation = left.navigation with { selectOnRight = screen.Rect("Low").GetComponent<Button>() };
        string? Selected() => EventSystem.current!.currentSelectedGameObject?.name;

        screen.Tap(KeyCode.DownArrow);
        Assert.Equal("Left", Selected());
        screen.Tap(KeyCode.RightArrow);
        Assert.Equal("Right", Selected());
        screen.Tap(KeyCode.RightArrow);
        Assert.Equal("Right", Selected());
        screen.Tap(KeyCode.LeftArrow);
        screen.Tap(KeyCode.DownArrow);
        Assert.Equal("Low", Selected());
        screen.Tap(KeyCode.RightArrow);
        Assert.Equal("Low", Selected());
        screen.Tap(KeyCode.UpArrow);
        Assert.Equal("Left", Selected());

        screen.Rect("Right").gameObject.AddComponent<PopUp>();
        screen.Step(60);
        screen.Tap(KeyCode.DownArrow);
        Assert.Equal("Right", Selected());
    }

    /// <summary>A row of small controls above a row of buttons.</summary>
    [Fact]
    public void ArrowsStayInTheirRowWhileItGoesOn()
    {
        using var screen = new Screenful("""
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

        Assert.Equal("Wide", Control("End").FindSelectableOnLeft()!.name);
        Assert.Equal("End", Control("Wide").FindSelectableOnRight()!.name);
        Assert.Equal("Wide", Control("Near").FindSelectableOnDown()!.name);
        Assert.Equal("Near", Control("End").FindSelectableOnUp()!.name);
    }

    [Fact]
    public void ListenersMayComeAndGoWhileAnEventFires()
    {
        using var host = new HeadlessHost();
        var heard = new List<string>();
        var happened = new EngineEvent<int>();
        void Once(int value)
        {
            heard.Add($"once {value}");
            happened.RemoveListener(Once);
            happened.AddListener(later => heard.Add($"later {later}"));
        }
        happened.AddListener(Once);
        happened.AddListener(value => heard.Add($"always {value}"));

        happened.Invoke(1);
        happened.Invoke(2);
        happened.RemoveAllListeners();
        happened.Invoke(3);

        Assert.Equal(["once 1", "always 1", "always 2", "later 2"], heard);
    }
}
