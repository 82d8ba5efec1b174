using System.Security.Cryptography;

namespace Client.Sdk;

/// <summary>
/// The random secret by which the gateway knows a guest. Each window that runs at the same time is another player.
/// </summary>
public static class GuestSecret
{
    private const int Length = 32;

    /// <summary>Held as long as the program runs, so that no other window takes the same.</summary>
    private static FileStream? s_file;
    private static string? s_secret;

    /// <summary>Empty when nothing can be written.</summary>
    public static string Get() => s_secret ??= Take(DataFolder.player.path);

    /// <summary>Gives the file back. For tests.</summary>
    internal static void Release()
    {
        s_file?.Dispose();
        (s_file, s_secret) = (null, null);
    }

    internal static string Take(string folder)
    {
        for (var window = 1; window <= 16; window++)
        {
            try
            {
                s_file = new FileStream(Path.Combine(folder, window == 1 ? "account.key" : $"account-{window}.key"),
                    FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
                return ReadOrMake(s_file);
            }
            catch (IOException)
            {
                // Another window has it.
            }
            catch (UnauthorizedAccessException e)
            {
                Debug.LogWarning(e.Message);
                break;
            }
        }
        return "";
    }

    private static string ReadOrMake(FileStream file)
    {
        var known = new byte[Length];
        if (file.ReadAtLeast(known, Length, false) == Length && known.All(static letter => char.IsAsciiHexDigit((char)letter)))
        {
            return System.Text.Encoding.ASCII.GetString(known);
        }
        var secret = RandomNumberGenerator.GetHexString(Length, true);
        file.SetLength(0);
        file.Write(System.Text.Encoding.ASCII.GetBytes(secret));
        file.Flush(true);
        return secret;
    }
}
