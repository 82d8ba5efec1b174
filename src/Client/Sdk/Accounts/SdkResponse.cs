/*
 * Reads the text that the platform library sends, and converts parameters to and from its own text
 * format. SdkResponse.Parse returns null for text it can't read, and TarskSDK.TarskSDKListener
 * then logs an error instead of raising an event.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Client.Sdk;

/// <summary>One response of the platform library.</summary>
internal readonly partial record struct SdkResponse(int Kind, int Code, string Msg)
{
    public const int Login = 1;
    public const int Quit = 4;
    public const int Logout = 7;
    public const int Init = 8;
    public const int QrCodeLogin = 25;
    public const int OfflineLogin = 32;
    public const int AccountBind = 33;
    public const int RealnameAuth = 34;
    public const int ThirdPartyLogin = 38;
    public const int MobileCode = 53;
    public const int CallFunction = 81;
    public const int Share = 82;
    public const int Push = 97;

    public static SdkResponse? Parse(string? text)
    {
        // Null text is matched as empty text and so gives null, as does a number too large for an
        // int.
        var match = ResponsePattern().Match(text ?? "");
        return match.Success && Number(match.Groups[1]) is { } kind && Number(match.Groups[2]) is { } code
            ? new SdkResponse(kind, code, match.Groups[3].Value)
            : null;
    }

    private static int? Number(Group digits) => int.TryParse(digits.ValueSpan, CultureInfo.InvariantCulture, out var number) ? number : null;

    /// <summary>
    /// The message takes the whole rest, even with ampersands and line breaks:
    /// what=1&amp;code=0&amp;msg=a&amp;b=c gives 1, 0 and "a&amp;b=c".
    /// </summary>
    [GeneratedRegex(@"what=(\s*[-+]?\d+\s*)&code=(\s*[-+]?\d+\s*)&msg=([\s\S]*)")]
    private static partial Regex ResponsePattern();
}

/// <summary>Parameters in the format of the platform library, <c>key=value&amp;key=value</c>. Nothing is escaped.</summary>
internal static class SdkParameters
{
    public static string Join(IEnumerable<KeyValuePair<string, string>>? map) => string.Join('&', (map ?? []).Select(static pair => $"{pair.Key}={pair.Value}"));

    public static IReadOnlyDictionary<string, string> Parse(string text)
    {
        var map = new Dictionary<string, string>();
        foreach (var pair in text.Split('&'))
        {
            // Splits at the first equals sign only, so a=b=c gives "b=c" for a. A part without one
            // becomes both key and value, and a repeated key keeps its last value.
            var parts = pair.Split('=', 2);
            map[parts[0]] = parts[^1];
        }
        return map;
    }
}
