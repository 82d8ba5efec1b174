using System.Globalization;

namespace Client.Presentation;

/// <summary>A function beside the <see cref="Settings"/> that the game itself doesn't need.</summary>
public static class SettingsExtensions
{
    /// <summary>Formats Unix seconds in local time.</summary>
    /// <param name="type">"YYMMDD" for the date, "YYMMDDHHMMSS" for date and time; anything else results in an empty text.</param>
    public static string GetDateFromTimeStamp(string timeStamp, string type)
    {
        var date = DateTimeOffset.FromUnixTimeSeconds(long.Parse(timeStamp, CultureInfo.InvariantCulture)).LocalDateTime;
        return type switch
        {
            "YYMMDDHHMMSS" => date.ToString("yyyy-M-d   HH:mm:ss", CultureInfo.InvariantCulture),
            "YYMMDD" => date.ToString("yyyy-M-d", CultureInfo.InvariantCulture),
            _ => "",
        };
    }
}
