using Client.Maps;

namespace Client.MapEditor;

/// <summary>
/// A record of the document and the place where it put its piece. Written again, a piece that nobody has touched is the very same record:
/// angles and sizes don't wander by rounding, and what this version doesn't know isn't lost.
/// </summary>
internal sealed record StoredPiece(Serializable.MapObject Source, Placement Place)
{
    public bool IsStillTrue(Transform placed, int layer, int variant) =>
        Placement.Of(placed) == Place && Source.layerIndex == layer && Source.decorateIndex == variant;
}
