using System.Globalization;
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

    internal static TimeSpan TimeSinceEpoch => Clock.GetUtcNow() - DateTimeOffset.UnixEpoch;

    public static long GetTimestampSeconds() => (long)TimeSinceEpoch.TotalSeconds;

    public static int GetTimestampSecondsInt() => (int)GetTimestampSeconds();

    public static long GetTimestampMiliseconds() => (long)TimeSinceEpoch.TotalMilliseconds;

    public static void SetCurrentServerTime(int time)
    {
        ServerTime = time;
        ServerTimeDelta = GetTimestampSecondsInt() - time;
    }

    public static int GetServerTimestampSeconds() => GetTimestampSecondsInt() - ServerTimeDelta;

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

    /// <summary>The text, cut to the width in the font of a text component.</summary>
    public static string ProcessTextStrByMaxWidth(Text? text, string? str, float width) =>
        text == null ? str ?? "" : GetTextWithMaxWidth(text.font, text.fontSize, text.fontStyle, str, width);

    /// <summary>The text, or as much of it as fits into the width, followed by "...".</summary>
    /// <param name="fontStyle">Changes nothing: bold and italic letters are as wide as others.</param>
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

    /// <summary>A new object of a class in <see cref="ClassFactory"/>; null for others.</summary>
    public static object? Create(string class_name) => ClassFactory.Create(class_name);

    private static string Invariant(FormattableString text) => FormattableString.Invariant(text);
}
