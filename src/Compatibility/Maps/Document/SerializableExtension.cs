namespace Client.Maps;

public static class SerializableExtension
{
    /// <summary>Converts a vector to the form in which maps store it.</summary>
    public static Serializable.Vector3 ToSerialize(this Vector3 point) => point;
}
