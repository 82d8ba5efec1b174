using System.Globalization;
using System.Net;
using System.Net.Sockets;
using EngineApi.UI;

namespace Client.Core;

/// <summary>Small helpers that the game's code and its scripts share: clocks, texts, angles.</summary>
public static class Utils
{
    /// <summary>The source of the current time; tests replace it.</summary>
    internal static TimeProvider Clock { get; set; } = TimeProvider.System;

    /// <summary>The server's Unix time in seconds when it was last reported.</summary>
    public static int ServerTime { get; set; }

    /// <summary>How many seconds the device's clock is ahead of the server's.</summary>
    public static int ServerTimeDelta { get; set; }

    private static TimeSpan TimeSinceEpoch => Clock.GetUtcNow() - DateTimeOffset.UnixEpoch;

    public static long GetTimestampSeconds() => (long)TimeSinceEpoch.TotalSeconds;

    public static int GetTimestampSecondsInt() => (int)GetTimestampSeconds();

    public static long GetTimestampMiliseconds() => (long)TimeSinceEpoch.TotalMilliseconds;

    public static double GetTimestampMilisecondsD() => TimeSinceEpoch.TotalMilliseconds;

    public static void SetCurrentServerTime(int time)
    {
        ServerTime = time;
        ServerTimeDelta = GetTimestampSecondsInt() - time;
    }

    public static int GetServerTimestampSeconds() => GetTimestampSecondsInt() - ServerTimeDelta;

    /// <summary>True only during the second in which the server last reported its time.</summary>
    public static bool IsServerTimeValid() => GetTimestampSeconds() - ServerTime == ServerTimeDelta;

    /// <summary>The server's time in the local time zone.</summary>
    public static DateTime GetServerTimeLocalDateTime() => Clock.GetLocalNow().DateTime.AddSeconds(-ServerTimeDelta);

    public static int GetServerTimeLocalYear() => GetServerTimeLocalDateTime().Year;

    public static int GetServerTimeLocalMonth() => GetServerTimeLocalDateTime().Month;

    public static int GetServerTimeLocalDay() => GetServerTimeLocalDateTime().Day;

    public static int GetServerTimeLocalDayOfYear() => GetServerTimeLocalDateTime().DayOfYear;

    /// <summary>0 is Sunday.</summary>
    public static int GetServerTimeLocalDayOfWeek() => (int)GetServerTimeLocalDateTime().DayOfWeek;

    public static int GetServerTimeLocalHour() => GetServerTimeLocalDateTime().Hour;

    public static int GetServerTimeLocalSecond() => GetServerTimeLocalDateTime().Second;

    /// <summary>The seconds until a local time; negative once it has passed.</summary>
    public static long GetLocalLeftTimeSeconds(DateTime when) => (long)(when - Clock.GetLocalNow().DateTime).TotalSeconds;

    /// <summary>Whether the dumpling festival of spring 2018 is open at this hour.</summary>
    public static bool IsOpenTimeFor2018Dumping()
    {
        var now = Clock.GetLocalNow().DateTime;
        return now.Hour is 12 or 13 or 18 or 19
            && now.Date >= new DateTime(2018, 2, 28) && now.Date <= new DateTime(2018, 3, 4);
    }

    /// <summary>A count of likes in short: 999, 1k, 1000k+.</summary>
    public static string GetMapInfoLikeShowString(long like) => like switch
    {
        < 1000 => like.ToString(CultureInfo.InvariantCulture),
        < 999_999 => (like / 1000).ToString(CultureInfo.InvariantCulture) + "k",
        _ => (like / 1000).ToString(CultureInfo.InvariantCulture) + "k+",
    };

    /// <summary>The hundredths of a second that are displayed for a time.</summary>
    internal static int GetHundredths(float time) =>
        // A little more than the time, since 0.29 may lie just below 29 hundredths.
        (int)Math.Floor((double)time * 100 + 0.001);

    /// <summary>Minutes, seconds and hundredths.</summary>
    public static string GetTimeFormat00_00_00(float time, string split)
    {
        var hundredths = GetHundredths(time);
        return Invariant($"{hundredths / 6000:00}{split}{hundredths / 100 % 60:00}{split}{hundredths % 100:00}");
    }

    /// <summary>Minutes and seconds.</summary>
    public static string GetTimeFormat00_00(int second, string split) =>
        Invariant($"{second / 60:00}{split}{second % 60:00}");

    /// <summary>The text, cut to the width in the font of a text component.</summary>
    public static string ProcessTextStrByMaxWidth(Text? text, string? str, float width) =>
        text == null ? str ?? "" : GetTextWithMaxWidth(text.font, text.fontSize, text.fontStyle, str, width);

    /// <summary>The same for a text mesh in the scene; the width is in the units of its character size.</summary>
    public static string ProcessTextMeshStrByMaxWidth(TextMesh? text, string? str, float width) =>
        text == null ? str ?? "" : GetTextWithMaxWidth(text.font, text.characterSize, text.fontStyle, str, width);

    /// <summary>The text, or as much of it as fits into the width, followed by "...".</summary>
    public static string GetTextWithMaxWidth(Font? font, float fontSize, FontStyle fontStyle, string? str, float width)
    {
        if (string.IsNullOrEmpty(str) || font == null || font.Measure(str, fontSize) <= width)
        {
            return str ?? "";
        }
        var (used, end) = (0f, 0);
        while (end < str.Length)
        {
            // Characters that form one glyph are never separated.
            var length = StringInfo.GetNextTextElementLength(str, end);
            var advance = font.Measure(str.AsSpan(end, length), fontSize);
            used += advance > 0 ? advance : fontSize;
            if (used > width)
            {
                return str[..end] + "...";
            }
            end += length;
        }
        return str;
    }

    /// <summary>The text that the scripts show for a key in the player's language; empty while no scripts run.</summary>
    public static string GetLangWords(string? word_key) =>
        string.IsNullOrEmpty(word_key) ? "" : IScriptHost.Live?.CallTextFunction("Utils.GetLangWords", word_key) ?? "";

    /// <summary>The direction between two points in degrees, counter-clockwise from +x; 0 for all directions along an axis.</summary>
    public static float GetDegree(Vector2 from, Vector2 to)
    {
        var (dx, dy) = (to.x - from.x, to.y - from.y);
        var degrees = MathF.Atan(dy / dx) * 57.29578f;
        if (dx == 0 || dy == 0 || float.IsNaN(degrees))
        {
            return 0;
        }
        return dx < 0 ? degrees + 180 : dy < 0 ? degrees + 360 : degrees;
    }

    /// <summary>The direction seen from above.</summary>
    public static float GetAngle(Vector3 from, Vector3 to) => GetDegree(new Vector2(from.x, from.z), new Vector2(to.x, to.z));

    /// <summary>The direction in the plane of the levels.</summary>
    public static float GetAngleZY(Vector3 from, Vector3 to) => GetDegree(new Vector2(from.z, from.y), new Vector2(to.z, to.y));

    /// <summary>The camera of the canvas on the root of the transform's tree.</summary>
    public static Camera? GetUICamera(Transform? transform)
    {
        var canvas = transform == null ? null : transform.root.GetComponent<Canvas>();
        return canvas == null ? null : canvas.worldCamera;
    }

    /// <summary>Puts all descendants, but not the transform itself, on a layer.</summary>
    public static void ChangeLayer(Transform tf, int layer)
    {
        for (var i = tf.childCount - 1; i >= 0; i--)
        {
            var child = tf.GetChild(i);
            child.gameObject.layer = layer;
            ChangeLayer(child, layer);
        }
    }

    /// <summary>The bytes of the files directly in a folder; 0 when there is no such folder.</summary>
    public static long GetDirectorySize(string dir) =>
        Directory.Exists(dir) ? new DirectoryInfo(dir).EnumerateFiles().Sum(static file => file.Length) : 0;

    /// <summary>Parses an IPv4 or IPv6 address; an invalid one throws. Always returns false.</summary>
    public static bool IPV4ToIPV6(string ip, out IPAddress address, out AddressFamily family)
    {
        address = IPAddress.Parse(ip);
        family = address.AddressFamily;
        return false;
    }

    /// <summary>A new object of a class in <see cref="ClassFactory"/>; null for others.</summary>
    public static object? Create(string class_name) => ClassFactory.Create(class_name);

    public static byte[] ConvertToBytes(EnterRoomMsg message) => message.ToBytes();

    /// <summary>Parses what <see cref="ConvertToBytes"/> returns.</summary>
    public static EnterRoomMsg ConvertToRpc(byte[] bytes) => EnterRoomMsg.Parse(bytes);

    /// <summary>The letters and digits of the clipboard's text, for pasting ids and codes.</summary>
    public static string GetSystemCopyBuffer() => ClipboardManager.GetSystemCopyBuffer();

    /// <summary>True for the seats of a room, which are 1 to 4, and for 0, which stands for no player.</summary>
    public static bool IsValidPlayerId(int id) => id is >= 0 and <= 4;

    /// <summary>Logs the call stack in debug builds; does nothing in release builds.</summary>
    public static void LogDownTest()
    {
#if DEBUG
        Debug.Log("DownTest  " + string.Concat(new System.Diagnostics.StackTrace(true).GetFrames().Select(static frame =>
            $"{frame.GetMethod()?.Name}:{frame.GetFileLineNumber()} AT :{frame.GetFileName()}====")));
#endif
    }

    private static string Invariant(FormattableString text) => FormattableString.Invariant(text);
}
