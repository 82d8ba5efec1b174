/*
 * Drives an InputField with simulated keys, text, clicks and drags on a small test screen, then
 * checks its text, caret, selection and events. Input given to the screen's input object takes
 * effect as the screen steps through frames, so a test decides what shares a frame by when it
 * steps. The helpers Type and TapWith step by themselves, while tests about timing or order call
 * the input object directly. xUnit creates a new instance for every test case, so the screen and
 * the list of ended edits start fresh.
 */
using EngineApi.UI;

namespace EngineApi.Tests.UI;

public sealed class InputFieldTests : IDisposable
{
    /// <summary>
    /// The positions matter to navigation: Above and Elsewhere lie 200 above and below Field, so up
    /// and down lead to them. The field's width of 200 and the font size of 20 decide when text
    /// scrolls and where pointer tests aim.
    /// </summary>
    private readonly UITestScreen _screen = new("""
        object Field
          size: 200 40
          + Image
          + InputField
            textComponent: @Text
            placeholder: @Hint
          object Hint
            anchor: stretch
            + Text
              text: Type here
          object Text
            anchor: stretch
            + Text
              fontSize: 20
        object Elsewhere
          at: 0 -200
          + Image
          + Button
        object Above
          at: 0 200
          + Image
          + Button
        """);

    /// <summary>
    /// Holds the text of each end of editing in order, so its count also tells how often editing
    /// ended.
    /// </summary>
    private readonly List<string> _endEditTexts = [];

    public InputFieldTests() => field.onEndEdit!.AddListener(_endEditTexts.Add);

    private InputField field => _screen.Get<InputField>("Field");

    /// <summary>
    /// What the Text component displays. It differs from the field's own text when a PIN is masked
    /// or when only a part fits.
    /// </summary>
    private string shown => _screen.Get<Text>("Field/Text").text;

    public void Dispose() => _screen.Dispose();

    private void Type(string text)
    {
        _screen.input.Type(text);
        _screen.Step();
    }

    /// <summary>
    /// The modifier goes down before the key and up after it, so the key is handled while the
    /// modifier is held. The last step processes the release, or the modifier could still affect
    /// the next input.
    /// </summary>
    private void TapWith(KeyCode modifier, KeyCode key)
    {
        _screen.input.Press(modifier);
        _screen.PressAndRelease(key);
        _screen.input.Release(modifier);
        _screen.Step();
    }

    [Fact]
    public void SupportsTypingEditingAndClipboard()
    {
        var changes = new List<string>();
        field.onValueChanged!.AddListener(changes.Add);

        _screen.Click("Field");
        Type("你好 world");
        _screen.PressAndRelease(KeyCode.Backspace);
        Assert.Equal("你好 worl", field.text);
        Assert.False(_screen.Get<Text>("Field/Hint").enabled);

        // The caret stands at 7, after "你好 worl". Control and left move it to the word start at 3,
        // Shift and End select "worl", and cutting leaves "你好 ". Pasting at Home then puts the
        // word in front.
        TapWith(KeyCode.LeftControl, KeyCode.LeftArrow);
        TapWith(KeyCode.LeftShift, KeyCode.End);
        TapWith(KeyCode.LeftControl, KeyCode.X);
        _screen.PressAndRelease(KeyCode.Home);
        TapWith(KeyCode.LeftControl, KeyCode.V);
        Assert.Equal("worl你好 ", field.text);
        Assert.Equal(field.text, changes[^1]);

        // Return only ends the editing. Pressed again, it begins the editing again.
        _screen.PressAndRelease(KeyCode.Return);
        Assert.Equal(["worl你好 "], _endEditTexts);
        Assert.Null(InputField.focused);
        _screen.PressAndRelease(KeyCode.Return);
        // Beginning by Return selects the whole text, so the x replaces it instead of being added.
        Type("x");
        Assert.Equal("x", field.text);
        _screen.PressAndRelease(KeyCode.Escape);
        Assert.Equal("worl你好 ", field.text);
        Assert.True(field.wasCanceled);
    }

    [Fact]
    public void ReturnPressesEnterButton()
    {
        var submitted = new List<string>();
        var button = _screen.Get<Button>("Elsewhere");
        button.onClick!.AddListener(() => submitted.Add(field.text));
        field.enterButton = button;
        _screen.Click("Field");
        Type("7");
        // Escape drops the 7 and doesn't press the button. The next editing therefore starts
        // empty, and the one submission is "8", not "78".
        _screen.PressAndRelease(KeyCode.Escape);
        _screen.Click("Field");
        Type("8");
        _screen.PressAndRelease(KeyCode.Return);
        Assert.Equal("8", Assert.Single(submitted));
    }

    /// <summary>
    /// A click and Return leave Field selected but not editing, so Return or KeypadEnter begins
    /// again. From Above, the down arrow selects Field and begins editing in one go.
    /// </summary>
    [Theory]
    [InlineData("Field", KeyCode.Return)]
    [InlineData("Field", KeyCode.KeypadEnter)]
    [InlineData("Above", KeyCode.DownArrow)]
    public void TextTypedInSameFrameAsKeyThatBeginsItIsKept(string start, KeyCode key)
    {
        _screen.Click(start);
        _screen.PressAndRelease(KeyCode.Return);
        // No step comes between key and text, so both arrive in one frame.
        _screen.input.Press(key);
        _screen.input.Type("abc");
        _screen.Step(2);
        Assert.Equal("abc", field.text);
    }

    [Fact]
    public void KeysAndTextOfSameFrameKeepTheirOrder()
    {
        _screen.Click("Field");
        // Left moves the caret from 3 to 2, Backspace removes the x, and b goes in at 1, giving
        // "abc". Handling all the text before the keys would give "axb", and the keys first
        // "axcb".
        _screen.input.Type("axc");
        _screen.input.Press(KeyCode.LeftArrow);
        _screen.input.Press(KeyCode.Backspace);
        _screen.input.Type("b");
        _screen.PressAndRelease(KeyCode.Return);
        _screen.Step(2);
        Assert.Equal(["abc"], _endEditTexts);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ClickOutsideOrTabEndsEditing(bool byKey)
    {
        _screen.Click("Field");
        Type("abc");
        if (byKey)
        {
            _screen.PressAndRelease(KeyCode.Tab);
        }
        else
        {
            _screen.Click("Elsewhere");
        }
        // Editing has ended by now, so the d must change neither the text nor the list of ended
        // edits.
        Type("d");

        Assert.Equal(["abc"], _endEditTexts);
        Assert.Equal("abc", field.text);
    }

    /// <summary>
    /// Characters that don't fit are dropped one by one, and the rest are kept. A minus counts only
    /// in front, a second decimal point or @ is dropped, and so is the second of two dots in an
    /// address. Name also changes case and reduces two spaces to one.
    /// </summary>
    [Theory]
    [InlineData(InputField.ContentType.IntegerNumber, "-1-2.3x", "-123")]
    [InlineData(InputField.ContentType.DecimalNumber, "1.2.3", "1.23")]
    [InlineData(InputField.ContentType.Alphanumeric, "a b_é1", "ab1")]
    [InlineData(InputField.ContentType.Name, "ada  LOVE o'neil", "Ada Love O'Neil")]
    [InlineData(InputField.ContentType.EmailAddress, "a..b@c@d.e f", "a.b@cd.ef")]
    [InlineData(InputField.ContentType.Pin, "12a3", "123")]
    public void ContentTypeLimitsCharacters(InputField.ContentType type, string typed, string expected)
    {
        field.contentType = type;
        _screen.Click("Field");
        Type(typed);

        Assert.Equal(expected, field.text);
        Assert.Equal(type == InputField.ContentType.Pin ? "***" : expected, shown);
        Assert.Equal(type, Object.Instantiate(field).contentType);
    }

    [Fact]
    public void CustomValidationAndLengthLimitAreApplied()
    {
        field.contentType = InputField.ContentType.IntegerNumber;
        field.characterLimit = 3;
        // Returning the default character rejects the typed one. The delegate takes the place of
        // the integer check, so letters pass. The rejected z uses up none of the limit of 3, so a,
        // b and c fit and d doesn't.
        field.onValidateInput = (text, position, typed) => typed == 'z' ? default : char.ToUpperInvariant(typed);
        _screen.Click("Field");

        Type("azbcd");

        Assert.Equal("ABC", field.text);
        // Text set by script is cut to the limit but doesn't pass through the delegate, so it
        // stays in lower case.
        field.text = "longer";
        Assert.Equal("lon", field.text);
    }

    [Fact]
    public void LengthLimitSplitsNoSurrogatePairs()
    {
        // The limit counts UTF-16 units, and the crown takes two. After "abc" one unit is left, so
        // the crown is left out whole while d still fits.
        field.characterLimit = 4;
        _screen.Click("Field");
        Type("abc👑d");
        Assert.Equal("abcd", field.text);
        field.text = "abc👑";
        Assert.Equal("abc", field.text);
    }

    /// <summary>
    /// Combining marks join the letter before them, even two marks on one letter. The second case
    /// holds a private-use character and a noncharacter, which are both dropped.
    /// </summary>
    [Theory]
    [InlineData("re\u0301ne\u0302\u0323 か\u3099", "rénệ が")]
    [InlineData("a\uE123b\U0010FFFEc", "abc")]
    public void AccentsCombineAndUnknownCharactersAreRejected(string typed, string text)
    {
        _screen.Click("Field");
        Type(typed);
        Assert.Equal(text, field.text);
    }

    [Fact]
    public void CaretNeverSplitsCharacters()
    {
        _screen.Click("Field");
        Type("👑👑");
        var text = _screen.Rect("Field/Text");
        // The click lands at 80% of the first crown's width, nearer to its right edge. The caret
        // must go to 2, between the crowns, and not to 1, inside a surrogate pair.
        _screen.input.Click((Vector2)text.TransformPoint(text.rect.min) + new Vector2(_screen.Get<Text>("Field/Text").font!.Measure("👑", 20) * 0.8f, 20));
        _screen.Step(3);
        Type("x");
        Assert.Equal("👑x👑", field.text);

        _screen.PressAndRelease(KeyCode.End);
        for (var i = 0; i < 20; i++)
        {
            Type("👑");
            // Once the text scrolls, the visible part may begin only at the first half of a pair.
            Assert.False(char.IsLowSurrogate(shown[0]));
        }
    }

    /// <summary>
    /// The second value is the text before the caret after one arrow press, the third the text left
    /// after one Backspace. In "हिंदी" the arrow goes from 5 to 3, over letter and vowel sign,
    /// while Backspace removes just the sign. The joined family emoji goes as a whole either way.
    /// </summary>
    [Theory]
    [InlineData("हिंदी", "हिं", "हिंद", KeyCode.LeftArrow)]
    [InlineData("मित्र", "मि", "मित्", KeyCode.LeftArrow)]
    [InlineData("ខ្មែរខ្មែ", "ខ្មែរ", "ខ្មែរខ្ម", KeyCode.LeftArrow)]
    [InlineData("ที่นี่", "ที่", "ที่นี", KeyCode.LeftArrow)]
    [InlineData("a👨‍👩‍👧", "a", "a", KeyCode.LeftArrow)]
    // Arabic is written to the left, so the right arrow key leads back from the end.
    [InlineData("سلا", "سل", "سل", KeyCode.RightArrow)]
    public void ArrowSkipsComposedCharacterAndBackspaceRemovesOnePart(string typed, string withoutLast, string remaining, KeyCode back)
    {
        _screen.Click("Field");
        Type(typed);
        var end = CaretOf(typed.Length);
        _screen.PressAndRelease(back);
        Assert.Equal(withoutLast.Length, field.caretPosition);
        // Compares drawn positions: the caret moves left for most cases, but right for Arabic.
        Assert.Equal(back == KeyCode.LeftArrow, CaretOf(withoutLast.Length) < end - 1);
        Assert.Equal(back == KeyCode.RightArrow, CaretOf(withoutLast.Length) > end + 1);

        _screen.PressAndRelease(KeyCode.End);
        _screen.PressAndRelease(KeyCode.Backspace);
        Assert.Equal(remaining, field.text);

        // An index equal to the text's length is valid here and gives the caret position after the
        // last character.
        float CaretOf(int position) => _screen.Get<Text>("Field/Text").cachedTextGenerator.characters[position].cursorPos.x;
    }

    [Fact]
    public void EachBackspaceCountsAtLowFrameRate()
    {
        _screen.Click("Field");
        Type("world");
        for (var i = 0; i < 5; i++)
        {
            // Press and release fall in one frame, so the field must count key events rather than
            // look whether the key is still down. Five letters need five counted presses.
            _screen.input.Press(KeyCode.Backspace);
            _screen.input.Release(KeyCode.Backspace);
            _screen.Step(1, 0.1f);
        }
        _screen.Step(10, 0.1f);
        Assert.Equal("", field.text);
    }

    [Fact]
    public void ActivatingByScriptRaisesNoEndEdit()
    {
        field.ActivateInputField();
        Assert.Empty(_endEditTexts);
        Assert.True(field.isFocused);
    }

    [Fact]
    public void ReplacedSelectionIsIgnoredByValidation()
    {
        // The 2 replaces the selected "-0.5". Checked against the old text, it would stand before
        // the minus and could be refused.
        field.contentType = InputField.ContentType.DecimalNumber;
        field.text = "-0.5";
        _screen.Click("Field");
        TapWith(KeyCode.LeftControl, KeyCode.A);
        Type("2");
        Assert.Equal("2", field.text);
    }

    /// <summary>On a French keyboard A is where others have Q.</summary>
    [Fact]
    public void ShortcutsFollowKeyboardLayout()
    {
        // For keys that the layout answers with '\0', the key's own letter is used, as Z shows.
        KeyLabels.layout = static key => key switch { KeyCode.Q => 'a', KeyCode.A => 'q', _ => '\0' };
        try
        {
            Assert.Equal(('A', 'Q', 'Z'), (KeyLabels.GetCharacter(KeyCode.Q), KeyLabels.GetCharacter(KeyCode.A), KeyLabels.GetCharacter(KeyCode.Z)));
            field.text = "12";
            _screen.Click("Field");
            // This key types q here, so nothing is selected and the 3 is appended. The Q key below
            // types a, so it selects all and the 4 replaces the text.
            TapWith(KeyCode.LeftControl, KeyCode.A);
            Type("3");
            Assert.Equal("123", field.text);
            TapWith(KeyCode.LeftControl, KeyCode.Q);
            Type("4");
            Assert.Equal("4", field.text);
        }
        finally
        {
            // The layout is static and would otherwise stay in force for later tests.
            KeyLabels.layout = null;
        }
    }

    [Fact]
    public void LongTextScrollsWithCaret()
    {
        _screen.Click("Field");
        Type("The quick brown fox jumps over the lazy dog");
        Assert.EndsWith("lazy dog", shown);
        // The Text component receives only the part that fits, not the whole text.
        Assert.True(_screen.Get<Text>("Field/Text").preferredWidth <= 200);

        _screen.PressAndRelease(KeyCode.Home);
        Assert.StartsWith("The quick", shown);

        // The pointer finds the character that it points at, and selects by dragging.
        var left = _screen.Rect("Field/Text").TransformPoint(_screen.Rect("Field/Text").rect.min) + new Vector3(0, 30);
        var font = _screen.Get<Text>("Field/Text").font!;
        // The drag runs from after "The " to after "quick", positions 4 to 9. That holds only
        // because Home has scrolled the text back to its start.
        _screen.Drag(left + new Vector3(font.Measure("The ", 20), 0), left + new Vector3(font.Measure("The quick", 20), 0));
        Assert.Equal((4, 9), (field.selectionAnchorPosition, field.selectionFocusPosition));
        Type("slow");
        Assert.StartsWith("The slow brown", field.text);
    }

    [Fact]
    public void UpAndDownLeaveSingleLineField()
    {
        _screen.Click("Field");
        Type("one");
        // Down ends the first editing, up returns to Field and begins another, and the second up
        // ends that one. Hence "one" is recorded twice.
        foreach (var (key, name) in new[] { (KeyCode.DownArrow, "Elsewhere"), (KeyCode.UpArrow, "Field"), (KeyCode.UpArrow, "Above") })
        {
            _screen.PressAndRelease(key);
            Assert.Equal(name, EngineApi.EventSystems.EventSystem.current!.currentSelectedGameObject?.name);
        }
        Assert.Equal(["one", "one"], _endEditTexts);
    }

    [Fact]
    public void LetterKeysNavigateUntilEditingBegins()
    {
        field.text = "Ann";
        _screen.Get<Button>("Above").Select();
        PressS();
        Assert.Equal(field.gameObject, EngineApi.EventSystems.EventSystem.current!.currentSelectedGameObject);
        PressS();
        Assert.Equal("Elsewhere", EngineApi.EventSystems.EventSystem.current.currentSelectedGameObject?.name);

        _screen.PressAndRelease(KeyCode.W);
        _screen.PressAndRelease(KeyCode.Return);
        PressS();
        Assert.Equal("s", field.text);

        // Sends both the character and the key, as a keyboard does, so the field's state decides
        // whether S navigates or types.
        void PressS()
        {
            _screen.input.Type("s");
            _screen.PressAndRelease(KeyCode.S);
        }
    }

    /// <summary>
    /// In an empty field the caret has nowhere to go, so the arrow moves the selection. With text
    /// the arrow belongs to the caret, even at the end.
    /// </summary>
    [Theory]
    [InlineData("", "Beside")]
    [InlineData("1", "Field")]
    public void RightArrowLeavesFieldOnlyIfEmpty(string text, string expectedSelection)
    {
        Object.Instantiate(_screen.Rect("Above"), _screen.root.transform).name = "Beside";
        _screen.Rect("Beside").anchoredPosition = new Vector2(300, 0);
        _screen.Click("Field");
        Type(text);
        _screen.PressAndRelease(KeyCode.RightArrow);
        Assert.Equal(expectedSelection, EngineApi.EventSystems.EventSystem.current!.currentSelectedGameObject?.name);
    }

    /// <summary>In a long frame both keys arrive together. Even then, Escape only ends the editing, and closes no pop-up.</summary>
    [Fact]
    public void EscapeAndArrowTogetherOnlyEndEditing()
    {
        var closeRequests = 0;
        // Counts requests to close the pop-up on the root, which must stay at zero because the
        // field uses up the Escape.
        _screen.root.AddComponent<PopUp>().onCloseRequested = () => ++closeRequests > 0;
        _screen.Step(60);
        _screen.Click("Field");
        _screen.input.Press(KeyCode.DownArrow);
        _screen.PressAndRelease(KeyCode.Escape);
        Assert.Equal((1, 0), (_endEditTexts.Count, closeRequests));
    }

    [Fact]
    public void InterruptedEditingContinues()
    {
        _screen.root.AddComponent<PopUp>();
        _screen.Step(60);
        _screen.Click("Field");
        Type("one");
        var popUp = Object.Instantiate(_screen.Rect("Above"), _screen.root.transform).gameObject;
        PopUp.Open(popUp, 1, () => true);
        _screen.Step(2);
        // The opened pop-up has taken the input, so this text must not reach the field.
        Type("lost");
        Object.Destroy(popUp);
        _screen.Step(2);
        Type(" two");
        Assert.Equal("one two", field.text);
        // The interruption hasn't ended the editing, so Escape still restores the text from before the editing.
        Assert.Empty(_endEditTexts);
        _screen.PressAndRelease(KeyCode.Escape);
        Assert.Equal([""], _endEditTexts);
    }

    [Fact]
    public void SupportsMultipleLines()
    {
        field.lineType = InputField.LineType.MultiLineNewline;
        // A height of 60 shows two lines at this font size, so the first line scrolls out when the
        // third is typed.
        _screen.Rect("Field").sizeDelta = new Vector2(200, 60);
        _screen.Click("Field");
        Type("one");
        _screen.PressAndRelease(KeyCode.Return);
        Type("two");
        _screen.PressAndRelease(KeyCode.Return);
        Type("three");
        Assert.Equal("two\nthree", shown);

        // Two presses lead from the end of "three" to the first line. That line is shorter, so the
        // caret stops at its end, where the "!" goes.
        _screen.PressAndRelease(KeyCode.UpArrow);
        _screen.PressAndRelease(KeyCode.UpArrow);
        Type("!");
        Assert.Equal("one!\ntwo\nthree", field.text);
        // End goes to the end of the current line only, so Delete removes the line break and joins
        // the first two lines.
        _screen.PressAndRelease(KeyCode.End);
        _screen.PressAndRelease(KeyCode.Delete);
        Assert.Equal("one!two\nthree", field.text);
    }
}
