using System.Security.Cryptography;
using System.Text;

namespace Wire;

/// <summary>
/// Proves to a gateway who a player is, or who has built a map, without sending a secret: the public key of the account or the map, and its signature over
/// the gateway's challenge for this connection. The signature also covers the route to the gateway. So if a fake gateway forwards the challenge of a real
/// one, the real one rejects it, unless the fake one claims the same route.
/// </summary>
public sealed class SignedChallenge
{
    private const int KeyLength = 64;

    private readonly byte[] _signedBytes;
    private readonly byte[]? _proofOfSecret;

    private SignedChallenge(byte[] key, byte[] signedBytes, byte[]? proof) => (Key, _signedBytes, _proofOfSecret) = (key, signedBytes, proof);

    /// <summary>Public, and all that a server needs to keep.</summary>
    public byte[] Key { get; }

    /// <summary>A new private key.</summary>
    public static string CreatePrivateKey()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        return Convert.ToHexStringLower(key.ExportParameters(true).D!);
    }

    /// <summary>The public key that belongs to a private key.</summary>
    public static byte[] GetPublicKey(byte[] privateKey)
    {
        using var signer = CreateSigner(privateKey);
        return GetPublicKey(signer);
    }

    /// <param name="route">A <see cref="ServerRoute"/>, as it was sent to the gateway.</param>
    /// <param name="secret">Known only on the gateway's own computer; proves that the player is on that computer, too.</param>
    public static string Write(string privateKey, string challenge, string route, byte[]? secret = null)
    {
        using var signer = CreateSigner(Convert.FromHexString(privateKey));
        var key = GetPublicKey(signer);
        var signedBytes = GetSignedBytes(challenge, route, key);
        byte[][] parts = [key, signer.SignData(signedBytes, HashAlgorithmName.SHA256),
            .. secret is null ? [] : new[] { HMACSHA256.HashData(secret, signedBytes) }];
        return string.Join(' ', parts.Select(Convert.ToHexStringLower));
    }

    /// <summary>Null unless the text is valid for this challenge and this route.</summary>
    public static SignedChallenge? Read(string? text, string challenge, string route)
    {
        try
        {
            if (text?.Split(' ').Select(Convert.FromHexString).ToArray() is not [{ Length: KeyLength } key, var signature, .. { Length: <= 1 } proof])
            {
                return null;
            }
            var signedBytes = GetSignedBytes(challenge, route, key);
            using var verifier = ECDsa.Create(new ECParameters { Curve = ECCurve.NamedCurves.nistP256, Q = new() { X = key[..32], Y = key[32..] } });
            return verifier.VerifyData(signedBytes, signature, HashAlgorithmName.SHA256) ? new(key, signedBytes, proof.FirstOrDefault()) : null;
        }
        catch (Exception e) when (e is FormatException or CryptographicException)
        {
            return null;
        }
    }

    /// <summary>Whether it was written with this secret.</summary>
    public bool ProvesSecret(byte[] secret) =>
        _proofOfSecret is not null && CryptographicOperations.FixedTimeEquals(_proofOfSecret, HMACSHA256.HashData(secret, _signedBytes));

    private static ECDsa CreateSigner(byte[] privateKey) => ECDsa.Create(new ECParameters { Curve = ECCurve.NamedCurves.nistP256, D = privateKey });

    private static byte[] GetPublicKey(ECDsa signer)
    {
        var point = signer.ExportParameters(false).Q;
        return [.. point.X!, .. point.Y!];
    }

    /// <summary>The signed text names its purpose, so that the signature can't be used for anything else.</summary>
    private static byte[] GetSignedBytes(string challenge, string route, byte[] key) =>
        Encoding.UTF8.GetBytes($"Tumblecrown: let me in\n{challenge}\n{route}\n{Convert.ToHexStringLower(key)}");
}
