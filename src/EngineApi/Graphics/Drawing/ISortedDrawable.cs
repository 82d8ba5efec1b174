namespace EngineApi;

/// <summary>
/// An object that adds its own triangles to each frame and is drawn in sorting order, such as a canvas. Register it with
/// <see cref="RenderModule.Add(ISortedDrawable)"/>.
/// </summary>
public interface ISortedDrawable
{
    /// <summary>
    /// The only camera that shows it; null for all that see its layer. An overlay needs none: it is drawn over the pictures of all cameras, in
    /// screen pixels from the lower left corner.
    /// </summary>
    Camera? camera { get; }

    bool isOverlay { get; }

    int layer { get; }

    int sortingLayerID { get; }

    /// <summary>Within the sorting layer, higher ones cover lower ones.</summary>
    int sortingOrder { get; }

    /// <summary>Its position in the world: of two with the same order, the nearer one covers the other.</summary>
    Vector3 position { get; }

    /// <summary>Adds its triangles, in world space (or in screen pixels for an overlay).</summary>
    void Draw(DrawList list);
}
