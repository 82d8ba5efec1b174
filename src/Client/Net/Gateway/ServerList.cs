using System.Globalization;
using System.Text.Json;

namespace Client.Net;

/// <summary>The web server's list of gateways.</summary>
internal sealed record ServerList(int status, string? msg, List<string?>? list, string? url)
{
    public const int Ok = 1;
    public const int Unable = 2;
    public const int TooOld = 3;

    /// <summary>Null for invalid JSON, or an unknown status.</summary>
    public static ServerList? Parse(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<ServerList>(text) is { status: Ok or Unable or TooOld } servers ? servers : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>Entries of another form are left out; an invalid number makes the whole list empty.</summary>
    public List<(string Ip, int Port)> Addresses()
    {
        try
        {
            return [.. (list ?? []).Select(static entry => entry?.Split(':') ?? [])
                .Where(static parts => parts.Length == 2 && parts[0].Split('.').Length == 4)
                .Select(static parts => (string.Join('.', parts[0].Split('.').Select(Number)), Number(parts[1])))];
        }
        catch (FormatException)
        {
            return [];
        }
    }

    private static int Number(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : throw new FormatException(text);
}
