using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;

namespace Wire;

/// <summary>
/// What published maps are called. A map has one number for good: it is for people, and leads to what is there now. Each state of it has a name of its
/// own, the number with eight digits behind it that are made of the document. So whoever has a file knows which state it is, wherever it comes from.
/// </summary>
public static class MapState
{
    private const long Digests = 100_000_000;

    /// <param name="map">Its number, or the name of any of its states.</param>
    public static long Of(long map, string document) =>
        NumberOf(map) * Digests + (long)(BinaryPrimitives.ReadUInt64LittleEndian(SHA256.HashData(Encoding.UTF8.GetBytes(document))) % Digests);

    /// <summary>The number of the map, also of that itself.</summary>
    public static long NumberOf(long state) => state < Digests ? state : state / Digests;

    /// <summary>What web servers and their visitors call it.</summary>
    public static string Tag(long state) => $"\"{state}\"";
}
