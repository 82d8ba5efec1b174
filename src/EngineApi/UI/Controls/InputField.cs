using EngineApi.Events;
using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>A text field of one or several lines.</summary>
public partial class InputField : Selectable, IUpdateSelectedHandler, IBeginDragHandler, IDragHandler, IEndDragHandler, IPointerClickHandler, ISubmitHandler,
    ICanvasElement, ILayoutElement
{
    /// <summary>Returns the character to insert in place of the typed one; 0 for none.</summary>
    public delegate char OnValidateInput(string text, int charIndex, char addedChar);

    [Serializable]
    public class SubmitEvent : EngineEvent<string>;

    [Serializable]
    public class OnChangeEvent : EngineEvent<string>;

    private readonly EditedText _editedText = new();
    private readonly VisibleText _visibleText = new();
    private readonly Event _event = new();
    private Text? _textComponent;
    private Graphic? _placeholder;
    private CaretGraphic? _caret;
    private int _characterLimit;
    private char _asteriskChar = '*';
    private Color _caretColor = new Color32(43, 27, 61, 255);
    private bool _customCaretColor;
    private Color _selectionColor = new(0.66f, 0.81f, 1, 0.75f);
    private string _originalText = "";
    private bool _pressed;
    private bool _isInterrupted;

    /// <summary>The field that is being typed into; other code then leaves the keyboard alone.</summary>
    public static InputField? focused
    {
        // A field that isn't selected never has the keyboard, whatever has happened before.
        get => field.Alive() is { IsSelected: true } found ? found : null;
        private set;
    }

    /// <summary>Has no effect on a desktop.</summary>
    public bool shouldHideMobileInput { get; set; } = true;

    public string text
    {
        get => _editedText.text;
        set
        {
            scriptContext.sandbox?.CountText(value ?? "");
            SetText(LimitLength(value ?? ""));
        }
    }

    public bool isFocused => ReferenceEquals(focused, this);

    /// <summary>In pixels from the lower left corner of the window.</summary>
    internal Rect screenRect
    {
        get
        {
            var area = (RectTransform)transform;
            var camera = GetComponentInParent<Canvas>()?.eventCamera;
            var min = RectTransformUtility.WorldToScreenPoint(camera, area.TransformPoint(area.rect.min));
            var max = RectTransformUtility.WorldToScreenPoint(camera, area.TransformPoint(area.rect.max));
            return new(min, max - min);
        }
    }

    /// <summary>How often the caret blinks per second; 0 for never.</summary>
    public float caretBlinkRate { get; set; } = 0.85f;

    public int caretWidth { get; set; } = 2;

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

    /// <summary>The text's color unless <see cref="customCaretColor"/> is set.</summary>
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

    /// <summary>The button that Return presses after the editing, such as "Send".</summary>
    public Button? enterButton { get; set; }

    /// <summary>Raised whenever the editing ends, except in a pop-up that another one interrupts.</summary>
    public SubmitEvent? onEndEdit { get; set; } = new();

    public OnChangeEvent? onValueChanged { get; set; } = new();

    /// <summary>Takes precedence over <see cref="characterValidation"/>. Of several delegates, the last one's result counts.</summary>
    public OnValidateInput? onValidateInput { get; set; }

    /// <summary>0 for no limit.</summary>
    public int characterLimit
    {
        get => _characterLimit;
        set
        {
            _characterLimit = Math.Max(0, value);
            SetText(LimitLength(text));
        }
    }

    /// <summary>Always null: a desktop has no such keyboard.</summary>
    public object? touchScreenKeyboard => null;

    /// <summary>The text can be selected and copied, but not changed.</summary>
    public bool readOnly { get; set; }

    public char asteriskChar
    {
        get => _asteriskChar;
        set
        {
            _asteriskChar = value;
            ForceLabelUpdate();
        }
    }

    /// <summary>Whether Escape ended the last edit and restored the old text.</summary>
    public bool wasCanceled { get; private set; }

    [NotCloned]
    public int caretPosition
    {
        get => _editedText.caret;
        set
        {
            _editedText.MoveTo(value, extend: false);
            ForceLabelUpdate();
        }
    }

    [NotCloned]
    public int selectionAnchorPosition
    {
        get => _editedText.anchor;
        set
        {
            _editedText.anchor = value;
            ForceLabelUpdate();
        }
    }

    [NotCloned]
    public int selectionFocusPosition
    {
        get => _editedText.caret;
        set
        {
            _editedText.caret = value;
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

    private protected override bool IsActivelyUsed => isFocused;

    /// <summary>Whether an arrow key is held that this text doesn't need.</summary>
    private bool IsArrowUnused => !multiLine && (Input.GetKey(KeyCode.UpArrow) || Input.GetKey(KeyCode.DownArrow)
        || text.Length == 0 && (Input.GetKey(KeyCode.LeftArrow) || Input.GetKey(KeyCode.RightArrow)));

    private bool IsSelected => EventSystem.current is not { } system || system.currentSelectedGameObject == gameObject;

    /// <summary>The displayed text: for a password, its mask.</summary>
    private string DisplayedText => _inputType == InputType.Password ? new string(_asteriskChar, text.Length) : text;

    public void MoveTextEnd(bool extendsSelection)
    {
        _editedText.MoveTo(text.Length, extendsSelection);
        ForceLabelUpdate();
    }

    public void MoveTextStart(bool extendsSelection)
    {
        _editedText.MoveTo(0, extendsSelection);
        ForceLabelUpdate();
    }

    public virtual void OnBeginDrag(PointerEventData? eventData)
    {
    }

    /// <summary>Extends the selection from where the pointer was pressed.</summary>
    public virtual void OnDrag(PointerEventData? eventData)
    {
        if (_pressed && isFocused && eventData is { button: PointerEventData.InputButton.Left } && GetCaretIndex(eventData) is { } caretIndex)
        {
            _editedText.caret = caretIndex;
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
        if (GetCaretIndex(eventData) is { } caretIndex)
        {
            _pressed = true;
            if (wasFocused && eventData.clickCount == 2 && _inputType != InputType.Password)
            {
                _editedText.SelectWordAt(caretIndex);
            }
            else if (wasFocused && eventData.clickCount > 1)
            {
                _editedText.SelectAll();
            }
            else
            {
                _editedText.MoveTo(caretIndex, Input.GetKey(KeyCode.LeftShift) && wasFocused);
            }
            ForceLabelUpdate();
        }
    }

    public virtual void OnPointerClick(PointerEventData? eventData)
    {
    }

    public virtual void OnUpdateSelected(BaseEventData? eventData)
    {
        if (!isFocused)
        {
            return;
        }
        while (isFocused && Event.PopEvent(_event))
        {
            Event.current = _event;
            if (_event.type == EventType.KeyDown)
            {
                ProcessEvent(_event);
            }
        }
        Event.current = null;
        // Keys that edit the text must not also move the focus. Arrow keys that it doesn't need may.
        if (!isFocused || !IsArrowUnused)
        {
            eventData?.Use();
        }
    }

    /// <summary>Updates the displayed text at once.</summary>
    public void ForceLabelUpdate()
    {
        if (_textComponent == null)
        {
            return;
        }
        var displayedText = DisplayedText;
        _textComponent.supportRichText = false;
        _textComponent.horizontalOverflow = multiLine ? HorizontalWrapMode.Wrap : HorizontalWrapMode.Overflow;
        _textComponent.verticalOverflow = VerticalWrapMode.Overflow;
        if (!isFocused)
        {
            _visibleText.Reset();
        }
        _visibleText.Update(displayedText, isFocused ? _editedText.caret : 0, _textComponent, multiLine);
        _textComponent.text = displayedText[_visibleText.start.._visibleText.end];
        if (_placeholder != null)
        {
            _placeholder.enabled = text.Length == 0;
        }
        ShowCaret();
    }

    public virtual void Rebuild(CanvasUpdate stage)
    {
        if (stage == CanvasUpdate.LatePreRender)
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
            // OnSelect may have begun the editing already.
            if (isFocused)
            {
                return;
            }
        }
        // Another control is selected: it keeps the keyboard.
        if (!IsSelected)
        {
            return;
        }
        focused?.DeactivateInputField();
        focused = this;
        (_originalText, wasCanceled, _isInterrupted) = (_isInterrupted ? _originalText : text, false, false);
        _editedText.SelectAll();
        ForceLabelUpdate();
        ApplyState(instant: false);
    }

    public override void OnSelect(BaseEventData? eventData)
    {
        base.OnSelect(eventData);
        // A player who moves the selection by W, A, S or D wants to get past the field, and presses Return to type.
        if (eventData is not AxisEventData { isLetterKey: true })
        {
            ActivateInputField();
        }
    }

    public void DeactivateInputField()
    {
        if (!isFocused)
        {
            return;
        }
        focused = null;
        _editedText.MoveTo(0, extend: false);
        ForceLabelUpdate();
        ApplyState(instant: false);
        if (!_isInterrupted)
        {
            onEndEdit?.Invoke(text);
        }
    }

    /// <summary>Ends the editing without <see cref="onEndEdit"/>: the player continues later.</summary>
    internal void Interrupt()
    {
        _isInterrupted = true;
        DeactivateInputField();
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

    protected internal override void OnRectTransformDimensionsChange() => UIModule.current?.QueueGraphicRebuild(this);

    /// <summary>The caret position that is nearest to the pointer.</summary>
    private int? GetCaretIndex(PointerEventData eventData)
    {
        if (_textComponent == null
            || !RectTransformUtility.ScreenPointToLocalPointInRectangle(_textComponent.rectTransform, eventData.position, eventData.pressEventCamera, out var point))
        {
            return null;
        }
        var layout = _textComponent.cachedTextGenerator;
        layout.Populate(_textComponent.text, _textComponent.GetGenerationSettings(_textComponent.rectTransform.rectSize));
        return _visibleText.start + layout.GetIndexInLine(layout.GetLineAt(point.y), point.x);
    }

    private void SetText(string value)
    {
        if (value == text)
        {
            return;
        }
        _editedText.Set(value);
        ForceLabelUpdate();
        onValueChanged?.Invoke(value);
    }

    private string LimitLength(string value)
    {
        if (_characterLimit == 0 || value.Length <= _characterLimit)
        {
            return value;
        }
        // The last boundary at or before the limit, since combined characters are never split.
        return value[..value.GetCharacterBoundariesAround(_characterLimit + 1).Before];
    }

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
            _caret.Show(_editedText.selectionStart - _visibleText.start, _editedText.selectionEnd - _visibleText.start);
        }
        else if (_caret != null)
        {
            Destroy(_caret.gameObject);
            _caret = null;
        }
    }

    Transform? ICanvasElement.transform => transform;
}
