using System.Security.Cryptography;

namespace Server;

/// <summary>
/// The file "local.key" proves to a server that a player is on the same computer: only programs of the operator's user account can read it. The address
/// of a connection proves nothing, since port forwarders and tunnels also connect from this computer.
/// </summary>
public static class LocalKey
{
    private const string Name = "local.key";
    private const int Length = 32;

    /// <summary>Null if there is none, or it belongs to another user.</summary>
    /// <param name="folder">The server's data.</param>
    public static byte[]? Read(string? folder)
    {
        try
        {
            return folder is not null && File.ReadAllBytes(Path.Combine(folder, Name)) is { Length: Length } key ? key : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>Creates a new key at each start of the server.</summary>
    internal static void Regenerate(string folder)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
        {
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        }
        try
        {
            File.Delete(Path.Combine(folder, Name));
            using var file = new FileStream(Path.Combine(folder, Name), options);
            file.Write(RandomNumberGenerator.GetBytes(Length));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // Without a key, nobody is recognized as local.
            WireLog.InfoThrottled($"Can't create the key that identifies local players: {e.Message}");
        }
    }
}
