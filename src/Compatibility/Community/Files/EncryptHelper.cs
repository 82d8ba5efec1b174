using System.Security.Cryptography;
using System.Text;

namespace Client.Community;

#pragma warning disable CA5350, CA5351 // Servers of plug-ins also need the old algorithms.

/// <summary>
/// Encryption for plug-ins, and hashes, whose methods are also called "Encrypt". Hashes are in lower-case hexadecimal, encrypted texts in Base64.
/// </summary>
public sealed class EncryptHelper
{
    /// <summary>Servers of plug-ins expect blocks of this size.</summary>
    private const int RsaBits = 1024;

    /// <summary>Enough for keys that are four times as long as <see cref="RsaBits"/>.</summary>
    private const int MaxKeyXmlLength = 4000;

    public static string MD5Encrypt(string? text, Encoding? encoding) => Hex(MD5.HashData(Bytes(text, encoding)));

    public static string SHA1Encrypt(string? text, Encoding? encoding) => Hex(SHA1.HashData(Bytes(text, encoding)));

    public static string SHA256Encrypt(string? text, Encoding? encoding) => Hex(SHA256.HashData(Bytes(text, encoding)));

    public static string SHA384Encrypt(string? text, Encoding? encoding) => Hex(SHA384.HashData(Bytes(text, encoding)));

    public static string SHA512Encrypt(string? text, Encoding? encoding) => Hex(SHA512.HashData(Bytes(text, encoding)));

    public static string HMACSMD5Encrypt(string? text, string? key, Encoding? encoding) =>
        Hex(HMACMD5.HashData(Bytes(key, encoding), Bytes(text, encoding)));

    public static string HMACSHA256Encrypt(string? text, string? key, Encoding? encoding) =>
        Hex(HMACSHA256.HashData(Bytes(key, encoding), Bytes(text, encoding)));

    public static string HMACSHA384Encrypt(string? text, string? key, Encoding? encoding) =>
        Hex(HMACSHA384.HashData(Bytes(key, encoding), Bytes(text, encoding)));

    public static string HMACSHA512Encrypt(string? text, string? key, Encoding? encoding) =>
        Hex(HMACSHA512.HashData(Bytes(key, encoding), Bytes(text, encoding)));

    /// <summary>Empty if it fails, so that a plain text can't be mistaken for an encrypted one.</summary>
    public static string DESEncrypt(string? text, string? key)
    {
        try
        {
            using var des = CreateDes(key);
            return Convert.ToBase64String(des.EncryptEcb(Bytes(text), PaddingMode.Zeros));
        }
        catch (Exception e) when (e is CryptographicException or ArgumentException)
        {
            Loger.LogError(e);
            return "";
        }
    }

    /// <summary>Includes the zeros of the padding. Returns the text itself if it or the key has an invalid form; a wrong key gives gibberish.</summary>
    public static string? DESDecrypt(string? text, string? key)
    {
        try
        {
            using var des = CreateDes(key);
            return Encoding.UTF8.GetString(des.DecryptEcb(Convert.FromBase64String(text ?? ""), PaddingMode.None));
        }
        catch (Exception e) when (e is CryptographicException or ArgumentException or FormatException)
        {
            Loger.LogError(e);
            return text;
        }
    }

    public static void GenerateRSAKeys(out string publicKey, out string privateKey)
    {
        using var rsa = RSA.Create(RsaBits);
        (publicKey, privateKey) = (rsa.ToXmlString(false), rsa.ToXmlString(true));
    }

    public static string RSAEncrypt(string publicKey, string? text)
    {
        using var rsa = CreateRsa(publicKey);
        return Convert.ToBase64String(rsa.Encrypt(Bytes(text), RSAEncryptionPadding.Pkcs1));
    }

    public static string RSADecrypt(string privateKey, string text)
    {
        using var rsa = CreateRsa(privateKey);
        return Encoding.UTF8.GetString(rsa.Decrypt(Convert.FromBase64String(text), RSAEncryptionPadding.Pkcs1));
    }

    /// <summary>Encrypts messages to the servers of plug-ins, in another mode than <see cref="DESEncrypt"/>. Null if it fails.</summary>
    public static byte[]? EncryptDES(byte[] data, int length, byte[] key, out int outLength) =>
        TryApplyCipher(PluginFrameFormat.Encrypt, data, length, key, out outLength);

    public static byte[]? DecryptDES(byte[] data, int length, byte[] key, out int outLength) =>
        TryApplyCipher(PluginFrameFormat.Decrypt, data, length, key, out outLength);

    private delegate byte[] Cipher(ReadOnlySpan<byte> bytes, byte[] key);

    private static byte[]? TryApplyCipher(Cipher cipher, byte[] data, int length, byte[] key, out int outLength)
    {
        try
        {
            var result = cipher(data.AsSpan(0, length), key);
            outLength = result.Length;
            return result;
        }
        catch (Exception e) when (e is CryptographicException or ArgumentException)
        {
            outLength = 0;
            return null;
        }
    }

    private static RSA CreateRsa(string xml)
    {
        if (xml.Length > MaxKeyXmlLength)
        {
            throw new ArgumentException("The XML of the key is too long.", nameof(xml));
        }
        var rsa = RSA.Create();
        rsa.FromXmlString(xml);
        return rsa;
    }

    private static DES CreateDes(string? key)
    {
        var des = DES.Create();
        des.Key = Encoding.UTF8.GetBytes(key is { Length: >= 8 } ? key[..8] : "");
        return des;
    }

    private static byte[] Bytes(string? text, Encoding? encoding = null) => (encoding ?? Encoding.UTF8).GetBytes(text!);

    private static string Hex(byte[] bytes) => Convert.ToHexStringLower(bytes);
}
