namespace Client.Maps;

public static class SerializableExtension
{
    public static Serializable.Vector3 ToSerialize(this Vector3 point) => point;
}
