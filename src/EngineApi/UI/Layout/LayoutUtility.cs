/*
 * Answers size queries by scanning the components on the rectangle's own game object for layout
 * elements, not those of its children. The methods that take an axis pick a width or height
 * getter, and each getter hands a selector and a default of 0 to GetLayoutProperty, where the
 * choice between elements is made. Nothing is cached, so each call scans again and sees the
 * current values.
 */
namespace EngineApi.UI;

/// <summary>Reads how much space a rectangle needs.</summary>
public static class LayoutUtility
{
    private static readonly Func<ILayoutElement, float> s_minWidth = static element => element.minWidth;
    private static readonly Func<ILayoutElement, float> s_preferredWidth = static element => element.preferredWidth;
    private static readonly Func<ILayoutElement, float> s_flexibleWidth = static element => element.flexibleWidth;
    private static readonly Func<ILayoutElement, float> s_minHeight = static element => element.minHeight;
    private static readonly Func<ILayoutElement, float> s_preferredHeight = static element => element.preferredHeight;
    private static readonly Func<ILayoutElement, float> s_flexibleHeight = static element => element.flexibleHeight;

    /// <summary>Axis 0 is the width, any other the height.</summary>
    public static float GetMinSize(RectTransform? rect, int axis) => axis == 0 ? GetMinWidth(rect) : GetMinHeight(rect);

    public static float GetPreferredSize(RectTransform? rect, int axis) => axis == 0 ? GetPreferredWidth(rect) : GetPreferredHeight(rect);

    public static float GetFlexibleSize(RectTransform? rect, int axis) => axis == 0 ? GetFlexibleWidth(rect) : GetFlexibleHeight(rect);

    public static float GetMinWidth(RectTransform? rect) => GetLayoutProperty(rect, s_minWidth, 0);

    /// <summary>
    /// Never less than the minimum width: with a minimum of 80 and a preferred width of 50 the
    /// result is 80. The two may come from different components, as each is looked up separately.
    /// </summary>
    public static float GetPreferredWidth(RectTransform? rect) => Math.Max(GetMinWidth(rect), GetLayoutProperty(rect, s_preferredWidth, 0));

    public static float GetFlexibleWidth(RectTransform? rect) => GetLayoutProperty(rect, s_flexibleWidth, 0);

    public static float GetMinHeight(RectTransform? rect) => GetLayoutProperty(rect, s_minHeight, 0);

    public static float GetPreferredHeight(RectTransform? rect) => Math.Max(GetMinHeight(rect), GetLayoutProperty(rect, s_preferredHeight, 0));

    public static float GetFlexibleHeight(RectTransform? rect) => GetLayoutProperty(rect, s_flexibleHeight, 0);

    public static float GetLayoutProperty(RectTransform? rect, Func<ILayoutElement, float> property, float defaultValue) =>
        GetLayoutProperty(rect, property, defaultValue, out _);

    /// <summary>
    /// The value of the element with the highest priority, or the largest value if several elements have that priority; values below 0 are ignored.
    /// </summary>
    public static float GetLayoutProperty(RectTransform? rect, Func<ILayoutElement, float> property, float defaultValue, out ILayoutElement? source)
    {
        // Stays null when no element supplies a value, which tells a default result from a real
        // one.
        source = null;
        if (rect == null)
        {
            return defaultValue;
        }
        var result = defaultValue;
        var maxPriority = int.MinValue;
        var components = rect.gameObject.components;
        for (var i = 0; i < components.Count; i++)
        {
            // Disabled behaviours don't count; elements that aren't behaviours have no such state
            // and always pass this test.
            if (components[i] is not ILayoutElement element || components[i] is Behaviour { isActiveAndEnabled: false }
                || element.layoutPriority < maxPriority)
            {
                continue;
            }
            var value = property(element);
            // A higher priority wins even with a smaller value: 20 at priority 1 replaces 50 at
            // priority 0. A negative value leaves maxPriority alone, so -1 at priority 1 still
            // lets the 50 through.
            if (value >= 0 && (element.layoutPriority > maxPriority || value > result))
            {
                (result, maxPriority, source) = (value, element.layoutPriority, element);
            }
        }
        return result;
    }
}
