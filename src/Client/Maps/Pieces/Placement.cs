namespace Client.Maps;

/// <summary>The position, rotation and scale of an object.</summary>
internal readonly record struct Placement(Vector3 Position, Quaternion Rotation, Vector3 Scale)
{
    public static Placement FromTransform(Serializable.Transform record) => new(record.position, Quaternion.Euler(record.rotation), record.scale);

    /// <summary>Relative to the parent.</summary>
    public static Placement FromTransform(Transform placed) => new(placed.localPosition, placed.localRotation, placed.localScale);

    public void ApplyTo(Transform placed) => (placed.localPosition, placed.localRotation, placed.localScale) = (Position, Rotation, Scale);

    /// <summary>The axis-aligned bounds of a box that is given in the object's own coordinates.</summary>
    public Bounds GetBounds(Bounds own)
    {
        var (x, y, z) = (
            GetRotatedSize(Vector3.right * own.size.x * Scale.x), GetRotatedSize(Vector3.up * own.size.y * Scale.y),
            GetRotatedSize(Vector3.forward * own.size.z * Scale.z));
        return new Bounds(Position + Rotation * Vector3.Scale(own.center, Scale), x + y + z);
    }

    private Vector3 GetRotatedSize(Vector3 side)
    {
        var turned = Rotation * side;
        return new Vector3(Math.Abs(turned.x), Math.Abs(turned.y), Math.Abs(turned.z));
    }
}
