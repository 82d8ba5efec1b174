using System.Security.Cryptography;
using System.Text;

namespace Wire;

/// <summary>
/// By what a gateway recognises a player, without a word that a listener could use again: the public key of the account, and its signature over the
/// question that the gateway asks on this link. The address in it is where each end sees the gateway, so whoever passes on another gateway's question
/// gets an answer that is worth nothing there.
/// </summary>
public sealed class LoginToken
{
    /// <summary>So many bytes of an old secret's hash tell which it is; it takes all of them to prove that one knows it.</summary>
    public const int NameLength = 8;

    private const int KeyLength = 64;
    private const int MostOldSecrets = 2;

    private readonly byte[] _text;
    private readonly byte[][] _proofs;

    private LoginToken(byte[] key, byte[] text, byte[][] proofs) => (Key, _text, _proofs) = (key, text, proofs);

    /// <summary>Public, and all that a server needs to keep.</summary>
    public byte[] Key { get; }

    /// <summary>Begins of the hashes by which the account may still be known.</summary>
    public IEnumerable<byte[]> OldNames => _proofs.Select(static proof => proof[..NameLength]);

    /// <summary>A new private key.</summary>
    public static string NewKey()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        return Convert.ToHexStringLower(key.ExportParameters(true).D!);
    }

    /// <param name="oldSecrets">From when secrets travelled: the server has a hash of one of them, unless it knows the key already.</param>
    /// <param name="gateway">Its address.</param>
    public static string Write(string privateKey, IEnumerable<string> oldSecrets, string question, string gateway)
    {
        using var signer = ECDsa.Create(new ECParameters { Curve = ECCurve.NamedCurves.nistP256, D = Convert.FromHexString(privateKey) });
        var point = signer.ExportParameters(false).Q;
        byte[] key = [.. point.X!, .. point.Y!];
        var text = Text(question, gateway, key);
        return string.Join(' ', new[] { key, signer.SignData(text, HashAlgorithmName.SHA256) }
            .Concat(oldSecrets.Select(secret => Prove(SHA256.HashData(Encoding.ASCII.GetBytes(secret)), text)))
            .Select(Convert.ToHexStringLower));
    }

    /// <summary>Null unless it answers this question of this gateway.</summary>
    public static LoginToken? Read(string? token, string question, string gateway)
    {
        try
        {
            if (token?.Split(' ').Select(Convert.FromHexString).ToArray() is not [{ Length: KeyLength } key, var signature, .. { Length: <= MostOldSecrets } proofs]
                || proofs.Any(static proof => proof.Length < NameLength))
            {
                return null;
            }
            var text = Text(question, gateway, key);
            using var account = ECDsa.Create(new ECParameters { Curve = ECCurve.NamedCurves.nistP256, Q = new() { X = key[..32], Y = key[32..] } });
            return account.VerifyData(text, signature, HashAlgorithmName.SHA256) ? new(key, text, proofs) : null;
        }
        catch (Exception e) when (e is FormatException or CryptographicException)
        {
            return null;
        }
    }

    /// <summary>Whoever has written this knows the secret.</summary>
    public bool Proves(byte[] hashOfSecret)
    {
        var proof = Prove(hashOfSecret, _text);
        return _proofs.Any(given => CryptographicOperations.FixedTimeEquals(given, proof));
    }

    private static byte[] Prove(byte[] hashOfSecret, byte[] text) => [.. hashOfSecret[..NameLength], .. HMACSHA256.HashData(hashOfSecret, text)];

    /// <summary>It says what it is for, so that a signature is good for nothing else.</summary>
    private static byte[] Text(string question, string gateway, byte[] key) =>
        Encoding.UTF8.GetBytes($"Tumblecrown: let me in\n{question}\n{gateway}\n{Convert.ToHexStringLower(key)}");
}
