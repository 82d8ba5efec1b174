using Client.Data;

namespace Client.Maps;

/// <summary>Functions for map documents that the game itself doesn't need.</summary>
public static class SerializableExtension
{
    /// <summary>Converts a vector to the form in which maps store it.</summary>
    public static Serializable.Vector3 ToSerialize(this Vector3 point) => point;

    /// <summary>Saves a map among the downloaded ones.</summary>
    public static bool SaveToFileEx(string uuid, string json) => Serializable.SaveToFile(uuid, json);

    /// <summary>Saves a map in any store: the path begins with the store's folder.</summary>
    public static bool SaveToLocalTmpFile(string file, string json) =>
        file.Length > 0 && Serializable.Save(SafePath.Combine(LocalStorageBase.GetCacheRootDirectory(), file), json, "save tmp file error  ");
}
