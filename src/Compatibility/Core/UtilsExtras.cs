using System.Net;
using System.Net.Sockets;

namespace Client.Core;

/// <summary>Members that scripts find in <see cref="Utils"/>, but that only other people's scripts use.</summary>
public static class UtilsExtras
{
    public static double GetTimestampMilisecondsD() => Utils.TimeSinceEpoch.TotalMilliseconds;

    /// <summary>True only during the second in which the server last reported its time.</summary>
    public static bool IsServerTimeValid() => Utils.GetTimestampSeconds() - Utils.ServerTime == Utils.ServerTimeDelta;

    /// <summary>The server's time in the local time zone.</summary>
    public static DateTime GetServerTimeLocalDateTime() => Utils.Clock.GetLocalNow().DateTime.AddSeconds(-Utils.ServerTimeDelta);

    public static int GetServerTimeLocalYear() => GetServerTimeLocalDateTime().Year;

    public static int GetServerTimeLocalMonth() => GetServerTimeLocalDateTime().Month;

    public static int GetServerTimeLocalDay() => GetServerTimeLocalDateTime().Day;

    public static int GetServerTimeLocalDayOfYear() => GetServerTimeLocalDateTime().DayOfYear;

    /// <summary>0 is Sunday.</summary>
    public static int GetServerTimeLocalDayOfWeek() => (int)GetServerTimeLocalDateTime().DayOfWeek;

    public static int GetServerTimeLocalHour() => GetServerTimeLocalDateTime().Hour;

    public static int GetServerTimeLocalSecond() => GetServerTimeLocalDateTime().Second;

    /// <summary>The seconds until a local time; negative once it has passed.</summary>
    public static long GetLocalLeftTimeSeconds(DateTime when) => (long)(when - Utils.Clock.GetLocalNow().DateTime).TotalSeconds;

    /// <summary>Whether the dumpling festival of spring 2018 is open at this hour.</summary>
    public static bool IsOpenTimeFor2018Dumping()
    {
        var now = Utils.Clock.GetLocalNow().DateTime;
        return now.Hour is 12 or 13 or 18 or 19
            && now.Date >= new DateTime(2018, 2, 28) && now.Date <= new DateTime(2018, 3, 4);
    }

    /// <summary>Minutes and seconds.</summary>
    public static string GetTimeFormat00_00(int second, string split) =>
        FormattableString.Invariant($"{second / 60:00}{split}{second % 60:00}");

    /// <summary>The text, cut to the width in the font of a text mesh in the scene; the width is in the units of its character size.</summary>
    public static string ProcessTextMeshStrByMaxWidth(TextMesh? text, string? str, float width) =>
        text == null ? str ?? "" : Utils.GetTextWithMaxWidth(text.font, text.characterSize, text.fontStyle, str, width);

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

    /// <summary>Parses an IPv4 or IPv6 address; an invalid one throws. Always returns false.</summary>
    public static bool IPV4ToIPV6(string ip, out IPAddress address, out AddressFamily family)
    {
        address = IPAddress.Parse(ip);
        family = address.AddressFamily;
        return false;
    }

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

    /// <summary>The bytes of the files directly in a folder; 0 when there is no such folder.</summary>
    public static long GetDirectorySize(string dir) =>
        Directory.Exists(dir) ? new DirectoryInfo(dir).EnumerateFiles().Sum(static file => file.Length) : 0;
}
