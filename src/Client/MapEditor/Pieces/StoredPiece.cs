using Client.Maps;

namespace Client.MapEditor;

/// <summary>
/// A record of the document and the place where it put its piece. Written again, a piece that nobody has touched is the very same record:
/// angles and sizes don't wander by rounding, and what this version doesn't know isn't lost.
/// </summary>
internal sealed record StoredPiece(Serializable.MapObject Source, Vector3 Position, Quaternion Rotation, Vector3 Scale)
{
    public StoredPiece(Serializable.MapObject source, Transform placed) : this(source, placed.localPosition, placed.localRotation, placed.localScale)
    {
    }

    public bool IsStillTrue(Transform placed, int layer, int variant) =>
        placed.localPosition.Equals(Position) && placed.localRotation.Equals(Rotation) && placed.localScale.Equals(Scale)
        && Source.layerIndex == layer && Source.decorateIndex == variant;
}
