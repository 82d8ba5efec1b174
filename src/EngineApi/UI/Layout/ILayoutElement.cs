namespace EngineApi.UI;

/// <summary>
/// Tells how much room a thing wants. The steps run first, children before parents; then the sizes are read. Below 0 stands for
/// "nothing to say".
/// </summary>
public interface ILayoutElement
{
    void CalculateLayoutInputHorizontal();

    void CalculateLayoutInputVertical();

    float minWidth { get; }

    float preferredWidth { get; }

    /// <summary>Its share of the room that is left over.</summary>
    float flexibleWidth { get; }

    float minHeight { get; }

    float preferredHeight { get; }

    float flexibleHeight { get; }

    /// <summary>Of several elements on one object, the highest that has something to say counts.</summary>
    int layoutPriority { get; }
}
