using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;

namespace Wire;

/// <summary>
/// The ids of published maps. A map has a permanent number, which people use and which leads to its current revision. Each revision of its
/// document has an id of its own: the map's number and eight digits, a hash of the document. So a file's content shows which revision it is.
/// </summary>
public static class MapIds
{
    private const long HashRange = 100_000_000;

    /// <param name="map">The map's number, or the id of any of its revisions.</param>
    public static long GetRevisionId(long map, string document) =>
        GetMapNumber(map) * HashRange + (long)(BinaryPrimitives.ReadUInt64LittleEndian(SHA256.HashData(Encoding.UTF8.GetBytes(document))) % HashRange);

    /// <summary>The number of the map to which an id belongs. A map's number is returned as it is.</summary>
    public static long GetMapNumber(long id) => id < HashRange ? id : id / HashRange;

    /// <summary>The ETag of the document, for web servers and clients.</summary>
    public static string GetETag(long id) => $"\"{id}\"";
}
