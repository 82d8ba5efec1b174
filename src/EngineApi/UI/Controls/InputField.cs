using EngineApi.Events;
using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>A line or a block of text to type into.</summary>
public class InputField : Selectable, IUpdateSelectedHandler, IBeginDragHandler, IDragHandler, IEndDragHandler, IPointerClickHandler, ISubmitHandler,
    ICanvasElement, ILayoutElement
{
    public enum ContentType
    {
        Standard = 0,
        Autocorrected = 1,
        IntegerNumber = 2,
        DecimalNumber = 3,
        Alphanumeric = 4,
        Name = 5,
        EmailAddress = 6,
        Password = 7,
        Pin = 8,
        Custom = 9,
    }

    public enum InputType
    {
        Standard = 0,
        AutoCorrect = 1,
        Password = 2,
    }

    public enum CharacterValidation
    {
        None = 0,
        Integer = 1,
        Decimal = 2,
        Alphanumeric = 3,
        Name = 4,
        EmailAddress = 5,
    }

    public enum LineType
    {
        SingleLine = 0,

        /// <summary>Wraps; Return ends the editing.</summary>
        MultiLineSubmit = 1,

        MultiLineNewline = 2,
    }

    /// <summary>Decides what comes into the text in place of a typed character; 0 for nothing.</summary>
    public delegate char OnValidateInput(string text, int charIndex, char addedChar);

    [Serializable]
    public class SubmitEvent : EngineEvent<string>;

    [Serializable]
    public class OnChangeEvent : EngineEvent<string>;

    /// <summary>Other programs may have put anything into the clipboard, and each character is judged.</summary>
    private const int LongestPaste = 10_000;

    private readonly EditedText _edited = new();
    private readonly TextWindow _window = new();
    private readonly Event _event = new();
    private Text? _textComponent;
    private Graphic? _placeholder;
    private CaretGraphic? _caret;
    private ContentType _contentType;
    private InputType _inputType;
    private LineType _lineType;
    private CharacterValidation _characterValidation;
    private TouchScreenKeyboardType _keyboardType;
    private int _characterLimit;
    private char _asteriskChar = '*';
    private Color _caretColor = new Color32(43, 27, 61, 255);
    private bool _customCaretColor;
    private Color _selectionColor = new(0.66f, 0.81f, 1, 0.75f);
    private string _textBefore = "";
    private bool _pressed;

    /// <summary>The field that is being typed into, so that others leave the keyboard alone.</summary>
    public static InputField? focused { get; private set; }

    public bool shouldHideMobileInput { get; set; } = true;

    public string text
    {
        get => _edited.text;
        set => SetText(Cut(value ?? ""));
    }

    public bool isFocused => ReferenceEquals(focused, this);

    /// <summary>How often the caret goes and comes in a second; 0 for a steady one.</summary>
    public float caretBlinkRate { get; set; } = 0.85f;

    public int caretWidth { get; set; } = 2;

    /// <summary>Shows the text.</summary>
    public Text? textComponent
    {
        get => _textComponent == null ? null : _textComponent;
        set
        {
            _textComponent = value;
            ForceLabelUpdate();
        }
    }

    /// <summary>Shown while there is no text.</summary>
    public Graphic? placeholder
    {
        get => _placeholder == null ? null : _placeholder;
        set
        {
            _placeholder = value;
            ForceLabelUpdate();
        }
    }

    /// <summary>The text's colour unless <see cref="customCaretColor"/> is set.</summary>
    public Color caretColor
    {
        get => _customCaretColor || _textComponent == null ? _caretColor : _textComponent.color;
        set => _caretColor = value;
    }

    public bool customCaretColor
    {
        get => _customCaretColor;
        set => _customCaretColor = value;
    }

    public Color selectionColor
    {
        get => _selectionColor;
        set => _selectionColor = value;
    }

    /// <summary>When the editing ends, however that comes.</summary>
    public SubmitEvent? onEndEdit { get; set; } = new();

    public OnChangeEvent? onValueChanged { get; set; } = new();

    /// <summary>Takes the place of <see cref="characterValidation"/>. Of several, the last one's answer counts.</summary>
    public OnValidateInput? onValidateInput { get; set; }

    /// <summary>0 for no limit.</summary>
    public int characterLimit
    {
        get => _characterLimit;
        set
        {
            _characterLimit = Math.Max(0, value);
            SetText(Cut(text));
        }
    }

    /// <summary>Sets the other kinds at once.</summary>
    public ContentType contentType
    {
        get => _contentType;
        set
        {
            _contentType = value;
            ApplyContentType();
        }
    }

    public LineType lineType
    {
        get => _lineType;
        set
        {
            if (_contentType is not (ContentType.Standard or ContentType.Autocorrected))
            {
                LeaveContentType(_lineType != value);
            }
            _lineType = value;
            ForceLabelUpdate();
        }
    }

    public InputType inputType
    {
        get => _inputType;
        set
        {
            LeaveContentType(_inputType != value);
            _inputType = value;
            ForceLabelUpdate();
        }
    }

    /// <summary>A desktop shows none.</summary>
    public object? touchScreenKeyboard => null;

    public TouchScreenKeyboardType keyboardType
    {
        get => _keyboardType;
        set
        {
            LeaveContentType(_keyboardType != value);
            _keyboardType = value;
        }
    }

    public CharacterValidation characterValidation
    {
        get => _characterValidation;
        set
        {
            LeaveContentType(_characterValidation != value);
            _characterValidation = value;
        }
    }

    /// <summary>The text can be selected and copied, but not changed.</summary>
    public bool readOnly { get; set; }

    public bool multiLine => _lineType is LineType.MultiLineSubmit or LineType.MultiLineNewline;

    public char asteriskChar
    {
        get => _asteriskChar;
        set
        {
            _asteriskChar = value;
            ForceLabelUpdate();
        }
    }

    /// <summary>Escape ended the last edit and brought the old text back.</summary>
    public bool wasCanceled { get; private set; }

    [NotCopied]
    public int caretPosition
    {
        get => _edited.focus;
        set
        {
            _edited.MoveTo(value, false);
            ForceLabelUpdate();
        }
    }

    [NotCopied]
    public int selectionAnchorPosition
    {
        get => _edited.anchor;
        set
        {
            _edited.anchor = value;
            ForceLabelUpdate();
        }
    }

    [NotCopied]
    public int selectionFocusPosition
    {
        get => _edited.focus;
        set
        {
            _edited.focus = value;
            ForceLabelUpdate();
        }
    }

    public virtual float minWidth => 0;

    public virtual float preferredWidth => Measure(static (label, text, settings) => label.cachedTextGeneratorForLayout.GetPreferredWidth(text, settings));

    public virtual float flexibleWidth => -1;

    public virtual float minHeight => 0;

    public virtual float preferredHeight => Measure(static (label, text, settings) => label.cachedTextGeneratorForLayout.GetPreferredHeight(text, settings));

    public virtual float flexibleHeight => -1;

    public virtual int layoutPriority => 1;

    /// <summary>What is shown: for a password its mask.</summary>
    private string ShownText => _inputType == InputType.Password ? new string(_asteriskChar, text.Length) : text;

    public void MoveTextEnd(bool shift)
    {
        _edited.MoveTo(text.Length, shift);
        ForceLabelUpdate();
    }

    public void MoveTextStart(bool shift)
    {
        _edited.MoveTo(0, shift);
        ForceLabelUpdate();
    }

    public virtual void OnBeginDrag(PointerEventData? eventData)
    {
    }

    /// <summary>Selects from where it was pressed.</summary>
    public virtual void OnDrag(PointerEventData? eventData)
    {
        if (_pressed && isFocused && eventData is { button: PointerEventData.InputButton.Left } && PlaceAt(eventData) is { } place)
        {
            _edited.focus = place;
            ForceLabelUpdate();
        }
    }

    public virtual void OnEndDrag(PointerEventData? eventData) => _pressed = false;

    public override void OnPointerDown(PointerEventData? eventData)
    {
        var wasFocused = isFocused;
        base.OnPointerDown(eventData);
        if (eventData is not { button: PointerEventData.InputButton.Left } || !IsInteractable())
        {
            return;
        }
        if (!isFocused)
        {
            ActivateInputField();
        }
        if (PlaceAt(eventData) is { } place)
        {
            _pressed = true;
            if (wasFocused && eventData.clickCount == 2 && _inputType != InputType.Password)
            {
                _edited.SelectWordAt(place);
            }
            else if (wasFocused && eventData.clickCount > 1)
            {
                _edited.SelectAll();
            }
            else
            {
                _edited.MoveTo(place, Input.GetKey(KeyCode.LeftShift) && wasFocused);
            }
            ForceLabelUpdate();
        }
    }

    public virtual void OnPointerClick(PointerEventData? eventData)
    {
    }

    /// <summary>Deals with one key press.</summary>
    public void ProcessEvent(Event? e)
    {
        if (e is { type: EventType.KeyDown })
        {
            PressKey(e);
            ForceLabelUpdate();
        }
    }

    public virtual void OnUpdateSelected(BaseEventData? eventData)
    {
        if (!isFocused)
        {
            return;
        }
        while (isFocused && Event.PopEvent(_event))
        {
            ProcessEvent(_event);
        }
        // Arrows, Space and Return belong to the text, not to the way between controls.
        eventData?.Use();
    }

    /// <summary>Shows the present text at once.</summary>
    public void ForceLabelUpdate()
    {
        if (_textComponent == null)
        {
            return;
        }
        var shown = ShownText;
        _textComponent.supportRichText = false;
        _textComponent.horizontalOverflow = multiLine ? HorizontalWrapMode.Wrap : HorizontalWrapMode.Overflow;
        _textComponent.verticalOverflow = VerticalWrapMode.Overflow;
        if (!isFocused)
        {
            _window.Reset();
        }
        _window.Follow(shown, isFocused ? _edited.focus : 0, _textComponent, multiLine);
        _textComponent.text = shown[_window.start.._window.end];
        if (_placeholder != null)
        {
            _placeholder.enabled = text.Length == 0;
        }
        ShowCaret();
    }

    public virtual void Rebuild(CanvasUpdate update)
    {
        if (update == CanvasUpdate.LatePreRender)
        {
            ForceLabelUpdate();
        }
    }

    public virtual void LayoutComplete()
    {
    }

    public virtual void GraphicUpdateComplete()
    {
    }

    /// <summary>Begins the editing, with the whole text selected.</summary>
    public void ActivateInputField()
    {
        if (isFocused || !IsActive() || !IsInteractable())
        {
            return;
        }
        if (EventSystem.current is { alreadySelecting: false } system && system.currentSelectedGameObject != gameObject)
        {
            system.SetSelectedGameObject(gameObject);
        }
        focused?.DeactivateInputField();
        focused = this;
        (_textBefore, wasCanceled) = (text, false);
        _edited.SelectAll();
        ForceLabelUpdate();
    }

    public override void OnSelect(BaseEventData? eventData)
    {
        base.OnSelect(eventData);
        ActivateInputField();
    }

    public void DeactivateInputField()
    {
        if (!isFocused)
        {
            return;
        }
        focused = null;
        _edited.MoveTo(0, false);
        ForceLabelUpdate();
        onEndEdit?.Invoke(text);
    }

    public override void OnDeselect(BaseEventData? eventData)
    {
        DeactivateInputField();
        base.OnDeselect(eventData);
    }

    public virtual void OnSubmit(BaseEventData? eventData) => ActivateInputField();

    public virtual void CalculateLayoutInputHorizontal()
    {
    }

    public virtual void CalculateLayoutInputVertical()
    {
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        ForceLabelUpdate();
    }

    protected override void OnDisable()
    {
        DeactivateInputField();
        base.OnDisable();
    }

    protected internal override void OnRectTransformDimensionsChange() => UIModule.current?.AddGraphic(this);

    /// <summary>The place in the text that is nearest to the pointer.</summary>
    private int? PlaceAt(PointerEventData eventData)
    {
        if (_textComponent == null
            || !RectTransformUtility.ScreenPointToLocalPointInRectangle(_textComponent.rectTransform, eventData.position, eventData.pressEventCamera, out var point))
        {
            return null;
        }
        var layout = _textComponent.cachedTextGenerator;
        layout.Populate(_textComponent.text, _textComponent.GetGenerationSettings(_textComponent.rectTransform.rectSize));
        return _window.start + layout.PlaceInLine(layout.LineAt(point.y), point.x);
    }

    private void PressKey(Event e)
    {
        if (e.control && !e.alt && PressShortcut(e.keyCode))
        {
            return;
        }
        switch (e.keyCode)
        {
            case KeyCode.Backspace:
                Delete(-1, e.control);
                break;
            case KeyCode.Delete:
                Delete(1, e.control);
                break;
            case KeyCode.LeftArrow:
                _edited.Step(-1, e.control, e.shift);
                break;
            case KeyCode.RightArrow:
                _edited.Step(1, e.control, e.shift);
                break;
            case KeyCode.UpArrow:
                MoveByLine(-1, e.shift);
                break;
            case KeyCode.DownArrow:
                MoveByLine(1, e.shift);
                break;
            case KeyCode.Home:
                _edited.MoveTo(LineEdge(-1), e.shift);
                break;
            case KeyCode.End:
                _edited.MoveTo(LineEdge(1), e.shift);
                break;
            case KeyCode.Return or KeyCode.KeypadEnter:
                if (_lineType == LineType.MultiLineNewline)
                {
                    Type('\n');
                }
                else
                {
                    DeactivateInputField();
                }
                break;
            case KeyCode.Escape:
                Input.UseBackKey();
                wasCanceled = true;
                SetText(_textBefore);
                DeactivateInputField();
                break;
            default:
                if (e.character >= ' ' || e.character == '\n' && multiLine)
                {
                    Type(e.character);
                }
                break;
        }
    }

    private bool PressShortcut(KeyCode key)
    {
        switch (key)
        {
            case KeyCode.A:
                _edited.SelectAll();
                return true;
            case KeyCode.C or KeyCode.X:
                // Nobody shall read a password from the clipboard.
                if (_edited.hasSelection && _inputType != InputType.Password)
                {
                    Clipboard.text = _edited.selected;
                    if (key == KeyCode.X)
                    {
                        Delete(-1, false);
                    }
                }
                return true;
            case KeyCode.V:
                foreach (var character in Clipboard.text.Take(LongestPaste))
                {
                    if (character >= ' ' || character == '\n' && multiLine)
                    {
                        Type(character);
                    }
                }
                return true;
            default:
                return false;
        }
    }

    private void Type(char typed)
    {
        if (readOnly)
        {
            return;
        }
        var allowed = onValidateInput is { } validate
            ? validate(text, _edited.start, typed)
            : CharacterRules.Apply(_characterValidation, text, _edited.start, typed);
        // Signs beyond the first 65536 come in two halves: both have room, or neither goes in.
        var room = _characterLimit == 0 ? int.MaxValue : _characterLimit - text.Length + (_edited.end - _edited.start);
        var isSecondAlone = char.IsLowSurrogate(allowed) && (_edited.start == 0 || !char.IsHighSurrogate(text[_edited.start - 1]));
        if (allowed != default && !isSecondAlone && room >= (char.IsHighSurrogate(allowed) ? 2 : 1))
        {
            _edited.Insert(allowed.ToString());
            onValueChanged?.Invoke(text);
        }
    }

    private void Delete(int direction, bool word)
    {
        if (!readOnly && _edited.Delete(direction, word))
        {
            onValueChanged?.Invoke(text);
        }
    }

    private void MoveByLine(int direction, bool extend)
    {
        if (_textComponent == null || !multiLine)
        {
            _edited.MoveTo(direction < 0 ? 0 : text.Length, extend);
            return;
        }
        var layout = LayoutOfAll();
        var from = layout.characters[_edited.focus].cursorPos;
        var line = layout.LineOf(_edited.focus) + direction;
        _edited.MoveTo(line < 0 ? 0 : line >= layout.lineCount ? text.Length : layout.PlaceInLine(line, from.x), extend);
    }

    private int LineEdge(int direction)
    {
        if (_textComponent == null || !multiLine)
        {
            return direction < 0 ? 0 : text.Length;
        }
        var layout = LayoutOfAll();
        return layout.PlaceInLine(layout.LineOf(_edited.focus), direction * float.MaxValue);
    }

    private TextGenerator LayoutOfAll()
    {
        var layout = _textComponent!.cachedTextGeneratorForLayout;
        layout.Populate(ShownText, _textComponent.GetGenerationSettings(_textComponent.rectTransform.rectSize));
        return layout;
    }

    private void SetText(string value)
    {
        if (value == text)
        {
            return;
        }
        _edited.Set(value);
        ForceLabelUpdate();
        onValueChanged?.Invoke(value);
    }

    private string Cut(string value)
    {
        if (_characterLimit == 0 || value.Length <= _characterLimit)
        {
            return value;
        }
        return value[..(char.IsHighSurrogate(value[_characterLimit - 1]) ? _characterLimit - 1 : _characterLimit)];
    }

    private void ApplyContentType()
    {
        if (_contentType == ContentType.Custom)
        {
            return;
        }
        (_inputType, _keyboardType, _characterValidation) = _contentType switch
        {
            ContentType.Autocorrected => (InputType.AutoCorrect, TouchScreenKeyboardType.Default, CharacterValidation.None),
            ContentType.IntegerNumber => (InputType.Standard, TouchScreenKeyboardType.NumberPad, CharacterValidation.Integer),
            ContentType.DecimalNumber => (InputType.Standard, TouchScreenKeyboardType.NumbersAndPunctuation, CharacterValidation.Decimal),
            ContentType.Alphanumeric => (InputType.Standard, TouchScreenKeyboardType.ASCIICapable, CharacterValidation.Alphanumeric),
            ContentType.Name => (InputType.Standard, TouchScreenKeyboardType.NamePhonePad, CharacterValidation.Name),
            ContentType.EmailAddress => (InputType.Standard, TouchScreenKeyboardType.EmailAddress, CharacterValidation.EmailAddress),
            ContentType.Password => (InputType.Password, TouchScreenKeyboardType.Default, CharacterValidation.None),
            ContentType.Pin => (InputType.Password, TouchScreenKeyboardType.NumberPad, CharacterValidation.Integer),
            _ => (InputType.Standard, TouchScreenKeyboardType.Default, CharacterValidation.None),
        };
        if (_contentType is not (ContentType.Standard or ContentType.Autocorrected))
        {
            _lineType = LineType.SingleLine;
        }
        ForceLabelUpdate();
    }

    /// <summary>One of its kinds was set to something else.</summary>
    private void LeaveContentType(bool changed) => _contentType = changed ? ContentType.Custom : _contentType;

    private float Measure(Func<Text, string, TextGenerationSettings, float> measure) =>
        _textComponent == null ? 0 : measure(_textComponent, text, _textComponent.GetGenerationSettings(new Vector2(_textComponent.rectTransform.rectSize.x, 0)));

    private void ShowCaret()
    {
        if (isFocused)
        {
            if (_caret == null)
            {
                _caret = CaretGraphic.Create(this, _textComponent!);
            }
            _caret.Show(_edited.start - _window.start, _edited.end - _window.start);
        }
        else if (_caret != null)
        {
            Destroy(_caret.gameObject);
            _caret = null;
        }
    }

    Transform? ICanvasElement.transform => transform;
}
