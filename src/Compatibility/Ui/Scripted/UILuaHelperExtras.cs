/*
 * Lets scripts add and clear listeners on the events of UI controls, and fill dropdowns and
 * images. Events without arguments go through the private Add, those with a value through
 * UILuaHelper.Add, and clearing through Clear. A control is tested for null before its event is
 * read, so callers may pass a missing one.
 */
using EngineApi.Events;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>Members that scripts find in <see cref="UILuaHelper"/>, but that only other people's scripts use.</summary>
public static class UILuaHelperExtras
{
    /// <summary>
    /// Listeners add up: a script that sets a button up again has to call ButtonClearOnClick first,
    /// or the old function runs too.
    /// </summary>
    public static void ButtonOnClick(Button? button, Action? f) => Add(button == null ? null : button.onClick, f);

    public static void ButtonClearOnClick(Button? button) => Clear(button == null ? null : button.onClick);

    public static void InputFieldOnValueChanged(InputField? input, Action<string>? f) => UILuaHelper.Add(input == null ? null : input.onValueChanged, f);

    public static void InputFieldClearOnValueChanged(InputField? input) => Clear(input == null ? null : input.onValueChanged);

    public static void InputFieldClearOnEndEdit(InputField? input) => Clear(input == null ? null : input.onEndEdit);

    public static void SliderClearOnValueChanged(Slider? slider) => Clear(slider == null ? null : slider.onValueChanged);

    /// <summary>The function gets the scroll position as two numbers: 0 and 1 are the ends.</summary>
    public static void ScrollRectOnValueChanged(ScrollRect? scroll, Action<float, float>? f) =>
        UILuaHelper.Add(scroll == null ? null : scroll.onValueChanged, f is null ? null : (Vector2 position) => f(position.x, position.y));

    public static void ScrollRectClearOnValueChanged(ScrollRect? scroll) => Clear(scroll == null ? null : scroll.onValueChanged);

    public static void ToggleClearOnValueChanged(Toggle? toggle) => Clear(toggle == null ? null : toggle.onValueChanged);

    public static void DropDownOnValueChanged(Dropdown? dropdown, Action<int>? f) => UILuaHelper.Add(dropdown == null ? null : dropdown.onValueChanged, f);

    public static void DropDownClearOnValueChanged(Dropdown? dropdown) => Clear(dropdown == null ? null : dropdown.onValueChanged);

    /// <summary>
    /// An empty text adds no option, which shifts later indexes: after "a", "" and "b", the option
    /// "b" has index 1.
    /// </summary>
    public static void DropDownAddOptionWithText(Dropdown? dropdown, string? text)
    {
        if (!string.IsNullOrEmpty(text))
        {
            AddOption(dropdown, new Dropdown.OptionData(text));
        }
    }

    /// <summary>
    /// The sprite isn't checked, so null still adds an option, one without a picture.
    /// </summary>
    public static void DropDownAddOptionWithSprite(Dropdown? dropdown, Sprite? sprite) => AddOption(dropdown, new Dropdown.OptionData(sprite));

    public static void DropDownAddOption(Dropdown? dropdown, Sprite? sprite, string? text)
    {
        // An empty text is accepted here, since the option still has its sprite.
        if (sprite != null && text is not null)
        {
            AddOption(dropdown, new Dropdown.OptionData(text, sprite));
        }
    }

    /// <summary>
    /// A null sprite keeps the current picture, so this can't be used to remove one.
    /// </summary>
    public static void ImageSetImage(Image? image, Sprite? sprite)
    {
        if (image != null && sprite != null)
        {
            image.sprite = sprite;
        }
    }

    private static void AddOption(Dropdown? dropdown, Dropdown.OptionData option)
    {
        if (dropdown != null)
        {
            dropdown.AddOptions([option]);
        }
    }

    private static void Add(EngineEvent? controlEvent, Action? f)
    {
        if (f is not null)
        {
            controlEvent?.AddListener(f);
        }
    }

    /// <summary>
    /// Removes the listeners whoever added them, not just those from this class.
    /// </summary>
    private static void Clear(EngineEventBase? controlEvent) => controlEvent?.RemoveAllListeners();
}
