namespace EngineApi.UI;

/// <summary>
/// Reports how much space an element needs. Each calculation runs before the sizes of its axis are read, children before parents. Values below 0
/// are ignored.
/// </summary>
public interface ILayoutElement
{
    void CalculateLayoutInputHorizontal();

    void CalculateLayoutInputVertical();

    float minWidth { get; }

    float preferredWidth { get; }

    /// <summary>Its share of the remaining space.</summary>
    float flexibleWidth { get; }

    float minHeight { get; }

    float preferredHeight { get; }

    float flexibleHeight { get; }

    /// <summary>Of several elements on one object, the one with the highest priority counts, among those with a value of at least 0.</summary>
    int layoutPriority { get; }
}
