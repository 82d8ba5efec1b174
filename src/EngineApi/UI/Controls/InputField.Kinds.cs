/*
 * Defines which kinds of text the field takes and keeps the settings that follow from them.
 * Setting contentType overwrites the input type, keyboard type and validation through
 * ApplyContentType, while setting one of these directly turns the content type into Custom. The
 * other parts of the field read the results: the input type decides on masking and copying, the
 * validation filters typed characters, and the line type controls wrapping and the Return key.
 * Text that is already in the field isn't checked again when these settings change.
 */
namespace EngineApi.UI;

/// <content>What may be typed.</content>
public partial class InputField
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

    private ContentType _contentType;
    private InputType _inputType;
    private LineType _lineType;
    private CharacterValidation _characterValidation;
    private TouchScreenKeyboardType _keyboardType;

    /// <summary>
    /// Also sets the input type, keyboard type and validation, and a single line for all types except standard and autocorrected text. A custom type sets
    /// nothing.
    /// </summary>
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
            // Standard and autocorrected text allow any line type, so changing it there keeps the
            // content type. A password field that is given several lines becomes Custom, but stays
            // masked, since its input type remains.
            if (_contentType is not (ContentType.Standard or ContentType.Autocorrected))
            {
                UseCustomContentTypeIf(_lineType != value);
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
            // Must compare before the assignment, or no change would ever be seen. Assigning the
            // current value keeps the content type.
            UseCustomContentTypeIf(_inputType != value);
            _inputType = value;
            // The input type decides whether the label shows the text or its mask.
            ForceLabelUpdate();
        }
    }

    public TouchScreenKeyboardType keyboardType
    {
        get => _keyboardType;
        set
        {
            UseCustomContentTypeIf(_keyboardType != value);
            _keyboardType = value;
        }
    }

    public CharacterValidation characterValidation
    {
        get => _characterValidation;
        set
        {
            // Takes effect from the next typed character on, so the label needs no update.
            UseCustomContentTypeIf(_characterValidation != value);
            _characterValidation = value;
        }
    }

    /// <summary>
    /// Both types wrap and accept pasted line breaks; they differ in what Return does.
    /// </summary>
    public bool multiLine => _lineType is LineType.MultiLineSubmit or LineType.MultiLineNewline;

    private void ApplyContentType()
    {
        // The previous settings stay: a field that goes from Pin to Custom is still masked and
        // takes integers only.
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
        // The line type isn't restored later: a multi-line standard field that is set to Name and
        // back to Standard remains a single line.
        if (_contentType is not (ContentType.Standard or ContentType.Autocorrected))
        {
            _lineType = LineType.SingleLine;
        }
        // The mask and the wrapping may both have changed.
        ForceLabelUpdate();
    }

    /// <summary>Changing a property that the content type determines makes it a custom one.</summary>
    private void UseCustomContentTypeIf(bool changed) => _contentType = changed ? ContentType.Custom : _contentType;
}
