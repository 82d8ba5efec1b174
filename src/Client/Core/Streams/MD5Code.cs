using System.Security.Cryptography;

namespace Client.Core;

public static class MD5Code
{
    /// <summary>The MD5 of a file in lower-case hexadecimal digits; empty when the file can't be read.</summary>
    public static string GetMD5HashFromFile(string fileName)
    {
        try
        {
            using var file = File.OpenRead(fileName);
            return Convert.ToHexStringLower(MD5.HashData(file));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException or NotSupportedException)
        {
            return "";
        }
    }
}
