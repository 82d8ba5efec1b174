using EngineApi.Events;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>Lets scripts respond to the events of controls. Without a control or a function, a call does nothing.</summary>
public static class UILuaHelper
{
    public static void InputFieldOnEndEdit(InputField? input, Action<string>? f) => Add(input == null ? null : input.onEndEdit, f);

    public static void SliderOnValueChanged(Slider? slider, Action<float>? f) => Add(slider == null ? null : slider.onValueChanged, f);

    public static void ToggleOnValueChanged(Toggle? toggle, Action<bool>? f) => Add(toggle == null ? null : toggle.onValueChanged, f);

    internal static void Add<T>(EngineEvent<T>? controlEvent, Action<T>? f)
    {
        if (f is not null)
        {
            controlEvent?.AddListener(f);
        }
    }
}
