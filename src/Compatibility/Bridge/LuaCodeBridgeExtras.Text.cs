using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using Client.Core;
using Client.Data;
using EngineApi.Lua;
using EngineApi.UI;

namespace Client.Bridge;

// Texts, dates, and the checks of what players type. Lengths are in UTF-16 units; times are Unix seconds, and time zones are offsets in seconds.
public static partial class LuaCodeBridgeExtras
{
    private const int Day = 86400;
    private const char WideSpace = '\u3000';
    private const char NoBreakSpace = '\u00A0';
    private const char MissingCharacter = '\u25A1';
    private const string InvalidCharacters = "（）【】‘“；： [].'\"~`!@#$%^&*()+=><|{}/\\:;,?，。、？！￥-·《》";

    public static string EncodeStringToBase64(string str) => Convert.ToBase64String(Encoding.UTF8.GetBytes(str));

    public static string DecodeBase64ToString(string str) => Encoding.UTF8.GetString(Convert.FromBase64String(str));

    /// <summary>Calculates nothing: scripts that call it expect 0.</summary>
    public static int EncodeCRC32(this LuaCodeBridge _, string str) => 0;

    public static int EncodeCRC32(this LuaCodeBridge _, byte[] bytes) => 0;

    public static string GetCharFromString(string str, int i) => str[i].ToString();

    public static int GetStringLength(string str) => str.Length;

    /// <summary>Ignores nothing: the full length, or 0 for nil.</summary>
    public static int GetStringLengthIgnoreCode(string? str) => str?.Length ?? 0;

    public static string GetSubString(string str, int start, int length) =>
        start >= 0 && length >= 0 && start <= str.Length - length ? str.Substring(start, length) : "";

    public static string GetSubString(string str, int start) => start >= 0 && start <= str.Length ? str[start..] : "";

    /// <summary>A name's width: characters beyond ASCII count twice.</summary>
    public static int GetNameStringLength(string str) => str.Sum(static character => character > 127 ? 2 : 1);

    /// <summary>Trims the name, and replaces each double space by a single one.</summary>
    public static string FromatUserName(string? str) => (str ?? "").Replace("  ", " ").Trim(' ');

    /// <summary>Formats Unix seconds as a date in UTC+8.</summary>
    public static string GetDateFromTimeStamp(string timeStamp, string type)
    {
        var when = DateTime.UnixEpoch.AddSeconds(double.Parse(timeStamp, CultureInfo.InvariantCulture)).AddHours(8);
        return type switch
        {
            "YYMMDDHHMMSS" => when.ToString("yyyy-MM-dd   HH:mm:ss", CultureInfo.InvariantCulture),
            "YYMMDD" => when.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture),
            _ => "",
        };
    }

    public static bool IsSameDay(int t1, int t2) => IsSameDayUTC_N_Hour(t1, t2, 0);

    public static bool IsSameDayUTC_8_Hour(int t1, int t2) => IsSameDayUTC_N_Hour(t1, t2, 8 * 3600);

    public static bool IsSameDayUTC_N_Hour(int t1, int t2, int time_zone) => (t1 + (long)time_zone) / Day == (t2 + (long)time_zone) / Day;

    /// <summary>The number of a week in the given time zone. Weeks begin on Monday; week 0 is the first full one of 1970.</summary>
    public static int GetWeekUTC_8_Hour(int t1, int time_zone) => (int)(((t1 + (long)time_zone) / Day - 4) / 7);

    public static int GetCurrentServerTimeWeek(int time_zone) => GetWeekUTC_8_Hour(Utils.GetServerTimestampSeconds(), time_zone);

    /// <summary>Seconds since the beginning of Monday.</summary>
    public static int GetCurrentServerWeekPassTime(int time_zone) =>
        (int)(time_zone + (long)Utils.GetServerTimestampSeconds() - GetCurrentServerTimeWeek(time_zone) * 7L * Day - 4 * Day);

    public static bool IsSameWeekCurrentServerTime(int t, int time_zone) =>
        GetWeekUTC_8_Hour(t, time_zone) == GetCurrentServerTimeWeek(time_zone);

    public static int GetDiffDays(int cur, int last) => cur / Day - last / Day;

    /// <summary>Formats seconds, not milliseconds.</summary>
    public static string GetTimeFormat00_00_00(float time_milsecond) => Utils.GetTimeFormat00_00_00(time_milsecond, ":");

    /// <summary>True if the text has no other characters than digits, whatever the age.</summary>
    public static bool CheckAge(string str) => str.All(char.IsAsciiDigit);

    /// <summary>True if the text contains an invalid character.</summary>
    public static bool CheckInvalidChar(string str) => str.AsSpan().ContainsAny(InvalidCharacters);

    /// <summary>0 valid, 1 too short, 2 contains other characters than letters and digits, 3 lacks letters or digits.</summary>
    public static int CheckPassword(string pwd) =>
        pwd.Length < 8 ? 1
        : !pwd.All(char.IsAsciiLetterOrDigit) ? 2
        : pwd.Any(char.IsAsciiDigit) && pwd.Any(char.IsAsciiLetter) ? 0 : 3;

    /// <summary>The number of an account from a text that may begin with "WUG"; nil if the rest is no number.</summary>
    public static string? AccountGetValidUUID(string str)
    {
        if (IsNumber(str))
        {
            return str;
        }
        return str.Length > 3 && str.StartsWith("wug", StringComparison.OrdinalIgnoreCase) && IsNumber(str[3..]) ? str[3..] : null;
    }

    /// <summary>Replaces emoji, and characters that the text's font lacks, with squares.</summary>
    public static string CheckUnsupportCharacter(Text textText, string txt) =>
        string.Concat(txt.Select(character => IsEmojiCharacter(character) || !(textText.font ?? Font.standard).HasCharacter(character)
            && character is not (' ' or WideSpace) ? MissingCharacter : character));

    /// <summary>True for the halves of characters beyond U+FFFF, such as emoji, and for some control characters.</summary>
    [LuaHide]
    public static bool IsEmojiCharacter(char character) =>
        character is not ('\0' or '\t' or '\n' or '\r' or (>= ' ' and <= '\uD7FF') or (>= '\uE000' and <= '\uFFFD'));

    public static string GetSpace(int num) => new(WideSpace, Math.Max(0, num));

    /// <summary>Puts wide spaces where the text has {0}, {1}...</summary>
    public static string StringInsertSpace(string? source, int placeholders) => Insert(source, placeholders, WideSpace);

    public static string StringInsertNoBreakingSpace(string? source, int placeholders) => Insert(source, placeholders, NoBreakSpace);

    public static string Int2BinaryString(int val) => Convert.ToString(val, 2);

    public static bool ValidBinaryFlag(int val, int power) => (val & 1 << power) != 0;

    /// <summary>
    /// Reads "own rank,own name,id,name,id,name,", which is no JSON, backwards: the last entry has rank 1. A local player who isn't listed comes last.
    /// </summary>
    public static void UIPanelSpringFestival2018ListXXXSplit(string json, VoidFuncN<string, string, int, bool> cb)
    {
        var parts = json.Split(',');
        if (parts.Length < 2)
        {
            return;
        }
        var found = false;
        for (var (at, rank) = (parts.Length - 3, 1); at >= 2; at -= 2, rank++)
        {
            var isSelf = parts[at] == StaticData.uuid;
            cb(parts[at], parts[at + 1], rank, isSelf);
            found |= isSelf;
        }
        if (!found)
        {
            cb(StaticData.uuid ?? "", parts[1], int.TryParse(parts[0], CultureInfo.InvariantCulture, out var own) ? own : 0, true);
        }
    }

    private static bool IsNumber(string text) => long.TryParse(text, CultureInfo.InvariantCulture, out _);

    private static string Insert(string? source, int placeholders, char character) => PlaceholderPattern().Replace(source ?? "", placeholder =>
        int.Parse(placeholder.Groups[1].ValueSpan, CultureInfo.InvariantCulture) < placeholders
            ? character.ToString()
            : throw new FormatException($"{placeholder.Value} is out of range: the text gets only {placeholders} spaces"));

    [GeneratedRegex(@"\{(\d{1,4})\}")]
    private static partial Regex PlaceholderPattern();
}
