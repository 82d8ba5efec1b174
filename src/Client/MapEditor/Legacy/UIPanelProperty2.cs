/*
 * Finds the public fields of a piece's Record by reflection and offers them in a dropdown, with a
 * slider for the chosen number. InitData must run for each newly shown piece; it collects the
 * fields and selects the first. From then on the dropdown calls OnSelectedParameterChanged to show
 * a value, and the slider calls OnParameterChanged to write it straight into the record.
 */
using System.ComponentModel;
using System.Globalization;
using System.Reflection;
using Client.Core;
using EngineApi.UI;

namespace Client.MapEditor;

/// <summary>Shows the settings of a piece; the player can change those that are numbers.</summary>
public sealed class UIPanelProperty2 : LegacyPanel
{
    private const string ContentPath = "body/Scroll_View_1/Viewport/content/";
    private const string Custom = ContentPath + "customproperty/";

    private CustomerPropertyBase? _property;
    private FieldInfo[] _fields = [];
    /// <summary>
    /// An index into _fields, which has the same order as the dropdown's options; -1 blocks
    /// writing.
    /// </summary>
    private int _selected;

    private Dropdown? FieldDropdown => Get<Dropdown>(Custom + "Dropdown");

    private Slider? ValueSlider => Get<Slider>(Custom + "SliderParameter");

    public void InitData(GameObject? piece)
    {
        _property = piece == null ? null : piece.GetComponent<CustomerPropertyBase>();
        // Without a component or a record the list is empty, which hides the dropdown, the slider
        // and the text.
        _fields = _property.Alive()?.Record?.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public).OrderBy(static field => field.MetadataToken).ToArray() ?? [];
        Show(Custom + "Dropdown", _fields.Length > 0);
        if (FieldDropdown is { } dropdown)
        {
            dropdown.ClearOptions();
            dropdown.AddOptions(
                [.. _fields.Select(static field => Language.Translate(field.GetCustomAttribute<DescriptionAttribute>()?.Description ?? field.Name))]);
        }
        OnSelectedParameterChanged(0);
    }

    public void OnSelectedParameterChanged(int index)
    {
        _selected = index;
        // Anything but an int or a float becomes null, and so gets no slider.
        var value = SelectedField?.GetValue(_property!.Record) switch
        {
            int whole => whole,
            float number => number,
            _ => default(float?),
        };
        Show(Custom + "SliderParameter", value is not null);
        Show(Custom + "txtParameter", value is not null);
        if (value is { } shown)
        {
            // While nothing is selected, the slider can't overwrite a number that lies beyond its range.
            _selected = -1;
            if (ValueSlider is { } slider)
            {
                slider.value = shown;
            }
            _selected = index;
            // Must follow the slider, whose listener has just written its own value: for 500 the
            // slider stops at 200 and the text reads 200 until this line restores 500.
            Write(Custom + "txtParameter", shown);
        }
    }

    public void OnParameterChanged(float value)
    {
        Write(Custom + "txtParameter", value);
        if (SelectedField?.FieldType == typeof(int))
        {
            // The cast cuts off the fraction: 7.9 is stored as 7.
            SelectedField.SetValue(_property!.Record, (int)value);
        }
        else if (SelectedField?.FieldType == typeof(float))
        {
            SelectedField.SetValue(_property!.Record, value);
        }
    }

    protected override void Awake()
    {
        if (Get<Slider>(ContentPath + "basic/SliderLayer") is { } layerSlider)
        {
            (layerSlider.minValue, layerSlider.maxValue) = (1, MapObjects.LayerMgr.MAX_LAYER_COUNT);
            layerSlider.onValueChanged!.AddListener(value => Write(ContentPath + "basic/txtLayer", value));
        }
        if (ValueSlider is { } valueSlider)
        {
            (valueSlider.minValue, valueSlider.maxValue) = (1, 200);
            // Added after the range is set, so that a value adjusted to the new limits doesn't
            // arrive as a change.
            valueSlider.onValueChanged!.AddListener(OnParameterChanged);
        }
        FieldDropdown?.onValueChanged!.AddListener(OnSelectedParameterChanged);
    }

    private FieldInfo? SelectedField =>
        _property != null && _property.Record is not null && _selected >= 0 && _selected < _fields.Length ? _fields[_selected] : null;

    private void Write(string path, float value)
    {
        if (Get<Text>(path) is { } text)
        {
            text.text = value.ToString(CultureInfo.InvariantCulture);
        }
    }
}
