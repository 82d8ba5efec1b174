using System.Globalization;
using System.Text.Json;

namespace Client.Net;

/// <summary>The web server's list of gateways.</summary>
/// <param name="url">Where players get a newer version of the game, if theirs is too old.</param>
internal sealed record ServerList(int status, string? msg, List<string?>? list, string? url)
{
    public const int Ok = 1;
    public const int Unavailable = 2;
    public const int ClientTooOld = 3;

    /// <summary>Null for invalid JSON, or an unknown status.</summary>
    public static ServerList? Parse(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<ServerList>(text) is { status: Ok or Unavailable or ClientTooOld } servers ? servers : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>Entries that don't look like "1.2.3.4:80" are left out. If a part of one isn't a number, the whole list is empty.</summary>
    public List<(string Ip, int Port)> ParseAddresses()
    {
        try
        {
            return [.. (list ?? []).Select(static entry => entry?.Split(':') ?? [])
                .Where(static parts => parts.Length == 2 && parts[0].Split('.').Length == 4)
                .Select(static parts => (string.Join('.', parts[0].Split('.').Select(ParseNumber)), ParseNumber(parts[1])))];
        }
        catch (FormatException)
        {
            return [];
        }
    }

    private static int ParseNumber(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : throw new FormatException(text);
}
