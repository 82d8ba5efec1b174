/*
 * Checks XOREncrypt against known bytes and shows that Encrypt and Decrypt work in place from
 * offset up to, but not including, end. Unscramble with key_encode undoes Encrypt, and Decrypt
 * undoes Scramble with key_decode.
 */
namespace Wire.Tests;

public sealed class XOREncryptTests
{
    [Fact]
    public void ScrambleProducesKnownBytes()
    {
        byte[] data = [.. Enumerable.Repeat((byte)0x81, 9)];
        XOREncrypt.Scramble(data, new byte[8]);
        Assert.Equal([0x03, 0x06, 0x0C, 0x18, 0x30, 0x60, 0xC0, 0x03, 0x06], data);

        // Zeros as data leave the key itself, which repeats after eight bytes.
        data = new byte[10];
        XOREncrypt.Scramble(data, [1, 2, 3, 4, 5, 6, 7, 8]);
        Assert.Equal([1, 2, 3, 4, 5, 6, 7, 8, 1, 2], data);
    }

    [Fact]
    public void EncryptAndDecryptChangeOnlyTheRange()
    {
        byte[] original = [.. Enumerable.Range(0, 100).Select(i => (byte)(i * 37))];
        var data = original.ToArray();
        XOREncrypt.Encrypt(data, end: 90, offset: 5);
        Assert.NotEqual(original[5..90], data[5..90]);
        Assert.Equal(original[..5], data[..5]);
        Assert.Equal(original[90..], data[90..]);

        XOREncrypt.Unscramble(data.AsSpan(5..90), XOREncrypt.key_encode);
        Assert.Equal(original, data);

        // An empty range changes nothing.
        XOREncrypt.Encrypt(data, end: 5, offset: 5);
        Assert.Equal(original, data);

        XOREncrypt.Scramble(data.AsSpan(5..90), XOREncrypt.key_decode);
        XOREncrypt.Decrypt(data, end: 90, offset: 5);
        Assert.Equal(original, data);
    }
}
