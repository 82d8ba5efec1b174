using Client.Maps;

namespace Client.MapEditor;

/// <summary>
/// A piece's record in the document, with the placement that it gave the piece. An unchanged piece is saved as the very same record, so that
/// angles and sizes don't drift by rounding, and what this version doesn't know isn't lost.
/// </summary>
internal sealed record StoredPiece(Serializable.MapObject Source, Placement Placement)
{
    public bool IsUnchanged(Transform placed, int layer, int variant) =>
        Placement.FromTransform(placed) == Placement && Source.layerIndex == layer && Source.decorateIndex == variant;
}
